/*
 * Plays out single blows and chakra losses between an attacker and a defender, and checks what the
 * victim's buffs, talents and gear do in return. Some tests hand expectOutcomes an action and rows
 * of fighters, scripted dice and expected lines; the others build a Duel and compare its outcome
 * step by step. In those lines A is the attacker and D the defender. Dice are used up in the order
 * in which the rules roll, so a row also fixes which roll comes first. The expected shares fit
 * pools of 1000, where 4 percent is 40.
 */
#include "Combat/rules/reactions/Duel.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

TEST(Rebounds, PartOfTheDamageGoesBack)
{
    constexpr const char* reactive = "[{'effect': 'reactive_force', 'amount': 10}]";
    // Reactive force works only when its chance is above the roll: 5 + 2 x 10 = 25 beats 24 but
    // not 25. What goes back is 60 of the 200 dealt, whatever the chance was.
    const Duelist beast{.isCreature = true, .fields = "{'enemy_reactive': 5}", .holds = reactive};
    const Duelist ninja{.fields = "{'earth': 9}", .weapon = "[{'effect': 'reflect', 'amount': 5}]", .holds = reactive};
    // The first die of a row belongs to reactive force, even for this fighter who has none, and
    // the second to the rebound. The rebound returns 40 percent of 200, and the passive's 10
    // percent comes back however the second roll ends.
    const Duelist mirror{.talents = R"({'skill_1015': {'chance_to_rebound': 100, 'amount_rebound': 40,
        'passive_stats': [{'field': 'damage_reflect', 'calc': 'percent', 'amount': 10}]}})"};
    const QStringList pushedBack = {"A: Reactive Force HP -60 HP"};
    expectOutcomes(
        [](Duel& duel) { checkReboundAfterHPDeduct(duel.defender, duel.attacker, 200); },
        {
            {.name = "an enemy's buff counts twice: 25", .defender = beast, .dice = {24, 1}, .outcome = pushedBack},
            {.name = "which must be above the roll", .defender = beast, .dice = {25, 1}},
            {.name = "a character's counts once: 3 + 5 + 10",
             .defender = ninja,
             .dice = {17, 1},
             .outcome = pushedBack},
            {.name = "and no more", .defender = ninja, .dice = {18, 1}},
            {.name = "rebound and reflect",
             .defender = mirror,
             .dice = {1, 99},
             .outcome = {"A: Rebound HP -80 HP", "A: Reflect HP -20 HP"}},
            {.name = "even 100 can fail", .defender = mirror, .dice = {1, 100}, .outcome = {"A: Reflect HP -20 HP"}},
        });
}

TEST(Rebounds, GearAndBuffsPunishTheAttacker)
{
    // Here a roll equal to the chance succeeds: the first row's dice match the chances from 10 to
    // 50 exactly, used from the last listed entry up to the first. A rebound_chance entry without
    // a chance succeeds even on 100. For the abyss the die is an index into parallel lists, so 1
    // picks slow, number, 8 and 3 together. Without those lists the effect's own duration of 4 is
    // used and missing amounts count as 0.
    expectOutcomes(
        [](Duel& duel) { gearOnHit(duel.defender, duel.attacker, 50); },
        {
            {.name = "counters; a share of 0 isn't rolled for",
             .defender = {.weapon = R"([{'effect': 'absorb_cp_attacker', 'chance': 50, 'amount': 5},
                 {'effect': 'absorb_attacker_hp_cp_present', 'chance': 40, 'amount': 4},
                 {'effect': 'reduce_attacker_cp_present', 'chance': 30, 'amount': 3},
                 {'effect': 'reduce_attacker_hp_present', 'chance': 20, 'calc_type': 'number', 'amount': 2},
                 {'effect': 'reflect_damage_taken', 'amount': 1},
                 {'effect': 'reflect_damage_taken', 'chance': 10, 'amount': 10}])"},
             .dice = {10, 20, 30, 40, 50},
             .outcome = {"A: Reflect HP -5 HP", "A: Counter HP -2 HP", "A: Counter CP -30 CP", "A: Absorb HP -40 HP",
                         "D: Absorb HP +20 HP", "A: Absorb CP -40 CP", "D: Absorb CP +40 CP", "A: Absorb CP -50 CP",
                         "D: Absorb CP +50 CP"}},
            {.name = "a hit rebounds once at most",
             .defender = {.back = R"([{'effect': 'rebound_chance', 'chance': 10}, {'effect': 'rebound_chance'},
                 {'effect': 'rebound_chance'}])"},
             .dice = {11, 100},
             .outcome = {"D: Rebound +50 HP", "A: Rebound -50 HP"}},
            {.name = "black lightning and poison",
             .defender = creature(R"([{'effect': 'attacker_ultra_poison', 'amount': 6},
                 {'effect': 'black_lightning', 'amount': 15, 'amount_cp': 3}])"),
             .outcome = {"A: Black Lightning -30 HP", "A gets disorient 15 percent for 1",
                         "A gets poison 6 percent for 2"}},
            {.name = "the abyss, with its lists",
             .defender = creature(R"([{'effect': 'abyss_armor', 'amount_cp': 12, 'amount_sp': 5, 'randomEffectsData':
                 {'effects': ['stun', 'slow'], 'calc_type': ['', 'number'], 'amount': [0, 8], 'duration': [1, 3]}}])"),
             .dice = {1},
             .outcome = {"A: Abyss CP -12 CP", "A: Abyss SP -50", "A gets slow 8 number for 3"}},
            {.name = "and without them",
             .defender = creature(R"([{'effect': 'abyss_armor', 'duration': 4,
                 'randomEffectsData': {'effects': ['disable_passives']}}])"),
             .dice = {0},
             .outcome = {"A: Abyss CP -0 CP", "A: Abyss SP -0", "A gets snake_mark for 4"}},
        });
}

