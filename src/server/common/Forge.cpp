/*
 * Makes an item out of its parts. The parts are paid first, then the item is checked and granted,
 * and a pet is raised to its level last. A refusal may thus come after the payment, and all or
 * nothing holds only if a refusal undoes the whole call.
 */
#include "server/common/Forge.h"

#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Outfit.h"
#include "server/common/Wares.h"

namespace server {
namespace {

// It comes at the level that the markets show for every pet, and so to no master below that.
void raiseForgedPet(Call& call, Player& player)
{
    const int level = call.world.rules("shops")["forgedPetLevel"].toInt();
    require(player.level() >= level, QString("This pet follows nobody below level %1.").arg(level));
    const Value pets = player.state["pets"];
    // The new pet is taken to be the last of the list, so this has to follow the grant directly.
    pets[pets.size() - 1].set("pet_level", level);
}

} // namespace

Value recipeFor(Call& call, const char* list, const Value& item)
{
    for (const Value& recipe : call.world.rules("forge")[list])
        if (recipe["item"] == item)
            return recipe;
    refuse("Nobody here knows how to make that.");
}

Value forge(Call& call, Player& player, const QString& item, const QStringList& parts)
{
    handIn(call, player, parts);
    checkHandOver(call, player, item);
    player.grant(item);
    if (item.startsWith("pet_"))
        raiseForgedPet(call, player);

    // Two lists in step: "material_01:3" puts its id in the first and 3 at the same place in the
    // second.
    Value ids = Value::list(), counts = Value::list();
    for (const QString& entry : parts) {
        const Reward part = Reward::read(entry);
        ids.push(part.id);
        counts.push(part.amount);
    }
    return success({{"item", item}, {"requirements", {ids, counts}}});
}

} // namespace server
