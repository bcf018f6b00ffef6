// A premium account's gifts of the day, and everybody's attendance card. The numbers are in world/rules/daily.json.
#include "server/Service.h"
#include "server/services/daily/Attendance.h"

#include <cmath>

namespace server::dailyRewardService {
namespace {

const QString takenToday = "You have claimed this gift today. Come back tomorrow!";

void requirePremium(const Player& player)
{
    require(player.isPremium(), "The daily gifts are for premium accounts.");
}

// For gifts that each character has once a day; the token gift is counted by account and doesn't
// come through here. Premium is asked first, so a refusal on that ground doesn't use up the day's
// gift.
void takeGift(Player& player, const QString& gift)
{
    requirePremium(player);
    player.oncePerDay(gift, takenToday);
}

// Tokens belong to the account, so a second character doesn't bring a second gift.
bool tookTokensToday(const Player& player, const Call& call)
{
    return call.isToday(player.account["token_gift"]);
}

// `tokens` and `xp` say what can be claimed, `scroll` what can't.
Value getDailyData(Player& player, Call& call)
{
    requirePremium(player);
    // claimDailyXP and claimDoubleXP both mark "xp_gift", so taking either turns `xp` to false.
    return success({{"tokens", !tookTokensToday(player, call)},
                    {"xp", !player.today()["xp_gift"].toBool()},
                    {"timer", player.doubleExperienceLeft()},
                    {"scroll", player.today()["scroll_gift"].toBool()}});
}

Value getDailyTokenData(Player& player, Call& call)
{
    requirePremium(player);
    require(!tookTokensToday(player, call), takenToday);
    // The date is noted with the account, where tookTokensToday looks for it. Nothing has to be
    // reset at midnight: an older date simply isn't today.
    player.account.set("token_gift", call.now.date().toString(Qt::ISODate));
    const Value amount = call.world.rules("daily")["tokens"];
    // A reward is written as its id and amount joined by an underscore: an amount of 5 makes
    // "tokens_5".
    player.grant("tokens_" + amount.toString());
    return success({{"amount", amount}});
}

// In place of experience, for which the highest level has no use.
Value grantSagePoints(Player& player, Call& call)
{
    const Value points = call.world.rules("daily")["sagePointsAtTheTop"];
    player.grant("ss_" + points.toString());
    return success({{"ss", points}});
}

// One of two ways to use the day's "xp_gift": a share of the next level at once, or double
// experience for a while through claimDoubleXP. Whoever takes one can't have the other that day.
Value claimDailyXP(Player& player, Call& call)
{
    takeGift(player, "xp_gift");
    if (player.isAtTheTop())
        return grantSagePoints(player, call);

    const double share = call.world.rules("daily")["shareOfLevel"].toNumber();
    const qint64 before = player.amountOf("xp");
    // The share is rounded to whole points, halves upwards: 0.25 of a level that takes 1250 is
    // 312.5, which grants "xp_313".
    player.grant("xp_" + QString::number(std::llround(share * double(player.experienceForNextLevel()))));
    // Measured rather than taken from the sum above, so `reward` tells what really arrived. It has
    // to stand before levelUp, so that nothing which that does to `xp` gets into the difference.
    const qint64 gained = player.amountOf("xp") - before;
    const bool levelUp = player.levelUp();
    return success({{"reward", gained}, {"xp", player.amountOf("xp")}, {"level_up", levelUp}});
}

Value claimDoubleXP(Player& player, Call& call)
{
    takeGift(player, "xp_gift");
    // The gift is marked as taken by now, so the sage points replace it and can't be had in
    // addition.
    if (player.isAtTheTop())
        return grantSagePoints(player, call);

    player.doubleExperienceFor(call.world.rules("daily")["doubleExperienceSeconds"].toInt());
    // Read back from the player and not from the rule, so the timer shows the time as it stands
    // after this gift.
    return success({{"timer", player.doubleExperienceLeft()}});
}

Value claimScrollOfWisdom(Player& player, Call& call)
{
    takeGift(player, "scroll_gift");
    const Value level = call.world.rules("daily")["scrollFromLevel"];
    require(player.level() >= level.toInt(), "The scroll opens at level " + level.toString() + ".");
    player.grant("essential_10");
    return success();
}

// One flag, 0 or 1, for each tier in the order of the rules, as the game matches them by place:
// with tiers 1, 2 and 3 of which 2 is claimed, the answer is [0, 1, 0].
Value claimedFlags(const Value& card, const Value& tiers)
{
    Value flags = Value::list();
    for (const Value& tier : tiers)
        flags.push(int(card["claimed"].contains(tier["id"])));
    return flags;
}

Value getAttendances(Player& player, Call& call)
{
    // Looking at the card is enough to have today counted on it, and no premium account is needed.
    const Value card = attend(player, call);
    const Value tiers = call.world.rules("daily")["attendance"];
    return success({{"attendances", card["days"]},
                    {"count", card["days"].size()},
                    {"items", tiers},
                    {"rewards", claimedFlags(card, tiers)}});
}

// [.., the tier's id]
Value claimAttendanceReward(Player& player, Call& call)
{
    // Today is counted before the days are compared, so a tier for 5 days can be claimed on the
    // fifth day itself. In a new month this also turns the card, and the claim is judged by the
    // new page.
    const Value card = attend(player, call);
    const Value tiers = call.world.rules("daily")["attendance"];
    const auto tier = std::ranges::find_if(tiers, [&](const Value& each) { return each["id"] == call[2]; });
    require(tier != tiers.end(), "There is no such reward.");
    // A tier's `price` is a number of days on this month's card, in a row or not. Nothing is taken
    // off for it, so the same days count for every tier.
    require(card["days"].size() >= (*tier)["price"].toInt(),
            "You haven't come on enough days this month. What last month's seals have earned comes by letter.");
    require(!card["claimed"].contains(call[2]), "You have claimed this reward already.");

    // `card` is changed in place, so this is kept with the player, and the flags answered below
    // already show the tier as claimed.
    card["claimed"].push(call[2]);
    const QStringList reward = player.grant((*tier)["item"]);
    const bool levelUp = player.levelUp();
    return success({{"reward", reward},
                    {"rewards", claimedFlags(card, tiers)},
                    {"xp", player.amountOf("xp")},
                    {"level_up", levelUp}});
}

const Service service("DailyReward", {{"getDailyData", getDailyData},
                                      {"getDailyTokenData", getDailyTokenData},
                                      {"claimDailyXP", claimDailyXP},
                                      {"claimDoubleXP", claimDoubleXP},
                                      {"claimScrollOfWisdom", claimScrollOfWisdom},
                                      {"getAttendances", getAttendances},
                                      {"claimAttendanceReward", claimAttendanceReward}});

} // namespace
} // namespace server::dailyRewardService
