/*
 * Runs the damage step as a whole, mostly through handlingDamage, and checks the order of its
 * reactions and the cases that leave the usual path: shedding, reflection, blocks and damage taken
 * as a share of life. customAfterHit, which adds extra losses once a hit is done, is called after
 * it or alone. Expected lines name the attacker A and the defender D, with floating texts ahead of
 * the effects gained, so their order is not the order of events across the two kinds. The dice
 * must match the rolls one for one in sequence.
 */
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/reactions/Duel.h"

namespace combat {
namespace {

// Between two creatures a plain hit rolls for the capture, chakra from damage, absorption, reactive force and rebound.
const std::vector<double> quietHit = {100, 100, 100, 100, 100};

void hitFor200(Duel& duel)
{
    handlingDamage(duel.defender, 200);
}

TEST(DamageStep, AHitCostsLifeAndGivesSageEnergy)
{
    Duel duel(creature(), creature("[{'effect': 'sleep'}]"));
    // All five rolls fail, so nothing but the hit itself changes the pools.
    duel.dice.fall(quietHit);
    hitFor200(duel);

    EXPECT_EQ(duel.defender.health_manager.current_hp, 300);
    EXPECT_EQ(duel.defender.health_manager.current_sp, 560);
    EXPECT_FALSE(duel.defender.isAsleep());
    EXPECT_THAT(duel.witness.animations, testing::ElementsAre(testing::Pair(duel.defender.place, "hit")));
}

TEST(DamageStep, NoDamageAndNoLifeMeanNoHit)
{
    Duel duel({}, creature("[{'effect': 'thorns', 'amount_hp': 10}]"));
    // No dice are queued for either call: both have to stop before any reaction, and the thorns
    // stay silent.
    handlingDamage(duel.defender, 0);
    duel.defender.health_manager.current_hp = 0;
    hitFor200(duel);
    EXPECT_EQ(duel.outcome(), QStringList());
}

TEST(DamageStep, TheReactionsOfBothSidesComeInTheirOrder)
{
    Duel duel({.weapon = "[{'effect': 'recover_hp_after_critical', 'calc_type': 'number', 'amount': 11, 'chance': 14}]",
               .talents = R"({'skill_1113': {'internal_injury_chance': 11}, 'skill_1030': {'chance': 17, 'amount': 5,
                   'duration': 1}, 'skill_1025': {'chance_to_recover': 20, 'amount_recover_hp': 10}})",
               .holds = "[{'effect': 'theft', 'chance': 21, 'amount': 13}]"},
              {.isCreature = true,
               .fields = "{'enemy_reactive': 23}",
               .holds = R"([{'effect': 'transform', 'amount': 7}, {'effect': 'thorns', 'amount_hp': 1},
                   {'effect': 'fire_wall', 'amount': 3, 'amount_duration': 2}])"},
              {.skillType = Wind, .isCritical = true});
    // Light and dark matter, capture, chakra, the critical's heal, absorption, weaken, freeze, the attacker's heal,
    // theft, reactive force, rebound.
    duel.dice.fall({11, 100, 100, 100, 14, 100, 16, 100, 19, 21, 22, 100});
    hitFor200(duel);

    // The injury that light matter has left keeps the theft from its victim.
    EXPECT_EQ(duel.outcome(),
              QStringList({"A: Recovered HP +11 HP", "A: Dmg Dealt HP +30 HP", "D: Critical -300 HP",
                           "D: Transform -7 CP", "A: Theft -13 HP", "A: Reactive Force HP -90 HP", "A: Thorns HP -1 HP",
                           "A: Thorns CP -0 CP", "A: Thorns SP -0", "A gets fire_wall_burn 3 percent for 2",
                           "D gets internal_injury for 2", "D gets weaken 5 percent for 1"}));
    // The critical turns 200 into 300, and the reactions work from that figure: the heal is 10
    // percent of it, 30, and the reactive force 30 percent, 90.
    EXPECT_EQ(duel.fight.hit_damage, 300);
}

