/*
 * Finds fighters, pet owners and the clips that hold them on the battle screen. Lookups that find
 * nothing return null or an empty clip, so callers must check.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"

namespace legacy {

// Who is who on the battle screen.

std::vector<FighterPtr> Battle::everyone() const
{
    std::vector<FighterPtr> all;
    if (const auto player = the<Party>().getMainChar())
        all.push_back(player);
    // The player is not in these lists, which is why he is added separately and first.
    for (const auto* some : {&enemyArr, &partyArr, &petArr})
        all.insert(all.end(), some->begin(), some->end());
    return all;
}

FighterPtr Battle::withId(const std::vector<FighterPtr>& fighters, int id)
{
    // The first match wins if an id occurs twice.
    const auto found = std::ranges::find(fighters, id, [](const FighterPtr& one) { return one->getCharacterId(); });
    return found == fighters.end() ? nullptr : *found;
}

void Battle::setDefenderById(int id)
{
    // An unknown id leaves the previous defender in place.
    if (const FighterPtr found = getCharacterById(id))
        defender = found;
}

FighterPtr Battle::getPetMasterById(unsigned petId) const
{
    for (const FighterPtr& fighter : everyone())
        if (const auto master = std::dynamic_pointer_cast<Character>(fighter))
            if (const PetPtr pet = master->pet(); pet && pet->petId() == petId)
                return master;
    return nullptr;
}

Clip Battle::getCharacterHolder(int id) const
{
    if (!battleMc)
        return {};
    for (const char* name : {"playerMc_1", "partyMc_1", "partyMc_2", "enemyMc_1", "enemyMc_2", "enemyMc_3"})
        if (const Value held = battleMc->clip.find(name).property("charID"); !held.isNone() && held.toInt() == id)
            return battleMc->clip[name];
    return {};
}

FighterPtr Battle::actingPart(const FighterPtr& fighter) const
{
    // The parts of one fighter share all but the last digit of their ids, and the part ending in 1
    // acts: 57 / 10 * 10 + 1 is 51. If that part is absent, the fighter acts himself.
    const FighterPtr first =
        fighter->isMultiPart() ? getCharacterById(fighter->getCharacterId() / 10 * 10 + 1) : nullptr;
    return first ? first : fighter;
}

void Battle::restoreMainChar()
{
    if (battleMc)
        battleMc->addMainChar();
}

} // namespace legacy
