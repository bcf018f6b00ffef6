#pragma once

#include "Combat/rules/fighters/CharacterManagerBase.h"

namespace combat {

class CharacterModel;

// A character's record together with the stats that follow from it and from the fighter's effects.
class CharacterManager : public CharacterManagerBase {
public:
    CharacterManager(Value record, CharacterModel& model);

    CharacterModel& character_model;

    // The level records of all that it has learned, in that order; one that the table lacks is false.
    std::vector<Value> talentRecords, sageRecords;

    Value talentRecord(Key id) const;
    Value sageRecord(Key id) const;

    // The effects of what it wears, disabled or not.
    const EffectList &weaponEffects, &backItemEffects, &accessoryEffects;

    bool isActionsManagerLoaded() const;
    int getAttributes(Key element) const override; // with stolen points and gear
    int getClanBuildingLevel(const char* building) const;
    int recalculateHP();
    int recalculateCP();
    Value getAllCharacterInfo();
};

} // namespace combat
