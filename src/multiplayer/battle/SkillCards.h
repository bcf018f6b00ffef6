// What an action bar says about a skill under the pointer, as HTML whose first line is its name.
#pragma once

#include "platform/display/Clip.h"

namespace skillCards {

// `effect` is what the skill does to life, a `damageLine` or a `healLine`; empty if it does nothing to it.
QString plain(const Value& skill, const QString& effect, const Value& cpCost);
QString damageLine(const Value& amount);
QString healLine(const Value& amount);

QString talent(const Value& atLevel, const Value& cpCost); // see combat::talentAtLevel
QString passiveTalent(const Value& talent);
QString sage(const Value& skill);

// Two classes deal an amount that grows with the level; the sword master's depends on the target's life as well.
struct Target {
    int hp, maxHp;
};
QString specialClass(const QString& skillId, double level, const std::optional<Target>& target);

// What the Intelligence class sees of an enemy's pools.
void showPools(const Clip& panel, int hp, int maxHp, int cp, int maxCp);

} // namespace skillCards
