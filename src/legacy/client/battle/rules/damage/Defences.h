#pragma once

#include "legacy/client/battle/rules/BattleRules.h"
#include "legacy/client/battle/rules/damage/Blow.h"

namespace legacy {

// What a target has against a blow that is on its way, and what it makes of it.
class Defences : BattleRules {
public:
    using BattleRules::BattleRules;

    void defend(Blow& blow);

private:
    void guard(Blow& blow) const;
    void spendShield(Blow& blow) const;
    void reflect(Blow& blow) const;
    void stayCalm(Blow& blow) const;
    void defendByGear(Blow& blow) const;
    void drink(Blow& blow) const;
    void spendMana(Blow& blow) const;
};

} // namespace legacy