TEST(DamageStep, SomeHitsTakeAnotherPath)
{
    // The duelist's energy is enough for a requirement of 49 but not of 50, which the rows below
    // use to allow or bar shedding.
    const Duelist snake{.sage = "{'skill_3107': {'sp_req': 49, 'trigger_chance': 30}}"};
    // Both reflections strike the attacker, and the defender then has no line at all. For the
    // serene mind, 11 misses 10 and 20 meets 20, so the weapon's third record is not rolled; the
    // accessory still rolls and misses with 31. Petrify brings the critical down to 0, which
    // silences the attacker's stun_when_crit but not the defender's answer. The random lock takes
    // its die ahead of the other five, and a resisted one takes none.
    expectOutcomes(
        hitFor200,
        {
            {.name = "shed", .defender = snake, .dice = {30}, .outcome = {"D: Shedding"}},
            {.name = "sage mode sheds without the energy",
             .defender = {.sage = "{'skill_3107': {'sp_req': 50, 'trigger_chance': 30}}",
                          .holds = "[{'effect': 'sage_mode'}]"},
             .dice = {30},
             .outcome = {"D: Shedding"}},
            {.name = "turned back twice",
             .attacker = creature("[{'effect': 'confinement'}]"),
             .defender = creature("[{'effect': 'serene_mind'}]"),
             .dice = {100, 100, 100},
             .outcome = {"A: Serene Mind -200 HP", "A: Confinement -200 HP"}},
            {.name = "each item rolls for a serene mind until it succeeds; without the energy nothing is shed",
             .defender = {.weapon = R"([{'effect': 'serene_mind_item', 'chance': 10},
                              {'effect': 'serene_mind_item', 'chance': 20}, {'effect': 'serene_mind_item'}])",
                          .accessory = "[{'effect': 'serene_mind_item', 'chance': 30}]",
                          .sage = "{'skill_3107': {'sp_req': 50, 'trigger_chance': 100}}"},
             .dice = {100, 100, 100, 11, 20, 31},
             .outcome = {"A: Serene Mind -200 HP"}},
            {.name = "a hit of 0 still has its reactions, but none of a critical's",
             .attacker = {.weapon = "[{'effect': 'stun_when_crit'}]"},
             .defender = creature("[{'effect': 'petrify'}, {'effect': 'critical_buff_n_received_stun'}]"),
             .blow = {.isCritical = true},
             .dice = {100, 100, 100, 100, 100, 100, 100, 100},
             .outcome = {"D: Critical -0 HP", "A gets stun for 1"}},
            {.name = "a random lock for the attacker",
             .defender = creature("[{'effect': 'random_debuff', 'amount': 3}]"),
             .dice = {2, 100, 100, 100, 100, 100},
             .outcome = {"D: -200 HP", "A gets meridian_seal for 3"}},
            {.name = "which it may resist",
             .attacker = creature("[{'effect': 'debuff_resist'}]"),
             .defender = creature("[{'effect': 'random_debuff', 'amount': 3}]"),
             .dice = quietHit,
             .outcome = {"A: Resisted", "D: -200 HP"}},
        });
}

TEST(DamageStep, ABlockStopsAllButTheToadAndTheAssault)
{
    // Both talents have a chance of 100 and the dice give them 1, yet no row expects an injury or
    // a disabling: the block holds those back as well.
    const Duelist attacker{.weapon = "[{'effect': 'weapon_strengthen', 'amount': 5}]",
                           .talents =
                               "{'skill_1113': {'internal_injury_chance': 100}, 'skill_1116': {'disable_chance': 100}}",
                           .sage = "{'skill_3009': {'amount': 5}}"};
    // Only the blow's strengthening is lost with the block. The toad's loss is shown before the
    // block, and the assault passes it entirely: petrify does not bring its 200 to 0, and
    // transform takes 9 percent of it, 18 chakra.
    expectOutcomes(
        [](Duel& duel) {
            duel.defender.IS_BLOCK_DAMAGE = true;
            hitFor200(duel);
            customAfterHit({}, duel.defender);
        },
        {
            {.name = "a blow",
             .attacker = attacker,
             .blow = {.isWeapon = true},
             .dice = {1, 1},
             .outcome = {"D: Damage Blocked"}},
            {.name = "the toad",
             .attacker = attacker,
             .blow = {.skillType = SageType, .skillId = "skill_3009"},
             .dice = {1, 1},
             .outcome = {"D: Power of Toad -50 HP", "D: Damage Blocked"}},
            {.name = "the assault, which no defence lessens",
             .attacker = attacker,
             .defender =
                 creature("[{'effect': 'petrify'}, {'effect': 'transform', 'calc_type': 'percent', 'amount': 9}]"),
             .blow = {.skillType = ClassType, .skillId = "skill_4004"},
             .dice = {1, 1, 100, 100},
             .outcome = {"D: HP -200 HP", "D: Transform -18 CP"}},
        });
}

