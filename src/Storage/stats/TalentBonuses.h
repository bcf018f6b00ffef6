// What the character's talents give beside the profile's figures: chances, resistances, extra damage and healing.
// Nobody asks for these today. A battle has figures of its own, in Combat/rules and in the talents' effects: balance it
// there.
#pragma once

#include "Storage/stats/LevelValues.h"

namespace talents {

// The place in a row is the level less one, so "skill_1009:4" gives 0.4. A row needs all ten
// figures: a shorter one would compile, with zeros for the levels left out. These run from 0.1 to
// 1, unlike the whole numbers of the next table.
inline const LevelValues talentCriticalDamageByLvl = {{"skill_1009", {0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1}}};
inline const LevelValues talentExtraCPByLvl = {{"skill_1010", {3, 5, 8, 10, 13, 15, 18, 20, 23, 25}}};
// skill_1001 has a row here and one in the next table, on different scales: level 5 gives 5.4 here
// and 50 there.
inline const LevelValues talentExtraDmgTaijutsuByLvl = {
    {"skill_1001", {1, 1.5, 2.4, 3.7, 5.4, 7.6, 10.1, 13, 16.1, 20}}};
inline const LevelValues talentExtraReduceDmgTaijutsuByLvl = {
    {"skill_1001", {10, 20, 30, 40, 50, 60, 70, 80, 90, 100}}};
// The steps widen with the level, from 1 at the start to 4 at the end, so a figure can't be worked
// out from the level by multiplying.
inline const LevelValues talentCopyJutsuPrcByLvl = {{"skill_1018", {1, 2, 3, 5, 7, 10, 13, 16, 21, 25}}};
inline const LevelValues talentCopyGenjutsuPrcByLvl = {{"skill_1019", {1, 2, 3, 5, 8, 11, 15, 19, 24, 30}}};
inline const LevelValues talentHPCPRevivePrcByLvl = {{"skill_1023", {2, 3, 5, 7, 11, 15, 20, 26, 32, 40}}};
// skill_1007 feeds this table and the next, each with its own row: level 1 gives 13 here and 5
// there.
inline const LevelValues talentReboundChanceByLvl = {{"skill_1007", {13, 19, 25, 31, 37, 44, 51, 58, 64, 71}}};
inline const LevelValues talentStunChanceByLvl = {{"skill_1007", {5, 12, 18, 22, 28, 34, 40, 46, 52, 60}}};
// Three talents add up here. With all of them at level 5 the sum is 2 + 5 + 10 = 17, and at level
// 10 it is 35.
inline const LevelValues talentReduceDamagePrcByLvl = {{"skill_1014", {1, 1, 1, 2, 2, 3, 3, 4, 4, 5}},
                                                       {"skill_1024", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
                                                       {"skill_1101", {2, 4, 6, 8, 10, 12, 14, 16, 18, 20}}};
// The halves are separate tables, each with its own row for the talent; a row missing from one
// would make that half 0 and leave the other as it is. Level 5 gives the pair 20 and 5.
inline const PairTable talentWeakenChancePrcByLvl = {{{"skill_1030", {5, 7, 10, 14, 20, 27, 36, 46, 57, 70}}},
                                                     {{"skill_1030", {1, 2, 3, 4, 5, 7, 10, 13, 16, 20}}}};
// Neighbouring levels may share a figure in one half while the other still grows: levels 3, 4 and
// 5 give 4, 8 and 12 with 2 each time.
inline const PairTable talentRecoverHPCPChancePrcByLvl = {{{"skill_1033", {1, 2, 4, 8, 12, 17, 23, 30, 39, 48}}},
                                                          {{"skill_1033", {1, 1, 2, 2, 2, 3, 3, 4, 5, 6}}}};
// skill_1024 also has a row in `talentReduceDamagePrcByLvl`; at level 10 it gives 4 here and 10
// there.
inline const LevelValues talentHPRPUnder50PrcByLvl = {{"skill_1024", {1, 1, 1, 2, 2, 2, 3, 3, 3, 4}}};
// The second half overtakes by a growing margin: 1 and 3 at level 1, 19 and 50 at level 10.
inline const PairTable talentReboundDamagePrcAndAmtByLvl = {{{"skill_1015", {1, 3, 5, 7, 9, 11, 13, 15, 17, 19}}},
                                                            {{"skill_1015", {3, 5, 7, 10, 14, 18, 22, 28, 36, 50}}}};
inline const LevelValues talentStunResistPrcByLvl = {{"skill_1014", {1, 2, 3, 4, 6, 8, 11, 14, 17, 20}}};
inline const LevelValues talentRecoverHPPrcByLvl = {{"skill_1025", {2, 4, 6, 8, 10, 12, 14, 16, 18, 20}}};
// skill_1036 has three tables: this one, the next and `talentCapturePrcByLvl`. They agree up to
// level 4 and then part, ending at 20, 10 and 15, so a change to one doesn't carry over.
inline const LevelValues talentReduceDodgePrcByLvl = {{"skill_1036", {1, 2, 3, 4, 6, 8, 11, 14, 16, 20}}};
inline const LevelValues talentCaptureReduceDodgePrcByLvl = {{"skill_1036", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
// skill_1040 has a second table, `talentExtraFireEarthDamagePassivePrcByLvl`: level 6 gives 10
// here and 6 there.
inline const LevelValues talentExtraFireEarthDamagePrcByLvl = {{"skill_1040", {2, 3, 4, 6, 8, 10, 12, 14, 17, 20}}};
inline const LevelValues talentExtraWindWaterDamagePrcByLvl = {{"skill_1044", {1, 1, 2, 3, 4, 5, 6, 8, 10, 12}}};
inline const LevelValues talentCapturePrcByLvl = {{"skill_1036", {1, 2, 3, 4, 5, 6, 8, 10, 12, 15}}};
inline const LevelValues talentExtraFireEarthDamagePassivePrcByLvl = {{"skill_1040", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}};
inline const LevelValues talentFrozenChancePrcByLvl = {{"skill_1042", {1, 1, 2, 3, 3, 5, 6, 7, 9, 11}}};
// The level makes no difference, but all ten entries are still needed for the lookup to find 100
// at each.
inline const LevelValues talentPoisonResistPrcByLvl = {
    {"skill_1025", {100, 100, 100, 100, 100, 100, 100, 100, 100, 100}}};
inline const LevelValues talentHealPrcByLvl = {{"skill_1048", {4, 8, 12, 16, 20, 24, 28, 32, 36, 40}}};
// Passes 100 from level 6 on, so a caller can't take 100 as the upper limit.
inline const LevelValues talentHealTurnPrcByLvl = {{"skill_1046", {20, 40, 60, 80, 100, 120, 140, 160, 180, 200}}};
// Uneven steps: 100 a level up to level 4, then 50, and 150 for the last.
inline const LevelValues talentMaxHpByLvl = {{"skill_1046", {100, 200, 300, 400, 450, 500, 550, 600, 650, 800}}};

// The sums over the talents that the character has learnt.
// clang-format off
inline double getCriticalDamageFromTalent() { return talentCriticalDamageByLvl.sum(); }
// Each getter walks the talent list again on every call, so a caller that needs a figure
// repeatedly may keep it, as long as the talents don't change meanwhile.
inline double getExtraChargeCPFromTalent() { return talentExtraCPByLvl.sum(); }
inline double getExtraDamageForTaijutsuFromTalent() { return talentExtraDmgTaijutsuByLvl.sum(); }
inline double getReduceHPForTaijutsuFromTalent() { return talentExtraReduceDmgTaijutsuByLvl.sum(); }
inline double getCopyJutsuPrcFromTalent() { return talentCopyJutsuPrcByLvl.sum(); }
inline double getCopyGenjutsuPrcFromTalent() { return talentCopyGenjutsuPrcByLvl.sum(); }
inline double getHPCPRevivePrcFromTalent() { return talentHPCPRevivePrcByLvl.sum(); }
inline double getReboundChanceFromTalent() { return talentReboundChanceByLvl.sum(); }
inline double getStunChanceFromTalent() { return talentStunChanceByLvl.sum(); }
// The one getter here whose table has several rows. For the others the sum is a single talent's
// figure, or 0 if it isn't learnt.
inline double getReduceDamagePercentFromTalent() { return talentReduceDamagePrcByLvl.sum(); }
inline Pair getWeakenChancePercentFromTalent() { return talentWeakenChancePrcByLvl.sum(); }
inline Pair getRecoverHPCPChancePercentFromTalent() { return talentRecoverHPCPChancePrcByLvl.sum(); }
inline double getHPRecoverPercentUnder50PRCFromTalent() { return talentHPRPUnder50PrcByLvl.sum(); }
// `first` comes from the table that ends at 19, `second` from the one that ends at 50; the two are
// summed apart and never combined.
inline Pair getReboundDamagePercentAndAmountFromTalent() { return talentReboundDamagePrcAndAmtByLvl.sum(); }
inline double getStunResistPercentFromTalent() { return talentStunResistPrcByLvl.sum(); }
inline double getChanceToRecoverHPByAttackFromTalent() { return talentRecoverHPPrcByLvl.sum(); }
inline double getChanceToReduceDodgeFromTalent() { return talentReduceDodgePrcByLvl.sum(); }
inline double getCaptureReduceDodgeFromTalent() { return talentCaptureReduceDodgePrcByLvl.sum(); }
inline double getExtraFireEarthDamageFromTalent() { return talentExtraFireEarthDamagePrcByLvl.sum(); }
inline double getExtraWindWaterDamageFromTalent() { return talentExtraWindWaterDamagePrcByLvl.sum(); }
inline double getCapturePercentFromTalent() { return talentCapturePrcByLvl.sum(); }
inline double getExtraFireEarthDamagePassiveFromTalent() { return talentExtraFireEarthDamagePassivePrcByLvl.sum(); }
inline double getFrozenChanceFromTalent() { return talentFrozenChancePrcByLvl.sum(); }
inline double getPoisonResistPercentFromTalent() { return talentPoisonResistPrcByLvl.sum(); }
inline double getHealPrcFromTalent() { return talentHealPrcByLvl.sum(); }
inline double getHealTurnPrcFromTalent() { return talentHealTurnPrcByLvl.sum(); }
inline double getMaxHpFromTalent() { return talentMaxHpByLvl.sum(); }
// clang-format on

} // namespace talents
