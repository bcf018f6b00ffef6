#pragma once

#include "legacy/client/battle/PlaybackPart.h"

namespace legacy {

// The words of what a talent or a sage skill did. An effect is as `SkillLevel::effect`, with {hit, resisted}.
class EffectDisplay : PlaybackPart {
public:
    using PlaybackPart::PlaybackPart;

    // The target is the one who was struck; none: the defender. A lasting effect gets the key under which fighters keep
    // it.
    void showBloodlineEffect(const Value& effect, const QString& skillId, const Value& action,
                             const FighterPtr& target = {});
    void showSenjutsuEffect(const Value& effect, const QString& skillId, const Value& action);

private:
    // One effect, on its way to those who see it.
    struct Shown {
        const Value& effect;
        const Value& action;
        FighterPtr target;
        bool isStruck = false; // the target alone, and not its whole side
        QStringList words = {};
    };

    bool comes(const Value& effect, const Value& action) const;
    std::vector<FighterPtr> opponents() const;
    void redraw(const FighterPtr& target) const;

    // ---- By whom it is about
    void showByTarget(const Shown& shown);
    void showFate(const Shown& shown, const FighterPtr& struck, const FighterPtr& speaker); // nothing if it dodged
    void showOutcome(const Shown& shown, const FighterPtr& struck, const FighterPtr& speaker);

    // ---- Talents
    using Instant = void (EffectDisplay::*)(const Shown& shown);
    struct InstantEffect {
        const char* effect;
        Instant show;
    };
    static const std::vector<InstantEffect> talents, sageSkills;
    void playInstant(const std::vector<InstantEffect>& table, const Shown& shown);

    void clearBuffs(const Shown& shown);
    void boostHp(const Shown& shown);
    void modifyCooldown(const Shown& shown);
    void clearAllBuffs(const Shown& shown);
    void restoreParty(const Shown& shown);
    bool haveSkill268HpEffect() const;
    void showLastingTalent(Shown shown, const QString& skillId);
    QString talentWord(const Value& effect, const QString& skillId) const;

    // ---- Sage skills
    void raiseShield(const Shown& shown);
    void hitSlowed(const Shown& shown);
    void hitWounded(const Shown& shown);
    void stealSkill(const Shown& shown);
    void drainSp(const Shown&) { showWord(attacker, "Skill 3010"); }
    void absorbSp(const Shown&) { showWord(attacker, "Skill 3110"); }
    QString sageWord(const Value& effect) const;
};

} // namespace legacy