TEST(DamageStep, AShareOfLifeIsTakenFromTheFirstWhoDoesNotResist)
{
    Duel duel(creature(), creature("[{'effect': 'debuff_resist'}]"), {.skillType = Fire, .skillId = "skill_77"});
    duel.given("skill-effect",
               "{'skill_id': 'skill_77', 'skill_effect': [{'effect': 'reduce_hp_as_damage', 'amount': 10}]}");
    Fighter& second = duel.enemy("{'enemy_hp': 3005}");
    // Marks a share of life as still owed by this attack; the first target that does not resist
    // takes it and clears the mark.
    duel.vars.REDUCED_HP_AS_DAMAGE = true;

    duel.dice.fall(quietHit);
    handlingDamage(duel.defender, 50);
    // The defender resists, so only the plain 50 is lost and the mark stays up for the next
    // target.
    EXPECT_EQ(duel.outcome(), QStringList({"D: -50 HP"}));

    duel.dice.fall({100, 100});
    handlingDamage(second, 50);
    // Ten percent of 3005 is 300.5; with the 50 that makes 350.5, shown as 351. The earlier line
    // is gone because outcome hands over only what is new since its last call.
    EXPECT_EQ(duel.outcome(), QStringList({"D: HP-351 HP"}));
    EXPECT_FALSE(duel.vars.REDUCED_HP_AS_DAMAGE);
}

TEST(DamageStep, PassivesAndBuffsAddToAHitWithoutChangingItsDamage)
{
    const Duelist blossom = creature(R"([{'effect': 'armanent', 'amount': 10},
        {'effect': 'hanami_mode', 'extraData': {'damage': [30, 40]}}])");
    expectOutcomes(
        [](Duel& duel) {
            duel.fight.hit_damage = 500;
            // An entry counts only if it is passive and the attacker holds the matching buff. The
            // second entry is not passive, so 30 is lost and not a further 90. A duration of -1
            // becomes 1, and the 20 percent is taken from the hit of 500, giving 100.
            customAfterHit(effectsIn(parsed(R"([
                {'effect': 'reduce_hp_on_attention', 'passive': true, 'amount': 3},
                {'effect': 'reduce_hp_on_attention', 'amount': 9},
                {'effect': 'internal_injury_on_plus_protection', 'passive': true},
                {'effect': 'weaken_on_plus_extra_hp', 'passive': true, 'amount': 15, 'duration': -1},
                {'effect': 'bleeding_on_reduce_wind_cd', 'passive': true, 'amount': 20}])")),
                           duel.defender);
            // Extra losses must not feed back into the recorded hit, so this is checked in every
            // row.
            EXPECT_EQ(duel.fight.hit_damage, 500);
        },
        {
            {.name = "without their buffs"},
            {.name = "with them",
             .attacker = creature(R"([{'effect': 'attention'}, {'effect': 'plus_protection'},
                 {'effect': 'plus_extra_hp'}, {'effect': 'reduce_wind_cd'}])"),
             .outcome = {"D: Reduce HP -30 HP", "D: Extra Damage -100 HP", "D gets internal_injury for 4",
                         "D gets weaken 15 percent for 1"}},
            {.name = "a weapon",
             .attacker = blossom,
             .blow = {.isWeapon = true},
             .dice = {40},
             .outcome = {"D: Armanent -50 HP", "D: Hanami -40 HP"}},
            {.name = "taijutsu",
             .attacker = blossom,
             .blow = {.skillType = Taijutsu},
             .dice = {30},
             .outcome = {"D: Hanami -30 HP"}},
            {.name = "genjutsu", .attacker = blossom, .blow = {.skillType = Genjutsu}},
        });
}

} // namespace
} // namespace combat
