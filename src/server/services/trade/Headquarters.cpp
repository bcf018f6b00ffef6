// The counters of the headquarters: gold for tokens, gifts for codes, rewards for justice badges. The numbers are in
// world/rules/headquarters.json, the badges' rewards in world/screens/justice_badge.json.
#include "server/Service.h"
#include "server/common/Mail.h"

namespace server::headquartersService {
namespace {

// [session key, character id, the tokens as they were typed]; a fraction is dropped.
Value convertTokensToGold(Player& player, Call& call)
{
    const Value rules = call.world.rules("headquarters");
    const double typed = call[2].toNumber();
    require(typed >= 1, "Please Insert At Least 1 Token!");
    require(typed <= rules["mostTokensAtOnce"].toNumber(), "That is more than the counter changes at once.");
    const auto tokens = qint64(typed);
    player.pay("tokens_" + QString::number(tokens));
    player.grant("gold_" + QString::number(tokens * rules["goldForAToken"].toInt()));
    return success({{"account_tokens", player.amountOf("tokens")}, {"character_gold", player.amountOf("gold")}});
}

// [.., code in any case]
Value redeem(Player& player, Call& call)
{
    const QString code = call[2].toString().toUpper();
    const Value gift = call.world.rules("headquarters")["codes"][code];
    Value redeemed = player.notes("redeemed_codes");
    require(gift.isRecord() && !redeemed.has(code), "Invalid or already-used code.");
    redeemed.set(code, true);
    mail::send(call, player.id,
               {.sender = "Rook",
                .title = gift["title"].toString(),
                .body = gift["text"].toString(),
                .rewards = gift["rewards"]});
    return success();
}

// Refuses once the exchange is over.
Value badgeExchange(Call& call)
{
    const Value exchange = call.world.rules("headquarters")["badgeExchange"];
    require(call.now.date() <= QDate::fromString(exchange["lastDay"].toString(), Qt::ISODate),
            "The badge exchange has closed.");
    return exchange;
}

Value getEventData(Player& player, Call& call)
{
    const Value exchange = badgeExchange(call);
    const QDate lastDay = QDate::fromString(exchange["lastDay"].toString(), Qt::ISODate);
    return success({{"materials", player.amountOf(exchange["badge"].toString())},
                    {"end", "Open until " + QLocale::c().toString(lastDay, "d MMMM yyyy")}});
}

// An offer's experience is a percentage of what the level asks.
QString rewardOfOffer(const Player& player, const QString& id)
{
    if (!id.startsWith("xp_"))
        return id;
    require(!player.isAtTheTop(), "You have no more use for experience.");
    return "xp_" + QString::number(player.experienceForNextLevel() * id.section(u'_', 1).toInt() / 100);
}

// [.., the number of badges], which names the offer.
Value exchange(Player& player, Call& call)
{
    const QString badge = badgeExchange(call)["badge"].toString();
    const Value offers = call.world.table("gamedata")["justice_badge"]["data"]["rewards"];
    const auto offer = std::ranges::find_if(offers, [&](const Value& each) { return each["requirement"] == call[2]; });
    require(offer != offers.end(), "There is no such reward.");
    player.pay(badge + u':' + (*offer)["requirement"].toString());
    const QStringList rewards = player.grant(rewardOfOffer(player, (*offer)["id"].toString()));
    const bool levelUp = player.levelUp();
    return success({{"rewards", rewards},
                    {"materials", player.amountOf(badge)},
                    {"level_up", levelUp},
                    {"level", player.level()},
                    {"xp", player.amountOf("xp")}});
}

const Service conversion("CharacterService", {{"convertTokensToGold", convertTokensToGold, keyFirst}});
const Service codes("RedeemCode", {{"redeem", redeem}});
const Service badges("JusticeBadgeEvent2024", {{"getEventData", getEventData}, {"exchange", exchange}});

} // namespace
} // namespace server::headquartersService
