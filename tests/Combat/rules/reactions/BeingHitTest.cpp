/*
 * Checks what a hit sets off besides its damage: debuffs thrown back at the attacker, answers from
 * talents and gear, absorption, theft and random locks. Most tests hand expectOutcomes one action
 * and a table of rows, each with its two duelists, its dice and the lines it should leave, where A
 * is the attacker and D the defender. A row without an outcome expects nothing to happen. The dice
 * follow the order in which the rules roll, so reordering rolls in the rules breaks rows whose
 * effects are unchanged.
 */
#include "Combat/rules/reactions/Duel.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

TEST(BeingHit, BuffsPassDebuffsToTheAttacker)
{
    // The held effects are rolled from the last to the first, so the dice rise from 10 to 40 while
    // the list falls from 40 to 10. Where no amount_duration is given, as for the freeze, the
    // debuff lasts 1.
    const Duelist spiteful = creature(R"([
        {'effect': 'reduce_hp_attacker', 'chance': 40, 'amount': 4, 'calc_type': 'number', 'amount_duration': 4},
        {'effect': 'freeze_attacker', 'chance': 30, 'amount': 3, 'calc_type': 'percent'},
        {'effect': 'slow_attacker', 'chance': 20, 'amount': 2, 'calc_type': 'number', 'amount_duration': 2},
        {'effect': 'attacker_disorient', 'chance': 10, 'amount': 1, 'calc_type': 'number', 'amount_duration': 1}])");
    // The held bonus adds to the talent's chance: 20 and 5 make 25, so a roll of 25 captures and
    // 26 does not.
    const Duelist shadow{.talents = "{'skill_1036': {'chance': 20, 'amount': 8, 'duration': 3}}",
                         .holds = "[{'effect': 'increase_silhouette_chance', 'amount': 5}]"};
    // A roll equal to the chance succeeds and one above it fails, which the first two rows show
    // for all four effects. The capture is rolled even when the attacker has no talent for it, so
    // each row starts with a die for it; the 1 in the second row therefore captures nobody. The
    // lava shield leaves three debuffs at once, two of amount 7 and a numb of its own amount 8.
    expectOutcomes(
        [](Duel& duel) { reactBeforeDamage(duel.defender, duel.attacker); },
        {
            {.name = "each at its own chance, after the capture's roll",
             .defender = spiteful,
             .dice = {100, 10, 20, 30, 40},
             .outcome = {"A gets disorient_2 1 percent for 1", "A gets slow 2 number for 2",
                         "A gets frozen 3 percent for 1", "A gets reduce_hp 4 number for 4"}},
            {.name = "one above it", .defender = spiteful, .dice = {1, 11, 21, 31, 41}},
            {.name = "without a roll",
             .defender = creature(R"([{'effect': 'pet_attacker_bleeding', 'amount': 6, 'amount_duration': 3},
                 {'effect': 'lava_shield', 'amount': 7, 'amount_numb': 8},
                 {'effect': 'pet_fire_wall', 'amount': 5, 'amount_duration': 2}])"),
             .dice = {100},
             .outcome = {"A gets fire_wall_burn 5 percent for 2", "A gets fire_faint 7 percent for 2",
                         "A gets earth_faint 7 percent for 2", "A gets numb 8 number for 3",
                         "A gets bleeding 6 percent for 3"}},
            {.name = "captured", .attacker = shadow, .dice = {25}, .outcome = {"D gets capture 8 percent for 2"}},
            {.name = "not captured", .attacker = shadow, .dice = {26}},
            {.name = "a capture is resisted in silence",
             .attacker = shadow,
             .defender = creature("[{'effect': 'pet_debuff_resist'}]"),
             .dice = {1}},
        });
}

TEST(BeingHit, TalentsAndGearAnswerLast)
{
    // Weapon records come before the accessory's. Here 10 meets 10, 21 misses 20 and 30 meets 30,
    // while the mortal record takes no die. Among the talents, skill_7 shows the defaults: the
    // attacker as target, percent, and a duration of 2. A trigger that names no effect, as in
    // skill_8, yields nothing even at a chance of 100.
    expectOutcomes(
        [](Duel& duel) { checkPassiveEffectsAfterBeingHit(duel.defender, duel.attacker); },
        {
            {.name = "every record rolls, in the order in which it is worn",
             .defender = {.weapon = R"([{'effect': 'burn_attacker', 'chance': 10, 'amount': 3, 'duration': 2},
                              {'effect': 'attacker_stun', 'chance': 20, 'duration': 1}, {'effect': 'mortal'}])",
                          .accessory = R"([{'effect': 'concentration_when_attacked', 'chance': 30, 'amount': 9,
                              'duration': 3}])"},
             .dice = {10, 21, 30},
             .outcome = {"A gets burn 3 percent for 2", "D gets concentration 9 percent for 3"}},
            {.name = "a talent's trigger and its defaults",
             .defender = {.talents = R"({'skill_7': {'on_hit_taken': {'effect': 'weaken', 'amount': 12}},
                 'skill_8': {'on_hit_taken': {'chance': 100}},
                 'skill_9': {'on_hit_taken': {'effect': 'guard', 'target': 'self', 'chance': 5, 'duration': 1,
                                              'amount': 4, 'calc_type': 'number'}}})"},
             .dice = {100, 5},
             .outcome = {"A gets weaken 12 percent for 2", "D gets guard 4 number for 1"}},
            {.name = "a creature has none of it", .defender = creature("[{'effect': 'pet_stubborn_recover_cp'}]")},
        });
}

