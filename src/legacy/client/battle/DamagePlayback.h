/*
 * Declares the player of a single hit, which has one public entry, processDamage, and private
 * steps that run in its order. The base supplies the fighters and the action, and is inherited
 * privately, so callers can't reach it through this class. Steps that take the action or the entry
 * by plain Value set fields on it; those that take a const reference only read it.
 */
#pragma once

#include "legacy/client/battle/PlaybackPart.h"

namespace legacy {

// What one hit did to one target.
class DamagePlayback : PlaybackPart {
public:
    using PlaybackPart::PlaybackPart;

    // Compared as a whole with the type of a weapon's effect, suffix included.
    static constexpr const char* reducesAllCooldowns = "attack_reduce_cooldown.0"; // an effect of weapons

    void processDamage(const Value& entry); // see `damageEntry`

private:
    bool isRising(const Value& action, const FighterPtr& target) const;
    void dodge(const FighterPtr& target);
    void showShield(const Value& damage);

    // ---- The action's effect
    void showEffect(const Value& action, const FighterPtr& target);
    void healMember(const Value& effect, const FighterPtr& target);
    void showRemovedEffects(const Value& removed, const FighterPtr& target);
    QString nameOf(const QString& effect, const FighterPtr& holder) const;

    // ---- What comes beside the blow
    void showGear(Value action, const FighterPtr& target);
    void showSelfHit(const Value& action);
    static Value cloneOf(const Value& action, const FighterPtr& target); // missing if the blow is its own
    void showDummy(const Value& action, const FighterPtr& target);
    static void useUpClone(const Value& clone, const FighterPtr& target);

    // ---- The blow itself
    void strike(Value action, const FighterPtr& target, const Value& entry);
    void answerByEffects(const Value& action, const FighterPtr& target);
    void showReactions(Value action, const FighterPtr& target);
    // The damage is a signed change of HP, while restored is a positive amount that the target's
    // HP already includes.
    void takeDamage(const FighterPtr& target, int damage, int restored);
    void strikeAgain(const Value& action, const FighterPtr& target, int damage);
    void rebound(const Value& action, const FighterPtr& target);
    // Needs the HP as it is after the blow.
    void countKill(const FighterPtr& target, Value entry) const;
    void takeRevenge(const Value& action, const FighterPtr& target);
    void aimTitan(Value action, const FighterPtr& target);
};

} // namespace legacy
