// The stranger's market: one chain of skills a day, in which each link takes the place of the one before.
#include "server/Service.h"
#include "server/common/SkillSets.h"
#include "server/common/Wares.h"

namespace server::mysteriousMarketService {
namespace {

Value rulesOf(Call& call)
{
    return call.world.rules("mysterious-market");
}

bool hasFinished(const Player& player, const Value& chain)
{
    return player.amountOf(chain.keys().last()) > 0;
}

// The first chain from that place on which the player has yet to finish; -1 if there is none.
int unfinishedFrom(const Player& player, const Value& chains, qint64 place)
{
    for (int step = 0; step < chains.size(); ++step)
        if (const int index = int((place + step) % chains.size()); !hasFinished(player, chains[index]))
            return index;
    return -1;
}

// {chain, refreshes}. It is fixed at the day's first visit, so that a purchase doesn't change it.
Value todaysOffer(Player& player, Call& call)
{
    if (!player.today().has("market")) {
        const int chain = unfinishedFrom(player, rulesOf(call)["chains"], call.now.date().toJulianDay() + player.id);
        player.today().set("market", Value::record({{"chain", chain}, {"refreshes", 0}}));
    }
    return player.today()["market"];
}

Value offeredChain(Player& player, Call& call)
{
    const int index = todaysOffer(player, call)["chain"].toInt();
    return index < 0 ? Value::record() : rulesOf(call)["chains"][index];
}

// For a free account, and for a premium one.
Value pricesOf(Call& call, const Value& fullPrice)
{
    return {fullPrice, fullPrice.toInt() * (100 - rulesOf(call)["discount"].toInt()) / 100};
}

Value getPackageData(Player& player, Call& call)
{
    const Value chain = offeredChain(player, call);
    require(!chain.isEmpty(), "You have all that the stranger had on his strings. He has gone home.");
    Value items = Value::list();
    for (const auto& [skill, price] : chain.fields())
        items.push(Value::record({{"code", skill}, {"prices", pricesOf(call, price)}}));
    return success({{"items", items},
                    {"end_time", call.now.secsTo(call.startOf(call.now.date().addDays(1)))},
                    {"discounts", rulesOf(call)["discount"]},
                    {"refresh_cost", rulesOf(call)["refreshCost"]},
                    {"refresh_count", todaysOffer(player, call)["refreshes"]}});
}

// [.., skill]
Value buyPackage(Player& player, Call& call)
{
    const QString skill = call[2].toString();
    const Value chain = offeredChain(player, call);
    const QStringList links = chain.keys();
    const qsizetype place = links.indexOf(skill);
    require(place >= 0, "That is no longer on offer.");
    checkHandOver(call, player, skill);
    for (const QString& later : links.mid(place + 1))
        require(player.amountOf(later) == 0, "You already know what comes of that skill.");
    require(place == 0 || player.amountOf(links[place - 1]) > 0, "You need the skill before it first.");

    payByAccount(player, pricesOf(call, chain[skill]));
    if (place == 0)
        player.grant(skill);
    else
        replaceSkill(player, links[place - 1], skill);
    return success();
}

Value getAllPackagesList(Player& player, Call& call)
{
    Value packages = Value::list();
    for (const Value& chain : rulesOf(call)["chains"])
        packages.push(Value::record({{"advanced_skill", chain.keys().last()}, {"owned", hasFinished(player, chain)}}));
    return success({{"packages", packages}});
}

Value refreshPackage(Player& player, Call& call)
{
    Value offer = todaysOffer(player, call);
    const int next = unfinishedFrom(player, rulesOf(call)["chains"], offer["chain"].toInt() + 1);
    require(next >= 0 && next != offer["chain"].toInt(), "There is nothing else left to show you.");
    player.pay("tokens_" + rulesOf(call)["refreshCost"].toString());
    offer.set("chain", next).set("refreshes", offer["refreshes"].toInt() + 1);
    return success();
}

const Service service("MysteriousMarket", {{"getPackageData", getPackageData},
                                           {"buyPackage", buyPackage},
                                           {"getAllPackagesList", getAllPackagesList},
                                           {"refreshPackage", refreshPackage}});

} // namespace
} // namespace server::mysteriousMarketService
