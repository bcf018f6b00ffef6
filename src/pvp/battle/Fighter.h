#pragma once

#include "pvp/battle/CharacterManager.h"
#include "pvp/battle/CharacterModel.h"
#include "pvp/battle/PvPActionManager.h"

namespace pvp {

// One of the two who fight: what the server says of it, its figure, and its skills.
class Fighter {
public:
    Fighter(Battle& battle, combat::Team team, const Value& record)
        : battle(battle), team(team), character_manager(record), model(battle, character_manager, team), actions(*this)
    {
    }

    Battle& battle;
    const combat::Team team;
    CharacterManager character_manager;
    CharacterModel model;
    PvPActionManager actions;

    Outfit outfit() const { return Outfit::ofSets(character_manager.character["character_sets"]); }
    void updateStats(const Value& changes) // and shows them
    {
        character_manager.updateStats(changes);
        model.refreshStats();
    }
};

} // namespace pvp
