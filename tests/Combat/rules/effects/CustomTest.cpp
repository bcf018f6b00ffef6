/*
 * Exercises effects that draw at random, sacrifice, steal points or rates, or lengthen cooldowns.
 * A test queues rolls with dice.fall, applies an effect through buff or debuff, then reads the
 * held lists, pools and texts. Rolls are used up in the order queued, so that order pins down the
 * order of draws in the rules. Where an effect needs an opponent, facing sets it beforehand.
 */
#include "Combat/rules/effects/EffectsTest.h"

namespace combat {

using CustomEffects = EffectsTest;

TEST_F(CustomEffects, ARandomBuffDrawsItsKeyThenItsTurnsThenItsAmount)
{
    Fighter& ogre = enemy();
    // Key peace by roll 4, then 7 turns, then 77, which peace keeps in amount_cp.
    dice.fall({4, 7, 77});
    buff(ogre, "{'effect': 'random_buff'}");
    dice.fall({1, 9, 2});
    buff(ogre, R"({'effect': 'random_buff', 'buffs': ['rage', 'guard'], 'min_duration': 8, 'max_duration': 9,
                   'min_amount': 2, 'max_amount': 3})");
    // Guard drew 9 turns but is held for 10, while peace keeps its 7.
    EXPECT_EQ(buffsOf(ogre), "peace:7 guard:10");
    EXPECT_EQ(ogre.getEffect(u"peace").whole("amount_cp"), 77);
    EXPECT_EQ(ogre.getEffect(u"guard").amountOf(1000), 20);
}

TEST_F(CustomEffects, ASacrificeHealsADrawnAllyUpToItsLimit)
{
    Fighter &caster = enemy(), &passedOver = enemy(), &chosen = enemy("{'enemy_hp': 300}");
    facing(caster, character(Team::Player));
    setPools(caster, 1000, 500);
    setPools(passedOver, 10, 10);
    setPools(chosen, 10, 10);
    fight.hit_damage = 77;
    const char* sacrifice = "{'effect': 'sacrifice_for_ally', 'sacrifice_prc': 40}";

    dice.fall({0});
    buff(caster, sacrifice);
    // The caster gives 40 percent: 400 life and 200 chakra. The ally gets all 200 chakra, but its
    // life gain stops at 150, half its maximum of 300, so 10 becomes 160.
    EXPECT_EQ(poolsOf(caster), "600/1000 300/1000");
    EXPECT_EQ(poolsOf(chosen), "160/300 210/1000");
    EXPECT_EQ(poolsOf(passedOver), "10/1000 10/1000");
    EXPECT_EQ(fight.hit_damage, 77);

    setPools(passedOver, 0, 0);
    setPools(chosen, 0, 0);
    texts();
    buff(caster, sacrifice);
    EXPECT_EQ(shown(), "No Ally");
    EXPECT_EQ(buffsOf(caster), "");
}

TEST_F(CustomEffects, HanamiDrawsAnAmountForEachLivingDefenderAndIsHeld)
{
    Fighter &caster = character(Team::Player), &first = enemy(), &fallen = enemy(), &last = enemy();
    facing(caster, first);
    setPools(fallen, 0, 0);
    // Two rolls for three defenders: if the fallen one drew too, last would not get the 19.
    dice.fall({11, 19});
    buff(caster, R"({'effect': 'hanami_mode', 'duration': 2, 'extraData': {'effects': [
        {'effect': 'blind', 'originalAmount': [10, 20]}, {'effect': 'burn', 'amount': 4, 'duration': 1}]}})");
    EXPECT_EQ(buffsOf(caster), "hanami_mode:3");
    EXPECT_EQ(debuffsOf(last), "blind:4 burn:1");
    EXPECT_EQ(debuffsOf(fallen), "");
    EXPECT_EQ(first.getEffect(u"blind").amount(), 11);
    EXPECT_EQ(last.getEffect(u"blind").amount(), 19);
}

