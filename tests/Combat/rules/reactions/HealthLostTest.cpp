/*
 * Checks what happens around a loss of life, before it and after it. checkReduceHealthEffects()
 * takes a hit and returns what the defences leave of it, while reactToHealthLost() lets both
 * fighters pay and heal once the life is gone. The last two tests go through reduceHealth()
 * itself, because there the result depends on hits that came earlier. All pools have a maximum of
 * 1000, so a percentage of a pool is ten times its number.
 */
#include "Combat/rules/reactions/Duel.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {
namespace {

// The order decides the amounts, because each defence works on what the one before has left.
// Absorption drops the fraction of 30.9 and takes 30 of 100, the armor takes half of 70, and
// breakthrough sends back 7 of 35 and takes them off. Rage sends back the remaining 28 but takes
// nothing off, so 28 is also what is returned.
TEST(HealthLost, DefencesMeetAHitInTheirOrder)
{
    // A shield must pay for the whole hit or it does nothing: at a rate of 4, 100 damage costs 25
    // CP, so 25 are enough and 24 leave all 100. A weapon's shield of 50 percent stops 50 and pays
    // half of that, 25 CP. Its rate of 5 only decides whether it can be afforded: 9 CP are one
    // short of 50 / 5 = 10.
    const struct {
        const char* name;
        Duelist defender;
        int cp = 500;
        // A switch of the battle that one row turns on. With REDUCED_HP_AS_DAMAGE nothing is taken
        // off the hit, though rage still sends back all 100; with CAN_NOT_DODGE even
        // pet_serene_mind does nothing.
        bool BattleVars::*flag = nullptr;
        std::vector<double> dice; // a character's loss of chakra rolls for Meridian Kekkai
        // The damage that still has to be taken off the defender's life. 0 means that the hit was
        // stopped or turned back, and then rage has nothing to return.
        int left;
        QStringList outcome;
    } cases[] = {
        {.name = "30 of 100, 35 of 70, 7 of 35, and the rest for both",
         .defender = creature(R"([{'effect': 'rage'}, {'effect': 'breakthrough', 'amount': 20},
             {'effect': 'liquidation_armor', 'amount': 50}, {'effect': 'damage_absorption', 'amount': 30.9}])"),
         .left = 28,
         .outcome = {"D: DamageAbsorption 30 HP", "D: LiquidationArmor 35 HP", "A: Breakthrough -7 HP",
                     "A: Rage -28 HP"}},
        {.name = "what is wholly absorbed spreads no venom",
         .defender = creature("[{'effect': 'damage_absorption', 'amount': 100}, {'effect': 'venom_spread'}]"),
         .left = 0,
         .outcome = {"D: DamageAbsorption 100 HP"}},
        {.name = "venom, and a hit that is turned back",
         .defender =
             creature("[{'effect': 'pet_serene_mind'}, {'effect': 'venom_spread', 'amount': 2}, {'effect': 'rage'}]"),
         .left = 0,
         .outcome = {"A: HP - 20 HP", "A: CP - 20 CP", "A: SP - 20", "A: Pet Serene Mind -100 HP"}},
        {.name = "a second shield has nothing left to pay for",
         .defender = creature("[{'effect': 'cp_shield', 'amount': 4}, {'effect': 'pet_cp_shield', 'amount': 1}]"),
         .cp = 25,
         .left = 0,
         .outcome = {"D: 0", "D: CP Shield -25 CP", "D: 0", "D: CP Shield -0 CP"}},
        {.name = "one point short",
         .defender = creature("[{'effect': 'cp_shield', 'amount': 4}, {'effect': 'cp_shield_and_increase_purify'}]"),
         .cp = 24,
         .left = 100},
        {.name = "a shield without a rate is free",
         .defender = creature("[{'effect': 'cp_shield'}]"),
         .cp = 0,
         .left = 0,
         .outcome = {"D: 0", "D: CP Shield -0 CP"}},
        {.name = "a weapon's shield takes half its part, and only a weapon has one",
         .defender = {.weapon = "[{'effect': 'cp_shield_weapon', 'amount': 50, 'amount_cp': 5}]",
                      .back = "[{'effect': 'cp_shield_weapon', 'amount': 50}]"},
         .cp = 100,
         .dice = {100},
         .left = 50,
         .outcome = {"D: Weapon CP Shield -25 CP"}},
        {.name = "but must be afforded at its rate",
         .defender = {.weapon = "[{'effect': 'cp_shield_weapon', 'amount': 50, 'amount_cp': 5}]"},
         .cp = 9,
         .left = 100},
        {.name = "a share of life can't be lessened",
         .defender = creature(R"([{'effect': 'damage_absorption', 'amount': 30}, {'effect': 'rage'},
             {'effect': 'breakthrough', 'amount': 20}, {'effect': 'cp_shield', 'amount': 4}])"),
         .flag = &BattleVars::REDUCED_HP_AS_DAMAGE,
         .left = 100,
         .outcome = {"A: Rage -100 HP"}},
        {.name = "what can't be dodged meets nothing",
         .defender = creature("[{'effect': 'pet_serene_mind'}]"),
         .flag = &BattleVars::CAN_NOT_DODGE,
         .left = 100},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.name);
        Duel duel(creature(), row.defender);
        // Replaces the 500 from the build, since whether a shield works depends on the chakra at
        // this moment.
        duel.defender.health_manager.current_cp = row.cp;
        if (row.flag)
            duel.vars.*row.flag = true;
        duel.dice.fall(row.dice);
        EXPECT_EQ(checkReduceHealthEffects(duel.defender, 100), row.left);
        EXPECT_EQ(duel.outcome(), row.outcome);
    }
}

