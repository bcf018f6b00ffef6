#pragma once

#include "legacy/client/battle/PlaybackPart.h"

namespace legacy {

// Each time an animation strikes: what the attacker's action does is shown over the fighters, and in a network battle
// happens. An animation may strike several times for one action.
class HitPlayback : PlaybackPart {
public:
    using PlaybackPart::PlaybackPart;

    void attackHit_CB();
    void healTarget(); // the fighters whom the action heals

private:
    // What an action shows before its damage. Some have none.
    struct Kind {
        const char* action;
        void (HitPlayback::*show)(Value action);
        bool doesDamage = true;
    };
    static const Kind kinds[];

    void showLandedHit(const Value& action);
    void showWeapon(Value action);
    void showCharge(Value action);
    void showClassSkill(Value action);
    void showItem(Value action);
    void showPetCp(int amount);
    void showExtraRestores(const Value& action);

    // ---- A pet's special move brings several effects, of which one comes.
    void showSpecialMove(Value action);
    void strikeDefender(const Value& effect);
    void helpMaster(const Value& effect);

    void showTalent(Value action);
    void showSageSkill(Value action);
    std::vector<Value> talentEffects(Value action) const;

    // ---- Damage
    void damageTarget();
    void showFeedback(const Value& feedback);
};

} // namespace legacy
