// The season's road, which is walked by winning battles.
#include "server/Reward.h"
#include "server/Service.h"
#include "server/Settlement.h"
#include "server/common/Battle.h"
#include "server/common/Mail.h"
#include "server/common/Milestones.h"
#include "server/common/Season.h"
#include "server/common/Spoils.h"

namespace server::battlePass {
namespace {

// Of several prizes each season has the next. A number is the gold of so many missions at the player's level.
Value prizeOf(Call& call, const Player& player, const Season& season, const Value& step, const char* row)
{
    const QStringList choice = entriesOf(step[row]);
    QString prize = choice[season.number % choice.size()];
    if (const int missions = prize.toInt(); missions > 0)
        prize = missionsPay(call.world, player.level(), Value::record({{"gold", 100}}), missions).last();
    return Value::record({{"requirement", step["battles"]},
                          {"id", prize.section(u':', 0, 0)},
                          {"quantity", std::max(1, prize.section(u':', 1).toInt())}});
}

// Everybody's prizes, step by step, and then those for premium accounts.
Value prizesOf(Call& call, const Player& player, const Season& season)
{
    Value prizes = Value::list();
    for (const char* row : {"free", "premium"})
        for (const Value& step : call.world.rules("battle-pass")["steps"])
            prizes.push(prizeOf(call, player, season, step, row));
    return prizes;
}

struct Road {
    Road(Call& call, Player& player, const Season& season)
        : prizes(prizesOf(call, player, season)), open(prizes.size() / (player.isPremium() ? 1 : 2)),
          walked(player, wonIn + season.firstDay.toString("yyyy-MM"), prizes)
    {
    }

    // What can be claimed by now.
    std::vector<int> waiting() const
    {
        std::vector<int> places = walked.waiting();
        std::erase_if(places, [this](int place) { return place >= open; });
        return places;
    }

    const Value prizes;
    const int open; // so many of the prizes are for this account
    Milestones walked;
};

Value progress(const Road& road)
{
    return Value::record({{"battles", road.walked.count()}, {"claimed", road.walked.claimed()}});
}

// What a player has earned on the road of a season that is over, and hasn't claimed, comes by letter.
// The road stays, in case the clock was ahead: once that is put right, the player goes on from there.
void payEndedRoads(Player& player, Call& call)
{
    const Value letter = call.world.rules("battle-pass")["letter"];
    const QDate thisMonth = Season(call).firstDay;
    for (const QString& name : player.notes("milestones").keys()) {
        const QDate month = QDate::fromString(name.section(wonIn, 1), "yyyy-MM");
        Value walked = player.notes("milestones")[name];
        if (!month.isValid() || month >= thisMonth || walked["paid_at"] == walked["count"])
            continue;
        walked.set("paid_at", walked["count"]);
        const Season season(call, month);
        Road road(call, player, season);
        QStringList rewards;
        for (const int place : road.waiting())
            rewards += road.walked.handOut(place);
        if (!rewards.isEmpty())
            mail::send(call, player.id,
                       {letter["sender"].toString(), letter["title"].toString().arg(season.number),
                        letter["body"].toString(), addedUp(rewards)});
    }
}

// Once a season, to who passes one prize after another and has taken none.
void remindOfPrizes(Player& player, Call& call)
{
    const Season season(call);
    const Value reminder = call.world.rules("battle-pass")["reminder"];
    const Value walked = player.notes("milestones")[wonIn + season.firstDay.toString("yyyy-MM")];
    if (walked["count"].toInt() < reminder["battles"].toInt() || walked["reminded"].toBool() ||
        !walked["claimed"].isEmpty())
        return;
    const size_t prizes = Road(call, player, season).waiting().size();
    Value(walked).set("reminded", true);
    mail::send(call, player.id,
               {reminder["sender"].toString(), reminder["title"].toString(), reminder["body"].toString().arg(prizes)});
}

Value getRoad(Player& player, Call& call)
{
    payEndedRoads(player, call);
    const Season season(call);
    const Road road(call, player, season);
    Value battlesToStep = Value::list();
    for (const Value& step : call.world.rules("battle-pass")["steps"])
        battlesToStep.push(step["battles"]);
    return success({{"road", battlesToStep},
                    {"prizes", road.prizes},
                    {"progress", progress(road)},
                    {"season", season.number},
                    {"seconds_left", season.secondsLeft}});
}

// The game names the season that it shows, which may have ended meanwhile.
Season seasonOnShow(Call& call)
{
    const Season season(call);
    require(call[2].toInt() == season.number, "This season has ended. What you left on its road comes by post.");
    return season;
}

// [.., season, the place of a prize]
Value claim(Player& player, Call& call)
{
    Road road(call, player, seasonOnShow(call));
    require(player.isPremium() || call[3].toInt() < road.open, "The golden silk is for premium accounts.");
    const QStringList rewards = road.walked.claim(call[3]);
    return success({{"rewards", rewards}, {"progress", progress(road)}});
}

// [.., season]
Value claimAll(Player& player, Call& call)
{
    Road road(call, player, seasonOnShow(call));
    QStringList rewards;
    for (const int place : road.waiting())
        rewards += road.walked.claim(place);
    require(!rewards.isEmpty(), "Nothing is waiting for you yet.");
    return success({{"rewards", addedUp(rewards)}, {"progress", progress(road)}});
}

const Service service("BattlePass", {{"getRoad", getRoad}, {"claim", claim}, {"claimAll", claimAll}});
const Settlement endedRoads("battle pass", payEndedRoads);
const Settlement prizesLeft("battle pass reminder", remindOfPrizes);

} // namespace
} // namespace server::battlePass