TEST(Rebounds, GearOnlyMendsAWearerThatHitsItselfOrTakesNothing)
{
    Duel duel(creature(), {.weapon = R"([{'effect': 'rebound_chance'}, {'effect': 'stubborn_recover_sp', 'amount': 10},
                  {'effect': 'recover_hp_after_received_critical', 'amount': 2}])"},
              {.isCritical = true});
    duel.dice.fall({100, 100});
    // With the defender on both sides the rebound is withheld. CP and SP each regain 10 percent of
    // the 50 damage, HP 2 percent of 1000.
    gearOnHit(duel.defender, duel.defender, 50);
    EXPECT_EQ(duel.outcome(), QStringList({"D: Recovered CP +5 CP", "D: Recovered SP +5", "D: Recovered HP +20 HP"}));
    // Without damage there is nothing to rebound or take a share of, but the recovery after a
    // critical goes by the wearer's HP and still comes. Reading the outcome empties it, so only
    // the new line is expected.
    gearOnHit(duel.defender, duel.attacker, 0);
    EXPECT_EQ(duel.outcome(), QStringList({"D: Recovered HP +20 HP"}));
}

constexpr const char* meridianKekkai = "{'skill_1007': {'receive_damage_prc': 50, 'stun_chance': 40}}";

TEST(Rebounds, MeridianKekkaiAvengesTheChakraThatWasThere)
{
    // Only 20 of the 50 chakra were there to lose, so 50 percent makes 10 damage. The first die
    // must be at most 40 for a stun; the second lets a creature shake it off at 30 but not at 31.
    const Duelist holder{.talents = meridianKekkai};
    const QString struck = "A: Meridian Kekkai HP -10 HP";
    expectOutcomes(
        [](Duel& duel) { activateMeridianKekkai(duel.defender, 50, 20); },
        {
            {.name = "with a stun", .defender = holder, .dice = {40, 31}, .outcome = {struck, "A gets stun for 1"}},
            {.name = "which a creature may shake off", .defender = holder, .dice = {40, 30}, .outcome = {struck}},
            {.name = "and a character only by its talent",
             .attacker = {.talents = "{'skill_1014': {'increase_resist_stun': 5}}"},
             .defender = holder,
             .dice = {40, 6},
             .outcome = {struck, "A gets stun for 1"}},
            {.name = "without", .defender = holder, .dice = {41}, .outcome = {struck}},
            {.name = "resisted",
             .attacker = creature("[{'effect': 'debuff_resist'}]"),
             .defender = holder,
             .dice = {1}},
            {.name = "any character rolls", .defender = {}, .dice = {1}},
        });
}

TEST(Rebounds, MeridianKekkaiLetsAPaymentPass)
{
    Duel duel(creature(), {.talents = meridianKekkai});
    // Neither a skill's cost nor a loss without a named cause sets the kekkai off, so a die is
    // laid out only for the drain below.
    duel.defender.health_manager.reduceCP(50, Cause::skill());
    duel.defender.health_manager.reduceCP(50);
    EXPECT_EQ(duel.outcome(), QStringList({"D: - 50 CP", "D: CP -50 CP"}));
    duel.dice.fall({100});
    // Half of the 50 drained strikes the attacker, and 100 misses the stun chance of 40.
    duel.defender.health_manager.reduceCP(50, "Drain CP -");
    EXPECT_EQ(duel.outcome(), QStringList({"D: Drain CP -50 CP", "A: Meridian Kekkai HP -25 HP"}));
}

TEST(Rebounds, MeridianKekkaiNeverStrikesItsHolder)
{
    // The holder is the attacker this time, the side that the kekkai strikes in the tests above,
    // so its own loss of chakra must not set it off.
    Duel duel({.talents = meridianKekkai}, creature("[{'effect': 'venom_spread', 'amount': 2}]"));
    checkReduceHealthEffects(duel.defender, 100);
    EXPECT_EQ(duel.outcome(), QStringList({"A: HP - 20 HP", "A: CP - 20 CP", "A: SP - 20"}));
}

} // namespace
} // namespace combat