// The hit of 300 and the loss of 150 differ so that each amount shows which one it goes by.
// Bloodfeed of 20 and 5 percent heals 75 and bloodlust of 10 percent heals 30, both from 300.
// Chakra costs are added up first: 1, 2 and 4 percent of 1000 are 70.
TEST(HealthLost, BothSidesPayAndProfit)
{
    // Gear and talents go by the 150 that were lost: 10, 4 and 20 percent heal 15, 6 and 30. The
    // two CP shares are added before rounding, 4.5 percent of 150 being 6.75, so 7. One die serves
    // talent and gear: at 39 the talent heals, while 40 is too much for it but still enough for
    // the gear. The record without a chance never heals.
    const Duelist leech{.weapon = R"([{'effect': 'bloodfeed_attack', 'amount': 99},
                            {'effect': 'bloodfeed_attack', 'chance': 40, 'amount': 20}])",
                        .talents = R"({'skill_1025': {'chance_to_recover': 40, 'amount_recover_hp': 10},
                            'skill_8': {'restore_cp_prc': 2.25}, 'skill_9': {'restore_cp_prc': 2.25,
                            'passive_stats': [{'field': 'lifesteal', 'calc': 'percent', 'amount': 4}]}})"};
    // Turns against its holder when a weapon hits: 10 percent of the maximum, 100 HP and 100 CP. A
    // skill doesn't set it off.
    const Duelist warded = creature("[{'effect': 'kekkai', 'amount': 10}]");
    // A shield has taken half of a hit of 300.
    expectOutcomes(
        [](Duel& duel) {
            // Set by hand, because reactToHealthLost() is called here without the attack that
            // would have led to it.
            duel.fight.hit_damage = 300;
            reactToHealthLost(duel.defender, 150);
        },
        {
            {.name = "the attacker's heals go by the hit, not by what it has just lost",
             .attacker = creature(R"([{'effect': 'conduction', 'amount': 1}, {'effect': 'pet_bloodfeed', 'amount': 20},
                 {'effect': 'kyubi_cloak', 'amount_bloodfeed': 5}])"),
             .defender = creature(R"([{'effect': 'bloodlust', 'amount': 10}, {'effect': 'dec_cp_attacker', 'amount': 2},
                 {'effect': 'reduce_attacker_cp', 'amount': 50, 'amount_cp': 4},
                 {'effect': 'instant_reduce_hp_attacker', 'calc_type': 'percent', 'amount': 1}])"),
             .outcome = {"A: Reduce CP -70 CP", "A: Reduce HP -10 HP", "A: BloodfeedMC 75 HP", "A: BloodlustMC 30 HP"}},
            {.name = "a fighter's own bloodfeed replaces its pet's",
             .attacker = creature("[{'effect': 'pet_bloodfeed', 'amount': 20}, {'effect': 'bloodfeed', 'amount': 1}]"),
             .outcome = {"A: BloodfeedMC 3 HP"}},
            {.name = "a build feeds on the life that was really lost",
             .attacker = leech,
             .blow = {.skillType = Fire},
             .dice = {39},
             .outcome = {"A: Restore CP +7 CP", "A: Dmg Dealt HP +15 HP", "A: Dmg Dealt HP +6 HP"}},
            {.name = "the gear needs a weapon, and succeeds where the talent just fails",
             .attacker = leech,
             .blow = {.isWeapon = true},
             .dice = {40},
             .outcome = {"A: Restore CP +7 CP", "A: Bloodfeed +30 HP", "A: Dmg Dealt HP +6 HP"}},
            {.name = "the first record that passes heals its wearer",
             .defender = {.back = R"([{'effect': 'recover_hp_when_attacked', 'chance': 30, 'amount': 9},
                 {'effect': 'recover_hp_when_attacked', 'chance': 50, 'amount': 1.25},
                 {'effect': 'recover_hp_when_attacked', 'amount': 7}])"},
             .dice = {50},
             .outcome = {"D: Recovered HP +13 HP"}},
            {.name = "a kekkai under a weapon",
             .defender = warded,
             .blow = {.isWeapon = true},
             .outcome = {"D: Kekkai HP -100 HP", "D: Kekkai CP -100 CP"}},
            {.name = "a kekkai under a skill", .defender = warded, .blow = {.skillType = Fire}},
            {.name = "a character's wind skills come sooner",
             .defender = {.holds = "[{'effect': 'reduce_wind_cd', 'amount': 2}]"},
             .dice = {100},
             .outcome = {"D: Reduce Wind CD 2"}},
            {.name = "a creature's don't", .defender = creature("[{'effect': 'reduce_wind_cd', 'amount': 2}]")},
        });
}

