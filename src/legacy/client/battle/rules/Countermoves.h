#pragma once

#include "legacy/client/battle/rules/BattleRules.h"

namespace legacy {

// How the defender's effects answer an action, and the blow that may follow one.
class Countermoves : BattleRules {
public:
    using BattleRules::BattleRules;

    void checkFeedbackEffectBefore(); // damage and illusions are turned back
    void checkFeedbackEffectAfter();  // skills are copied
    void checkFeedback();             // the attacker is struck back
    void checkExtraAttack();          // the titan strikes, too

private:
    // The amounts of those of the defender's buffs of that name whose chance has just come.
    std::vector<int> answers(const char* effect) const;
    Value usedSkill() const; // what the attacker does to somebody else; missing if that is no skill
    bool isTongueTied() const;

    void reactWithDebuff(Value action);
    double reactiveForce() const;
    void strikeBack(const Value& feedback);

    bool titanFollows(const Value& action) const;
    int titanLevel() const;
    int titanDamage(int level, bool critical) const;
    Value titanStun();
};

} // namespace legacy
