// The material market, the clan forge and the hunting house forge from their lists in rules/forge.json: all or nothing.
#include "server/Service.h"
#include "server/common/Forge.h"

namespace server::marketService {
namespace {

constexpr char materialList[] = "market", huntingList[] = "hunting", clanList[] = "clan";

// The game changes its clothes without saying so, even if a copy is left.
void takeOff(Player& player, Call& call, const Value& id)
{
    for (const auto& [place, plain] : call.world.rules("shops")["wornAfterForging"].fields())
        if (player.state["wears"][place] == id)
            player.state["wears"].set(place, plain);
}

template <const char* list>
Value getItems(Player&, Call& call)
{
    return success({{"items", call.world.rules("forge")[list]}});
}

// [.., what is to be made]
template <const char* list>
Value forgeItem(Player& player, Call& call)
{
    const Value recipe = recipeFor(call, list, call[2]);
    QStringList parts;
    for (int index = 0; const Value& id : recipe["requirements"]["materials"]) {
        parts << id.toString() + u':' + recipe["requirements"]["qty"][index++].toString();
        takeOff(player, call, id);
    }
    return forge(call, player, recipe["item"].toString(), parts);
}

// The clan forge asks the material market, with "clan" as its last argument.
Value getMarketItems(Player& player, Call& call)
{
    return call[2] == clanList ? getItems<clanList>(player, call) : getItems<materialList>(player, call);
}

Value forgeMarketItem(Player& player, Call& call)
{
    if (call[3] != clanList)
        return forgeItem<materialList>(player, call);
    player.pay("prestige_" + recipeFor(call, clanList, call[2])["prestige"].toString());
    const QString name = call.world.table("library")[call[2].toString()]["name"].toString();
    return forgeItem<clanList>(player, call).set("result", name + " has been forged!");
}

const Service materialMarket("MaterialMarket", {{"getItems", getMarketItems}, {"forgeItem", forgeMarketItem}});
const Service huntingHouse("HuntingHouse",
                           {{"getItems", getItems<huntingList>}, {"forgeItem", forgeItem<huntingList>}});

} // namespace
} // namespace server::marketService
