// The forge makes a better weapon of an old one: for gold and materials, or for tokens.
#include "server/Outfit.h"
#include "server/Reward.h"
#include "server/Service.h"

namespace server::blacksmithService {
namespace {

// The first recipe that makes this weapon counts. refuse() doesn't return, so the caller always
// has a recipe.
Value recipeOf(Call& call, const Value& weapon)
{
    for (const Value& recipe : call.world.rules("forge")["blacksmith"])
        if (recipe["item"] == weapon)
            return recipe;
    refuse("The smith has no recipe for that.");
}

// [.., weapon, "gold" or "tokens"]
Value forgeItem(Player& player, Call& call)
{
    const Value recipe = recipeOf(call, call[2]);
    const QString currency = call[3].toString();
    // The word becomes a key of the recipe and part of the price below, so nothing else may get
    // through.
    require(currency == "gold" || currency == "tokens", "The smith takes gold or tokens.");

    QStringList parts{recipe["from"].toString()};
    // Materials [3, 1] add material_01:3 and material_02:1. With tokens the loop doesn't run, and
    // only the old weapon is handed in.
    for (int index = 0; currency == "gold" && index < recipe["materials"].size(); ++index)
        parts << QString("material_0%1:%2").arg(index + 1).arg(recipe["materials"][index].toInt());
    handIn(call, player, parts);
    player.pay(currency + u'_' + recipe[currency].toString());
    player.grant(recipe["item"]);

    // Read from the same entries that were handed in, so both lists keep their order, with the old
    // weapon first.
    Value ids, counts;
    for (const QString& entry : parts) {
        const Reward part = Reward::read(entry);
        ids.push(part.id);
        counts.push(part.amount);
    }
    const QString name = call.world.table("library")[recipe["item"].toString()]["name"].toString();
    return success(
        {{"item", recipe["item"]}, {"requirements", {ids, counts}}, {"result", name + " is yours. Mind, it's hot."}});
}

const Service service("Blacksmith", {{"forgeItem", forgeItem}});

} // namespace
} // namespace server::blacksmithService
