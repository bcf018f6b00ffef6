// Two mature pets become one of a higher rank, with luck. The numbers are in world/rules/pets.json.
#include "server/Service.h"
#include "server/common/Marks.h"
#include "server/services/training/OwnedPets.h"

namespace server::petCombinationService {
namespace {

Value combinationRules(Call& call)
{
    return call.world.rules("pets")["combination"];
}

qint64 boostLeft(Player& player, Call& call)
{
    return secondsUntil(call, player.notes("combination"), "boost_ends",
                        combinationRules(call)["boostSeconds"].toInt64());
}

Value getData(Player& player, Call& call)
{
    return success({{"boost", boostLeft(player, call)}});
}

Value boostRate(Player& player, Call& call)
{
    const Value rules = combinationRules(call);
    // Refusing while a boost runs means that nobody pays twice for the same stretch of time.
    require(boostLeft(player, call) == 0, "The combine rate is already boosted.");
    player.pay(rules["boostPrice"]);
    // An absolute second is stored, so the boost runs out even while the player is away.
    player.notes("combination").set("boost_ends", call.now.toSecsSinceEpoch() + rules["boostSeconds"].toInt());
    return success({{"result", QString("The combine rate is now %1%.").arg(rules["boostedChance"].toInt())},
                    {"boost", boostLeft(player, call)}});
}

Value matureParent(Player& player, Call& call, const Value& petId)
{
    const Value pet = ownedPet(player, petId);
    require(kindOfPet(call, pet)["combine"].toBool(), pet["pet_name"].toString() + " can't be combined.");
    // Level and MP must both be reached. A failed combination halves the MP, so its parents may
    // have to be fed before the next try.
    require(pet["pet_level"].toInt() >= combinationRules(call)["level"].toInt() &&
                pet["pet_mp"].toInt() >= call.world.rules("pets")["fullMp"].toInt(),
            "Pet is not mature enough");
    requireOutOfVilla(player, pet);
    return pet;
}

// Any kind of the rank above the lower parent's. A kind without a rank counts as the highest.
Value kindOfYoung(Call& call, const Value& left, const Value& right)
{
    const auto ranks = call.world.table("gamedata")["dragon_hunt"]["data"]["pets"].fields();
    size_t lower = 0;
    // Stops at the first rank that holds either parent, so parents of ranks 0 and 2 give young of
    // rank 1. With four ranks the search ends at 2 at the latest, which keeps lower + 1 inside the
    // list: two parents of the top rank, or without any, get young of the top rank.
    while (lower + 2 < ranks.size() && !ranks[lower].value.contains(left["pet_swf"]) &&
           !ranks[lower].value.contains(right["pet_swf"]))
        ++lower;
    const Value kinds = ranks.at(lower + 1).value;
    return kinds[call.dice.bounded(kinds.size())];
}

// [.., pet id, pet id]
Value combinePet(Player& player, Call& call)
{
    // Both parents pass every check before any gold is taken.
    const std::array parents{matureParent(player, call, call[2]), matureParent(player, call, call[3])};
    // The same id sent twice yields the same entry, and one pet would otherwise serve as both
    // parents.
    require(!parents[0].isSameAs(parents[1]), "Cannot select same pet to combine");
    // Each parent's kind has its own fee. Both are due before the dice fall, so a failure costs
    // the gold too.
    for (const Value& parent : parents)
        player.pay("gold_" + kindOfPet(call, parent)["combine_gold"].toString());

    const int chance = combinationRules(call)[boostLeft(player, call) > 0 ? "boostedChance" : "chance"].toInt();
    // The dice give 0 to 99, so a chance of 30 succeeds on 0 to 29.
    if (call.dice.bounded(100) >= chance) {
        // Each parent keeps the larger half: 101 MP loses 50 and leaves 51. The loop's copy still
        // refers to the player's pet, so the loss is kept.
        for (Value parent : parents)
            parent.set("pet_mp", parent["pet_mp"].toInt() - parent["pet_mp"].toInt() / 2);
        return success({{"success", false}});
    }
    const Value young = kindOfYoung(call, parents[0], parents[1]);
    for (const Value& parent : parents)
        partWithPet(player, parent);
    player.grant(young);
    return success({{"success", true}, {"pets", young}});
}

const Service service("PetCombination", {{"getData", getData}, {"combinePet", combinePet}, {"boostRate", boostRate}});

} // namespace
} // namespace server::petCombinationService
