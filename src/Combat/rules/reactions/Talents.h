// What talents and sage skills with rules of their own give. For a fighter without them each answers 0 or false.
#pragma once

#include "Combat/rules/reactions/PassiveStats.h"

namespace combat {

class Fighter;

struct TalentState {
    // The skills that have had their one chance at a shorter cooldown.
    QStringList cooldownListFromTalent, cooldownListFromSenjutsu;
    // Those of all that it has learned; none until first asked.
    std::optional<std::vector<PassiveStat>> passiveStats;
};

// ---- Stats.
double getIncreaseMaxHPByTalent(Fighter& fighter, int base);
double getIncreaseMaxHPBySenjutsu(Fighter& fighter, int base);
double getIncreaseMaxCPByTalent(Fighter& fighter); // percent
double getIncreasePurifyByTalent(Fighter& fighter);
int checkForIncreasePurifyFromHPPercentage(Fighter& fighter);
double getIncreaseAgilityByTalent(Fighter& fighter); // percent
double getFlatAgilityByTalent(Fighter& fighter);
double getIncreaseAccuracyByTalent(Fighter& fighter);
double getIncreaseDodgeByTalent(Fighter& fighter);
int getIgnoreDodgeBySenjutsu(Fighter& attacker);
double getIncreaseChargeCPByTalent(Fighter& fighter);
double getResistPoisonPrcByTalent(Fighter& fighter);

// ---- Costs and cooldowns.
double getReduceTaijutsuImprove(Fighter& fighter);
bool noCPCostFromTalent(Fighter& fighter);
int getCpReductionBySenjutsu(Fighter& fighter); // percent
int getCooldownDecreaseForSkills(Fighter& fighter);
bool getCooldownReduceFromTalent(Fighter& fighter, const QString& skillId);
int getCooldownReduceFromSenjutsu(Fighter& fighter, const QString& skillId);

// ---- Recovery.
int checkRecoverHPFromTalent(Fighter& fighter);
int checkRecoverCPFromTalent(Fighter& fighter);
double getRecoverHPPercectByTalent(Fighter& fighter);
int getRecoverWhenHPReducedByTalent(Fighter& fighter); // rolls
struct ChanceAndAmount {
    double chance = 0, amount = 0;
};
ChanceAndAmount getChanceToRecoverPercentHPCP(Fighter& fighter);

// ---- Rolls that act on their outcome.
bool checkCopySkill(Fighter& defender, const QString& skillId);
bool checkStealJutsu(Fighter& attacker);
bool dealCounterSkill(Fighter& defender);
bool checkReboundEffects(Fighter& defender);
void getDebuffResistByTalent(Fighter& defender);
void getChanceToInflictChaosByTalent(Fighter& target); // of the battle's attacker, on a target that is being poisoned
bool tfRollDebuffResist(Fighter& target, const Effect& debuff);
bool tfRollDebuffRebound(Fighter& target, const Effect& debuff);

} // namespace combat
