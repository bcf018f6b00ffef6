#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// How much the attacker is to be feared from now on: by every enemy, whichever side it acts for, or by the defender.
class Threat : BattlePart {
public:
    using BattlePart::BattlePart;

    void sethealThreat(int heal) { frighten(heal); }
    void setchargeThreat() { frighten(0, "CHARGE"); }
    void setbuffThreat(const Value& /*effect*/ = {}) { frighten(0, "BUFF"); }
    void setdamageThreat(int damage, const Value& effect)
    {
        battle.defender->setThreat(battle.attacker, damage, 0, effect);
    }
    void setDebuffThreat(const Value& /*effect*/ = {})
    {
        battle.defender->setThreat(battle.attacker, 0, 0, {}, "DEBUFF");
    }

private:
    void frighten(int heal, const QString& kind = "")
    {
        for (const FighterPtr& enemy : battle.enemyArr)
            enemy->setThreat(battle.attacker, 0, heal, {}, kind);
    }
};

} // namespace legacy
