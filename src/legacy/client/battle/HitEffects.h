/*
 * Declares the player of an action's main effect, which has one public entry and a set of private
 * methods that it reaches through a table of method pointers.
 */
#pragma once

#include "legacy/client/battle/PlaybackPart.h"

namespace legacy {

// The main effect of an action that has hit its defender.
class HitEffects : PlaybackPart {
public:
    using PlaybackPart::PlaybackPart;

    // Expects the defender and attacker of the current action to be set, and may find another
    // defender after healing.
    void showEffect(const Value& action);

private:
    // Those that a row of the table can't tell.
    using Special = void (HitEffects::*)(const Value& effect, const Value& action);
    // Pairs an effect's type with its method. They share one signature so that a single loop can
    // call them; those that don't need the action leave it unnamed.
    struct SpecialEffect {
        const char* effect;
        Special play;
    };
    static const SpecialEffect specialEffects[];

    void clearBuff(const Value& effect, const Value& action);
    void purify(const Value& effect, const Value& action);
    void dedicate(const Value& effect, const Value& action);
    // This and the next one differ in the pool and in the field that holds the amount.
    void drainHpForMaster(const Value& effect, const Value&) { drainForMaster("hp", effect["damageHp"]); }
    void drainCpForMaster(const Value& effect, const Value&) { drainForMaster("cp", effect["damageCp"]); }
    void drainForMaster(const QString& pool, const Value& amount);
    void haunt(const Value& effect, const Value& action);
    void addCooldown(const Value& effect, const Value& action);
    void addAllCooldown(const Value& effect, const Value& action);
    void helpFriendsDodge(const Value& effect, const Value&) { shareBuff(effect, 306, false); }
    void bringPeace(const Value& effect, const Value&) { shareBuff(effect, 611, true); }
    // word is the number of the text shown over the fighters; twiceOnMembers lets a friendly
    // attacker in the party be served again.
    void shareBuff(const Value& effect, int word, bool twiceOnMembers);
    void injureAndConfuse(const Value& effect, const Value& action);
    void lockCp(const Value& effect, const Value& action);
    void enterThunderMode(const Value& effect, const Value& action);
    void setAflame(const Value& effect, const Value& action);

    // That fighter, or all the living of its side.
    std::vector<FighterPtr> reached(const FighterPtr& fighter, bool wholeSide) const;
};

} // namespace legacy