TEST_F(CustomEffects, NoResistanceStopsThem)
{
    Fighter& ogre = enemy();
    holdsOnly(ogre, "bless:1 negate:1");
    fight.hit_damage = 90;
    debuff(ogre, "{'effect': 'explode'}");
    // This handle is taken before the blast yet reads 6 afterwards, so it shares its record with
    // the held effect. 3.9 is cut to 3 before it is doubled.
    const Effect burn = holds(ogre, "{'effect': 'burn', 'duration': 1, 'amount': 3.9}");
    debuff(ogre, "{'effect': 'explode'}");
    debuff(ogre, "{'effect': 'reduce_cp_eq_dmg'}");
    buff(ogre, "{'effect': 'damage_to_cp', 'amount': 15}");
    // The first explode found no burn and showed nothing. Of the 90 damage, 15 percent is 13.5,
    // shown as 13.
    EXPECT_EQ(shown(), "Explode | CP -90 CP | CP +13 CP");
    EXPECT_EQ(burn.amount(), 6);
}

TEST_F(CustomEffects, StolenPointsCountForTheThiefWhileTheEffectsLast)
{
    CharacterModel& thief = character(Team::Player, {.points = "{'wind': 5}"});
    CharacterModel& victim = character(Team::Enemy, {.points = "{'wind': 50, 'fire': 20, 'water': 9}"});
    facing(thief, victim);
    debuff(victim, "{'effect': 'steal_attributes', 'amount': 30, 'allowed': ['wind', 'fire']}");

    // Wind moves 30 points, 5 to 35 and 50 to 20. Fire has 20 to lose and stops at 0, and water is
    // not on the allowed list.
    EXPECT_EQ(thief.character_manager.getWindAttributes(), 35);
    EXPECT_EQ(thief.character_manager.getWaterAttributes(), 0);
    EXPECT_EQ(victim.character_manager.getWindAttributes(), 20);
    EXPECT_EQ(victim.character_manager.getFireAttributes(), 0);
    EXPECT_EQ(debuffsOf(victim), "attributes_stolen:3");

    // The gain hangs on the thief's own record, so ending that record ends the gain.
    thief.getEffect(u"stolen_attributes").set("duration", 0);
    EXPECT_EQ(thief.character_manager.getWindAttributes(), 5);
}

TEST_F(CustomEffects, TheThiefOfRatesGainsEvenFromOneThatResists)
{
    Fighter &thief = character(Team::Player), &victim = enemy("{'enemy_dodge': 12}");
    facing(thief, victim);
    const char* theft = "{'effect': 'steal_critical_dodge_purify', 'duration': 9, 'amount_duration': 1}";

    // The turns come from amount_duration, 1 held as 2, and not from the duration of 9.
    victim.debuff_resist = true;
    debuff(victim, theft);
    EXPECT_EQ(buffsOf(thief), "stolen_dodge:2");
    EXPECT_EQ(thief.getEffect(u"stolen_dodge").amount(), 12);
    EXPECT_EQ(victim.getDodgeRate(), 12);

    victim.debuff_resist = false;
    debuff(victim, theft);
    EXPECT_EQ(debuffsOf(victim), "numb:2");
    EXPECT_EQ(victim.getDodgeRate(), 0);
}

TEST_F(CustomEffects, OblivionDrawsTheTurnsThenTheTalent)
{
    CharacterModel& ninja = character(Team::Player);
    const auto first = std::make_shared<Skill>("skill_1001", Value::record());
    const auto second = std::make_shared<Skill>("skill_1002", Value::record());
    ninja.actions_manager.character_talent_skills_mc = {first, nullptr, second};
    second->cooldown = 1;

    // Turns 4, then index 1 among the talents that exist: the null slot is not counted, so second
    // goes from 1 to 5.
    dice.fall({4, 1});
    debuff(ninja, "{'effect': 'rand_cd_oblivion_talent', 'amount': [2, 5]}");
    debuff(ninja, "{'effect': 'rand_cd_oblivion_senjutsu', 'amount': [2, 5]}");
    EXPECT_EQ(first->cooldown, 0);
    EXPECT_EQ(second->cooldown, 5);
    EXPECT_EQ(shown(), "Talent Cooldown");
}

} // namespace combat
