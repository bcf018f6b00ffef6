// The material market and the hunting house forge from their lists in rules/forge.json: all or nothing.
#include "server/Forge.h"
#include "server/Service.h"

namespace server::marketService {
namespace {

constexpr char materialList[] = "market", huntingList[] = "hunting";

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

const Service materialMarket("MaterialMarket",
                             {{"getItems", getItems<materialList>}, {"forgeItem", forgeItem<materialList>}});
const Service huntingHouse("HuntingHouse",
                           {{"getItems", getItems<huntingList>}, {"forgeItem", forgeItem<huntingList>}});

} // namespace
} // namespace server::marketService