TEST(BeingHit, GearDrainsTheAttackerAndStubbornnessFeedsIt)
{
    Duel duel(creature(), {.back = "[{'effect': 'absorb_attacker_hp_present', 'amount': 4}]",
                           .holds = "[{'effect': 'pet_stubborn_recover_cp', 'calc_type': 'number', 'amount': 25}]"});
    // The gear record names no chance, and even a roll of 100 lets it work.
    duel.dice.fall({100, 100});
    checkPassiveEffectsAfterBeingHit(duel.defender, duel.attacker);
    EXPECT_EQ(duel.attacker.health_manager.current_cp, 525);
    // The 40 that the attacker loses, from 500 to 460, is what lifts the defender to 540. The
    // stubbornness works the other way and hands the attacker 25 chakra.
    EXPECT_EQ(duel.attacker.health_manager.current_hp, 460);
    EXPECT_EQ(duel.defender.health_manager.current_hp, 540);
}

TEST(BeingHit, AfterACriticalOnlyTheFirstRecordOfAKindCounts)
{
    // The records roll from the last to the first. The back item's second stun_when_crit has no
    // chance of its own and would last 9; if it counted, the first row would show that duration
    // and the second row would show a stun.
    const Duelist keen{.weapon = R"([{'effect': 'concentration_when_crit', 'chance': 40, 'amount': 6},
                           {'effect': 'recover_hp_after_critical', 'chance': 30, 'amount': 2},
                           {'effect': 'stun_when_crit', 'chance': 20},
                           {'effect': 'hemorrhage', 'chance': 10, 'amount': 4, 'duration': 2}])",
                       .back = "[{'effect': 'stun_when_crit', 'duration': 9}, {'effect': 'double_hp_recover'}]"};
    expectOutcomes([](Duel& duel) { reactToCriticalHit(duel.defender, duel.attacker); },
                   {
                       {.name = "all four",
                        .attacker = keen,
                        .dice = {10, 20, 30, 40},
                        .outcome = {"A: Recovered HP +40 HP", "A gets concentration 6 for 1",
                                    "D gets hemorrhage 4 percent for 2", "D gets stun for 1"}},
                       {.name = "none", .attacker = keen, .dice = {11, 21, 31, 41}},
                   });
}

TEST(BeingHit, OneRollServesAllGearThatFeedsOnDamage)
{
    Duel duel(creature(), {.weapon = R"([{'effect': 'absorb_damage_to_hp', 'chance': 50, 'amount': 10},
                               {'effect': 'absorb_damage_to_hp', 'chance': 49, 'amount': 50},
                               {'effect': 'absorb_damage_to_hp', 'chance': 60, 'calc_type': 'number', 'amount': 31},
                               {'effect': 'absorb_damage_to_cp', 'chance': 50, 'amount': 10},
                               {'effect': 'convert_damage_taken_cp', 'chance': 49, 'amount': 50}])",
                           .talents = R"({'skill_9': {'passive_stats': [
                               {'field': 'damage_taken_to_cp', 'calc': 'percent', 'amount': 3},
                               {'field': 'damage_taken_to_cp', 'calc': 'number', 'amount': 1.5}]}})"});
    // One die for the chakra gear, then one for each of the two positive hits that
    // checkAbsorbDamage gets.
    duel.dice.fall({50, 50, 60});
    // Roll 50 admits the chance of 50 but not 49, so 10 percent of 199 gives 19. The talent's
    // shares are added before the fraction is dropped: 5.97 and 1.5 make 7.47, so 7.
    checkDamageToCP(duel.defender, 199);
    // The same roll serves three records: 10 percent takes 19, the chance of 49 fails and the flat
    // one takes 31. That leaves 199 - 50 = 149, and half of each part, 9 and 15, comes back as
    // life.
    EXPECT_EQ(checkAbsorbDamage(duel.defender, 199), 149);
    EXPECT_EQ(duel.outcome(), QStringList({"D: Recover CP +19 CP", "D: Recover CP +7 CP", "D: Absorb HP +9 HP",
                                           "D: Absorb HP +15 HP"}));
    // On roll 60 only the flat 31 applies. It exceeds the hit of 20, and the rest stops at 0
    // rather than going negative.
    EXPECT_EQ(checkAbsorbDamage(duel.defender, 20), 0);
    EXPECT_EQ(checkAbsorbDamage(duel.defender, -20), 0);
}

TEST(BeingHit, AThiefPaysOnceAndEveryoneItHitsGains)
{
    Duel duel(creature("[{'effect': 'theft', 'chance': 60, 'calc_type': 'percent', 'amount': 3}]"), creature());
    // The miss at 61 costs nothing. The first success takes 30 from the attacker, and the next one
    // gives the defender another 30 without a second payment.
    duel.dice.fall({61, 60, 60});
    for (int hit = 0; hit < 3; ++hit)
        checkTheft(duel.defender, duel.attacker);
    EXPECT_EQ(duel.outcome(), QStringList({"A: Theft -30 HP", "D: Theft +30 HP", "D: Theft +30 HP"}));
}

TEST(BeingHit, ARandomDebuffIsOneOfThreeLocks)
{
    // The die is an index from 0 to 2, and the effect's amount becomes the duration of the lock. A
    // resisted lock needs no die, so that row has none.
    expectOutcomes([](Duel& duel) { checkRandomS16(duel.attacker, effectOf("{'amount': 2}")); },
                   {
                       {.name = "the last", .dice = {2}, .outcome = {"A gets chaos for 2"}},
                       {.name = "resisted, which shows over the defender",
                        .attacker = creature("[{'effect': 'unyielding'}]"),
                        .outcome = {"D: Resisted"}},
                   });
}

} // namespace
} // namespace combat
