// The material market and the hunting house forge from their lists in rules/forge.json: all or nothing.
#include "server/Service.h"
#include "server/Wares.h"

namespace server::marketService {
namespace {

constexpr char materialList[] = "market", huntingList[] = "hunting";

Value recipeFor(const Value& recipes, const Value& item)
{
    for (const Value& recipe : recipes)
        if (recipe["item"] == item)
            return recipe;
    refuse("Nobody here knows how to make that.");
}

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
    const Value recipe = recipeFor(call.world.rules("forge")[list], call[2]);
    const Value ids = recipe["requirements"]["materials"], counts = recipe["requirements"]["qty"];
    for (int index = 0; index < ids.size(); ++index) {
        player.pay(ids[index].toString() + u':' + counts[index].toString());
        takeOff(player, call, ids[index]);
    }
    checkHandOver(call, player, recipe["item"].toString());
    player.grant(recipe["item"]);
    return success({{"item", recipe["item"]}, {"requirements", {ids, counts}}});
}

const Service materialMarket("MaterialMarket",
                             {{"getItems", getItems<materialList>}, {"forgeItem", forgeItem<materialList>}});
const Service huntingHouse("HuntingHouse",
                           {{"getItems", getItems<huntingList>}, {"forgeItem", forgeItem<huntingList>}});

} // namespace
} // namespace server::marketService
