// The skills that nobody has chosen: counters, copies, thefts, titans, the emberstep, the overload cannon, revives.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fight;
class Fighter;

constexpr Key EYE_OF_MIRROR = u"skill_1023", UNYIELDING_SAINT = u"skill_1050"; // the two talents that revive
constexpr Key OVERLOAD_CANNON = u"skill_2113";
constexpr Key SAGE_MODE_SKILL = u"skill_3000";

// What has just ended.
struct Attack {
    QString skillId; // "weapon" for a character's blow, "" for a creature's attack
    bool copyAllowed = false;
    bool ended = true; // false for a follow-up that never began
};

// One step of the chain after an attack: it starts the one follow-up that is due, or passes the turn.
void afterAttackChecks(Fight& fight, const Attack& attack);

// Has the fighter play that skill; without one, the attacker.
void copySkill(Fight& fight, const QString& skillId, Fighter* fighter = nullptr);

// For a character whose life has been set to 1.
void revivePlayer(Fighter& fighter);
void activateUnyielding(Fighter& fighter);

} // namespace combat