// With next_turn the first hit only wakes the bloodlust, and the second heals the attacker by 10
// percent of 200. That text comes before the loss itself, so the heal is worked out before the
// defender's life is shown to drop.
TEST(HealthLost, ABloodlustMayLetItsFirstHitPass)
{
    Duel duel(creature(), creature("[{'effect': 'bloodlust', 'amount': 10, 'next_turn': true}]"));
    duel.defender.health_manager.reduceHealth(100);
    duel.defender.health_manager.reduceHealth(200);
    EXPECT_EQ(duel.outcome(), QStringList({"D: -100 HP", "A: BloodlustMC 20 HP", "D: -200 HP"}));
}

// While fast_forward lasts, hits are added up instead of taken: 100 and 200 leave the life at 500.
// In its last turn the sum of 300 falls due and leaves 200, unless the holder resists debuffs at
// that moment.
TEST(HealthLost, DamageThatIsPutOffFallsDueInTheLastTurn)
{
    for (const bool resists : {false, true}) {
        Duel duel(creature(), creature("[{'effect': 'fast_forward', 'duration': 2}]"));
        HealthManager& health = duel.defender.health_manager;
        health.reduceHealth(100);
        health.reduceHealth(200);
        // With two turns left this settles nothing, so the sum must survive the call.
        resetKnowledgeOfTime(duel.defender);
        EXPECT_EQ(health.current_hp, 500);

        duel.defender.getEffect(u"fast_forward").set("duration", 1);
        if (resists)
            duel.holds(duel.defender, "{'effect': 'debuff_resist', 'duration': 1}");
        // Settles the sum, or drops it for good if it is resisted.
        resetKnowledgeOfTime(duel.defender);
        duel.defender.effects_manager.clearAllEffect();
        // Called again with no effects left, neither fast_forward nor the resistance. A sum that
        // had only been held back would be taken now, and one already paid would be taken twice.
        resetKnowledgeOfTime(duel.defender);
        EXPECT_EQ(health.current_hp, resists ? 500 : 200);
    }
}

} // namespace
} // namespace combat
