/*
 * Checks effects that hook into healing, maximum life, attacks and death, mostly by calling the
 * rule directly and reading the pools or the messages afterwards. The revive tests need a running
 * fight instead: heroAgainstOne builds it, and fell then kills a fighter and lets the fight
 * continue until any revive has been played. Where messages are compared, the list is exact, so an
 * extra message fails the test too.
 */
#include "Combat/rules/FightTest.h"

namespace combat {
namespace {

using testing::ElementsAre;

struct Hooks : FightTest {
    Hooks() { dice.fallAlways(100); }

    // A fighter being revived stands at 1 life until the revive has been played, so only that
    // value calls for finishTurn. One who stays dead is left as he is.
    void fell(Fighter& fighter)
    {
        fighter.health_manager.reduceHealth(100000, "Burn -");
        fight.startRun();
        if (fighter.health_manager.current_hp == 1) // a revive is being played
            finishTurn();
    }

    CharacterModel& heroAgainstOne(const Build& build)
    {
        CharacterModel& hero = character(Team::Player, build);
        facing(enemy(), hero);
        // Set up here because fell starts the run without doing so.
        fight.agility_bar_manager.setupHeadsAndAgility();
        return hero;
    }
};

TEST_F(Hooks, SlugSageRaisesTheMaximumByAFlatAmountWithoutHealing)
{
    Fighter& sage = enemy("{'enemy_hp': 3000}");
    sage.health_manager.current_hp = 2000;
    // Although calc_type says percent, amount_hp counts as plain points: 3000 becomes 4000.
    sage.effects_manager.addBuff(
        effectOf("{'effect': 'slug_sage', 'calc_type': 'percent', 'amount_hp': 1000, 'duration': 2}"));
    // Called once while the buff stands and once after it is cleared; the list below has room for
    // a single ending.
    slugFinish(sage);
    sage.effects_manager.clearAllEffect();
    slugFinish(sage);
    EXPECT_THAT(witness.messages,
                ElementsAre("Slug Sage: Max HP +1000  (2000/4000)", "Slug Sage berakhir: Max HP -1000  (2000/3000)"));
}

TEST_F(Hooks, OneSageModeAtATimeRaisesTheMaxima)
{
    Fighter& sage = enemy();
    const auto cast = [&](const char* fields) { sage.effects_manager.addBuff(effectOf(fields).set("duration", 3)); };
    cast("{'effect': 'monkey_sage', 'effect_name': 'Monkey', 'max_hp_flat': 300, 'max_cp_flat': 50}");
    // Casting the same mode again adds no message and no second 300.
    cast("{'effect': 'monkey_sage', 'effect_name': 'Monkey', 'max_hp_flat': 300}");
    // Another mode replaces the first: the maximum drops back to 1000 before 100 is added, giving
    // 1100 and not 1400.
    cast("{'effect': 'shark_sage', 'effect_name': 'Shark', 'max_hp_flat': 100}");
    EXPECT_THAT(witness.messages,
                ElementsAre("Monkey: Max HP +300, Max CP +50  (1000/1300)", "Shark: Max HP +100  (1000/1100)"));

    // Lifts life to 1100, so that the end of the mode has something to cut back to 1000.
    sage.health_manager.addHealth(100);
    sage.effects_manager.removeEffect(u"shark_sage");
    slugFinish(sage);
    EXPECT_EQ(sage.health_manager.current_hp, 1000);
    EXPECT_EQ(sage.health_manager.max_cp, 1000);
}

TEST_F(Hooks, ACursedAttackerPaysItsCurserForEachHitButNoMoreThanItHas)
{
    Fighter& cursed = enemy("{'enemy_hp': 2000}", Team::Player);
    const Fighters side = {&enemy(), &enemy(), &enemy()};
    facing(*side[0], cursed);
    cursed.effects_manager.addDebuff(
        effectOf("{'effect': 'recoil_curse', 'calc_type': 'percent', 'amount': 10, 'duration': 3}"));
    side[0]->health_manager.current_hp = 100;
    side[2]->IS_DODGED = true;
    cursed.fight.hit_damage = 70;

    // Ten percent of the maximum of 2000 is 200 a hit. The third target dodged, so two hits cost
    // 400.
    recoilCurse(cursed, side);
    EXPECT_EQ(cursed.health_manager.current_hp, 1600);
    EXPECT_EQ(cursed.fight.hit_damage, 70) << "by which the attack may heal";
    cursed.health_manager.current_hp = 150;
    // Two hits would cost 400 again, but only 150 is left to pay. The share is still of the
    // maximum; 10 percent of 150 would have cost just 30.
    recoilCurse(cursed, side);
    EXPECT_EQ(side[0]->health_manager.current_hp, 100 + 400 + 150);
}

TEST_F(Hooks, HealingAndChargingCanBeTurnedRound)
{
    Fighter& victim = enemy();
    HealthManager& pools = victim.health_manager;
    holds(victim, "{'effect': 'reverse_healing', 'duration': 2}");
    holds(victim, "{'effect': 'reverse_charging', 'duration': 2}");
    // Takes 300 instead of giving it, and the two charges together cost 200 chakra.
    pools.addHealth(300);
    pools.chargePlayer();
    pools.chargeWithWeapon();
    holds(victim, "{'effect': 'root_injury', 'duration': 2}");
    // With root_injury the same heal neither gives nor takes, so life stays at 700.
    pools.addHealth(300);
    EXPECT_EQ(pools.current_hp, 700);
    EXPECT_EQ(pools.current_cp, 800);
}

TEST_F(Hooks, TheBarrierRevivesFirstThenTheClassThenIzanagiAndThenNothing)
{
    given("skills", "{'id': 'skill_100069', 'type': '1'}");
    given("talents", "{'id': 'skill_100078:1', 'on_death': {'calc': 'percent', 'recover_hp': 50, 'recover_cp': 20}}");
    CharacterModel& hero =
        heroAgainstOne({.skills = "skill_100069", .talents = "skill_100078:1", .classSkill = "skill_110080"});
    HealthManager& pools = hero.health_manager;
    int& cooldown = hero.actions_manager.character_skills_mc[0]->cooldown;
    const auto state = [&] { return std::tuple(pools.current_hp, pools.current_cp, cooldown); };

    // The barrier keeps the pools as they are when it is cast. Chakra is emptied afterwards to
    // show that the 40 comes from there.
    pools.current_hp = 200;
    pools.current_cp = 40;
    hero.effects_manager.addBuff(effectOf("{'effect': 'samsara_barrier', 'type': 'Buff', 'duration': 3}"));
    pools.current_cp = 0;
    cooldown = 4;

    fell(hero);
    EXPECT_EQ(state(), std::tuple(200, 40, 0));
    fell(hero);
    // Life returns at 138, and the same amount joins the 40 chakra.
    EXPECT_EQ(state(), std::tuple(138, 178, 0));
    fell(hero);
    // The talent's 50 percent of 460 is 230 life; its 20 percent is 92, which on top of 178 makes
    // 270 chakra. The cooldown of 999 marks this revive as spent.
    EXPECT_EQ(state(), std::tuple(230, 270, 999));
    fell(hero);
    EXPECT_TRUE(hero.isDead());
}

TEST_F(Hooks, AnEnemyThatWasRevivedIsShownFallingAgain)
{
    CharacterModel& hero = heroAgainstOne({});
    Fighter& foe = *fight.at({otherThan(hero.place.team), 0});
    holds(foe, "{'effect': 'edo_tensei', 'duration': 1, 'amount': 40}");
    fell(foe);
    EXPECT_EQ(foe.health_manager.current_hp, 400);
    fell(foe);
    // The first fall counts although it was undone, so the animation has to appear twice.
    EXPECT_EQ(std::ranges::count(witness.animations, std::pair(foe.place, QString("dead"))), 2);
    EXPECT_EQ(witness.won, true);
}

} // namespace
} // namespace combat
