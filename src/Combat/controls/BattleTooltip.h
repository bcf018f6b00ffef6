#pragma once

#include "platform/time/Scope.h"

#include <map>

class Battle;

namespace combat {
class CharacterModel;
class Fighter;
} // namespace combat

// What a slot of an action bar says under the pointer: what its skill would cost and do at this moment.
// The Intelligence class shows the enemies instead.
class BattleTooltip {
public:
    enum Kind { Plain, Talent, PassiveTalent, Class, Sage };

    explicit BattleTooltip(Battle& battle);

    void explain(const Clip& slot, combat::CharacterModel& owner, const QString& skillId, Kind kind);
    void hideTooltip();

private:
    void showTooltip(const Clip& slot, combat::CharacterModel& owner, const QString& skillId, Kind kind);
    void showEnemy(const Clip& panel, combat::Fighter& enemy);
    void handleRandomSkill(combat::CharacterModel& enemy, const Clip& slot, int place);

    Battle& battle;
    Scope scope;
    bool showsText = false;
    std::vector<Clip> enemyPanels;                 // those that are shown
    std::map<int, std::vector<int>> random_skills; // by an enemy's slot: which of its skills are given away
};
