// Buying pets and looking after them. The numbers are in world/rules/pets.json.
#include "server/Service.h"
#include "server/common/Names.h"
#include "server/services/training/OwnedPets.h"

namespace server::petsService {
namespace {

Value getPets(Player& player, Call&)
{
    return success({{"pets", player.state["pets"]}});
}

// [.., pet id]
Value equipPet(Player& player, Call& call)
{
    const Value pet = ownedPet(player, call[2]);
    // Only the id is kept. What the pet is like stays in the list of pets, so a new name or level
    // needs no second update.
    player.state.set("pet", pet["pet_id"]);
    return success({{"pet_id", pet["pet_id"]}, {"pet_swf", pet["pet_swf"]}});
}

Value unequipPet(Player& player, Call&)
{
    player.state.remove("pet");
    return success();
}

// [.., pet id]
Value releasePet(Player& player, Call& call)
{
    const Value pet = ownedPet(player, call[2]);
    // A released pet would otherwise leave its entry behind and go on occupying a room.
    requireOutOfVilla(player, pet);
    partWithPet(player, pet);
    return success();
}

// [.., pet id, name]
Value renamePet(Player& player, Call& call)
{
    Value pet = ownedPet(player, call[2]);
    // Trimmed first, so that the checks see the name as it will be stored, and added blanks don't
    // pass for a new name.
    const QString name = call[3].toString().trimmed();
    checkName(name);
    require(name != pet["pet_name"].toString(), "It already answers to that.");

    // The price is a single item's id, so it serves both to pay and to tell how many of it are
    // left.
    const QString badge = call.world.rules("pets")["renamePrice"].toString();
    player.pay(badge);
    pet.set("pet_name", name);
    return success({{"badge", player.amountOf(badge)}});
}

// [.., pet id, skill from 1, "mc1" or "mc2"]
Value learnSkill(Player& player, Call& call)
{
    Value pet = ownedPet(player, call[2]);
    const int skill = call[3].toInt();
    const Value price = call.world.rules("pets")["lessons"][QString::number(skill)][call[4].toString()];
    // One mark for each skill, joined by commas, with "1" for a learned one. In "1,0,0" skill 2 is
    // the second mark, at index 1.
    QStringList learned = pet["pet_skills"].toString().split(u',');
    // Must come before the marks are read: with three of them, skill 4 has no place. An unknown
    // lesson or way of paying has no price list.
    require(price.isList() && skill <= learned.size(), "There is no such lesson.");
    require(learned[skill - 1] != "1", "Your pet already knows that skill.");
    // The level depends on the kind of pet, whose attacks stand in the same order as the marks.
    const int level = kindOfPet(call, pet)["attacks"][skill - 1]["level"].toInt();
    require(pet["pet_level"].toInt() >= level, QString("Your pet can learn that at level %1.").arg(level));

    player.pay(price);
    learned[skill - 1] = "1";
    pet.set("pet_skills", learned.join(u','));
    return success();
}

// [.., pet id, food]
Value feed(Player& player, Call& call)
{
    Value pet = ownedPet(player, call[2]);
    // Anything that isn't food, or isn't in the library at all, counts as 0 and is refused below.
    const int nourishment = call.world.table("library")[call[3].toString()]["mp"].toInt();
    const int full = call.world.rules("pets")["fullMp"].toInt();
    require(nourishment > 0, "No pet would eat that.");
    // The flag that allows combining also decides who eats, so kinds that can't be combined can't
    // be fed.
    require(kindOfPet(call, pet)["combine"].toBool(), "A legend doesn't eat from a bowl.");
    require(pet["pet_mp"].toInt() < full, "Your pet is full.");

    // The food itself is the payment.
    player.pay(call[3]);
    // What exceeds the limit is lost: with a limit of 100, a pet at 90 that eats 25 ends at 100.
    pet.set("pet_mp", std::min(full, pet["pet_mp"].toInt() + nourishment));
    return success({{"mp", pet["pet_mp"]}});
}

Value priceOf(Call& call, const Value& kind)
{
    // The ordinary shop is searched first, so its price wins if a kind is in both. An offer
    // without a price is passed over and the search goes on.
    for (const char* catalogue : {"pet_shop", "tailed_beast"})
        for (const Value& offer : call.world.table("gamedata")[catalogue]["data"]["pets"])
            if (offer["id"] == kind && offer.has("price"))
                return offer["price"];
    refuse("That pet isn't for sale.");
}

// [.., kind]
Value buyPet(Player& player, Call& call)
{
    // Also the check that the kind is on sale, so it comes before the kind's record is read.
    const Value price = priceOf(call, call[2]);
    checkMaster(call, player, call.world.table("pet")[call[2].toString()]);
    player.pay(price);
    player.grant(call[2]);
    return success();
}

// The villa registers its own methods under the same service name.
const Service service("PetService", {{"getPets", getPets},
                                     {"equipPet", equipPet},
                                     {"unequipPet", unequipPet},
                                     {"releasePet", releasePet},
                                     {"renamePet", renamePet},
                                     {"learnSkill", learnSkill},
                                     {"feed", feed},
                                     {"buyPet", buyPet}});

} // namespace
} // namespace server::petsService
