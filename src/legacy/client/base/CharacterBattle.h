#pragma once

#include "legacy/client/base/CharacterDisplay.h"

namespace legacy {

// What a new round does to a fighter, and the words that say so over its figure. All fighters are built on this.
//
// In a local battle the rules have made every change already, and a fighter only tells of it. In a network battle the
// server has worked the round out, and the fighter makes the changes itself.
class CharacterBattle : public CharacterDisplay {
public:
    using CharacterDisplay::CharacterDisplay;

    // {purify {restoreHp, purify}, buff [effects], debuff [effects], restore {hp, cp, arr [{type, hp, cp, skill}]}}.
    // Any of it may be missing.
    virtual void nextRound(const Value& roundObj);
    virtual void nextBattleRound(); // the words of the running effects; those that have ended are cleared

    void setBattleBuff(const Value& effect) override;
    bool setBattleDebuff(const Value& effect) override; // whether it took

private:
    class Round;
    class EffectPass;
};

} // namespace legacy
