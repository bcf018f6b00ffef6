/*
 * Finds, checks and removes the pets in a player's state for the services that train, combine and
 * look after them. A pet is looked up by its id and handed back as the entry in the player's own
 * list, so a change made through it stays with the player. The checks return nothing and refuse
 * when they fail, so callers run them before they take payment or change anything.
 */
#include "server/services/training/OwnedPets.h"

#include "server/Refusal.h"

namespace server {

Value ownedPet(Player& player, const Value& petId)
{
    for (const Value& pet : player.state["pets"])
        if (pet["pet_id"].toString() == petId.toString())
            return pet;
    refuse("That pet isn't yours.");
}

Value kindOfPet(Call& call, const Value& pet)
{
    return call.world.table("pet")[pet["pet_swf"].toString()];
}

void checkMaster(Call& call, const Player& player, const Value& kind)
{
    const Value master = call.world.rules("pets")["master"];
    // From the master's rank on, only the kind's own level counts. Below it, with a master level
    // of 20 and a kind of level 5, the player needs level 20.
    const int mastersLevel = player.rank() < master["rank"].toInt() ? master["level"].toInt() : 0;
    const int level = std::max(mastersLevel, kind["level"].toInt());
    require(player.level() >= level, QString("This pet follows nobody below level %1.").arg(level));
    require(player.isPremium() || !kind["emblem"].toBool(), "This pet is for premium accounts.");
}

Value villaGuests(Player& player)
{
    return player.notes("villa_guests");
}

QString villaRoomOf(Player& player, const Value& pet)
{
    for (const auto& [room, guest] : villaGuests(player).fields())
        if (guest["pet_id"] == pet["pet_id"])
            return room;
    return {};
}

void requireOutOfVilla(Player& player, const Value& pet)
{
    require(villaRoomOf(player, pet).isEmpty(), pet["pet_name"].toString() + " is staying at the villa.");
}

void partWithPet(Player& player, const Value& pet)
{
    // Otherwise the player would still have a pet equipped that is no longer in the list.
    if (player.state["pet"] == pet["pet_id"])
        player.state.remove("pet");
    Value others = Value::list();
    for (const Value& each : player.state["pets"])
        if (each["pet_id"] != pet["pet_id"])
            others.push(each);
    player.state.set("pets", others);
}

} // namespace server
