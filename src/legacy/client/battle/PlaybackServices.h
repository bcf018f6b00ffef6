#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/battle/rules/BattleProcessor.h"

namespace legacy {

// What the playback of actions asks of fighters.
class PlaybackServices : BattlePart {
public:
    using BattlePart::BattlePart;

    void playAttack(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playSkill(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playClassSkill(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playBattleAction(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playBloodline(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playSenjutsu(const FighterPtr& fighter, const Value& action, const TargetPoint& point);
    void playCharge(const FighterPtr& fighter);
    void playSkip(const FighterPtr& fighter); // it stands ready to dodge
    void playAction(const FighterPtr& fighter, const QString& label);
    void playHit(const FighterPtr& fighter);
    void addSpecialEffect(const Clip& effect); // over the whole screen

    // Gear that heals its wearer when something is purified.
    void checkWeaponPurifyRestore(const FighterPtr& fighter);
    void checBackItemPurifyRestore(const FighterPtr& fighter);
    QString GetOverHeadString(const Value& effect) const; // its word; empty if it has none

    // An action's first chaos speaks for all.
    bool getShowChaos() const { return the<BattleProcessor>().showOHN_chaos; }
    void reverseShowChaosChecking()
    {
        bool& shows = the<BattleProcessor>().showOHN_chaos;
        shows = !shows;
    }

private:
    void restoreByGear(const FighterPtr& fighter, const Value& gear) const;
};

} // namespace legacy
