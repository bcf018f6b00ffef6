#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

class CharacterBase;

// A fighter's values, computed from its record, its gear, its effects and its passive skills. Nothing is kept: gear
// that helps only by chance makes two reads differ. The skill tables are `GameTables::BLOODLINE_SKILL_DATA_ARR` and
// `SENJUTSU_SKILL_DATA_ARR`; without them, passive skills don't count.
class Formula : Member {
public:
    explicit Formula(Context& context) : Member(context) {}

    static int randomizeValue(double value);    // up to a fifth less or more
    static int calcDamage(const Value& weapon); // of its `damage`
    // So many points in a skill's own element double its damage; fire points strengthen every skill, and a fire skill
    // twice.
    static int calcSkillDamage(const CharacterBase& fighter, const Value& skill, double doublingPoints);

    int calcAgility(const CharacterBase& fighter, const Value& bloodlineSkills = {},
                    const Value& senjutsuSkills = {}) const;
    // Chances, of which 1 is certain; never below 0.
    double calcCritical(const CharacterBase& fighter, const Value& bloodlineSkills = {},
                        const Value& senjutsuSkills = {}) const;
    double calcDodge(const CharacterBase& fighter, const Value& bloodlineSkills = {},
                     const Value& senjutsuSkills = {}) const;

    // The sizes of the pools.
    unsigned calcHP(const CharacterBase& fighter, const Value& bloodlineSkills = {},
                    const Value& senjutsuSkills = {}) const;
    unsigned calcCP(const CharacterBase& fighter, const Value& bloodlineSkills = {},
                    const Value& senjutsuSkills = {}) const;
    static unsigned calcSP(const CharacterBase& fighter);

    static int getSenjutsuSlot(int level);

    // The experience at which a level begins, and the level that an experience gives.
    static unsigned getXpByLv(unsigned level);
    static unsigned getLvByXp(unsigned xp);
    static unsigned getPetXpByLv(unsigned level);
    static unsigned getPetLvByXp(unsigned xp);
    // What a mission gives: all of it, however far its level is from the player's.
    static int calcXpPenalty(int levelDifference, double xp);
};

} // namespace legacy
