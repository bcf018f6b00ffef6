#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/FightTest.h"

namespace combat {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Chain : FightTest {
    Chain()
    {
        dice.fallAlways(100);
        for (const char* id : {"skill_01", "skill_2113", "skill_7036", "skill_7038", "skill_7042"})
            given("skills",
                  QString("{'id': '%1', 'type': '1', 'damage': 10, 'cp_cost': 100, 'anims': {'hit': [5]}}").arg(id));
        for (const char* id : {"skill_1022", "skill_1023", "skill_1030"}) {
            given("skills", QString("{'id': '%1', 'type': '9'}").arg(id));
            given("talents", QString("{'id': '%1:1', 'type': 'extreme', 'skill_cooldown': 5, 'talent_skill_damage': 1, "
                                     "'anims': {'hit': [5]}}")
                                 .arg(id));
        }
        given("talents", "{'id': 'skill_1018:1', 'chance': 100}");
    }

    // The skills that are played, the chosen one included, until the next turn. Without one it is a blow.
    QStringList playedAfter(CharacterModel& hero, std::optional<int> skill = {})
    {
        AgilityBarManager& bar = fight.agility_bar_manager;
        if (bar.team_headMc_agility.empty())
            bar.setupHeadsAndAgility();
        const int turn = bar.turns;
        facing(hero, *fight.at({Team::Enemy, 0}));
        if (skill)
            EXPECT_TRUE(hero.actions_manager.onUseSkill(*skill, Trigger::Click));
        else
            hero.actions_manager.onWeaponAttack(Trigger::Click);
        finishTurn();
        EXPECT_TRUE(bar.turns == turn + 1 || witness.won) << "the chain ends in one new turn";
        return std::exchange(witness.skillsPlayed, {});
    }
};

TEST_F(Chain, EachTitanFollowsOnceAndThenTheCannon)
{
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01", .talents = "skill_1022:1,skill_1030:1"});
    enemy();
    holds(hero, "{'effect': 'overload', 'duration': 3}");
    holds(hero, "{'effect': 'titan_mode', 'duration': 3}");
    holds(hero, "{'effect': 'titan_mode', 'duration': 3, 'copy_skill': 'skill_1030'}");

    EXPECT_THAT(playedAfter(hero, 0), ElementsAre("skill_01", "skill_1022", "skill_1030", "skill_2113"));
    EXPECT_EQ(hero.health_manager.current_cp, 360) << "only the chosen skill is paid for";
    EXPECT_THAT(texts(), testing::IsSupersetOf({"Titan Mode", "Overload Cannon"}));
}

TEST_F(Chain, NothingFollowsADeath)
{
    CharacterModel& hero = character(Team::Player, {.talents = "skill_1022:1"});
    enemy("{'enemy_hp': 50}");
    holds(hero, "{'effect': 'titan_mode', 'duration': 3}");
    holds(hero, "{'effect': 'overload', 'duration': 3}");
    EXPECT_THAT(playedAfter(hero), IsEmpty());
    EXPECT_EQ(witness.won, true);
}

TEST_F(Chain, WithoutAHellboundStrikeSoFarTheEmberstepAddsNothing)
{
    CharacterModel& hero = character(Team::Player, {.skills = "skill_7042"});
    enemy();
    holds(hero, "{'effect': 'emberstep_demonic', 'duration': 3}");
    EXPECT_THAT(playedAfter(hero), IsEmpty());
}

TEST_F(Chain, ABlowInTheEmberstepIsFollowedByTheStrikeOnce)
{
    CharacterModel& hero = character(Team::Player);
    enemy();
    holds(hero, "{'effect': 'emberstep_demonic', 'duration': 3}");
    vars.EMBERSTEP_USED = "skill_7042";
    EXPECT_THAT(playedAfter(hero), ElementsAre("skill_7042"));
}

TEST_F(Chain, ACounterComesBeforeACopyAndEndsTheChain)
{
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01"});
    CharacterModel& rival = character(Team::Enemy, {.skills = "skill_7036", .talents = "skill_1018:1"});
    holds(rival, "{'effect': 'counter_effect', 'duration': 3}");
    EXPECT_THAT(playedAfter(hero, 0), ElementsAre("skill_01", "skill_7038"));
    EXPECT_EQ(hero.health_manager.current_hp, 450);
}

TEST_F(Chain, OnlyWhatHitsTheOneWhoCountersIsAnsweredAndWhatAShieldSwallowsDoes)
{
    given("skills", "{'id': 'skill_06', 'type': '6', 'damage': 10, 'anims': {'hit': [5]}}"); // its user pays with life
    given("talents", R"({'id': 'skill_1004:1', 'type': 'extreme', 'skill_target': 'Self', 'skill_cooldown': 5,
        'anims': {'hit': [5]}, 'effects': [{'effect': 'instant_reduce_hp', 'type': 'Debuff', 'target': 'self',
                                            'amount': 50}]})");
    given("talents", "{'id': 'skill_1023:1', 'type': 'extreme', 'skill_target': 'Self', 'anims': {'hit': [5]}}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_06", .talents = "skill_1004:1,skill_1023:1"});
    CharacterModel& rival = character(Team::Enemy, {.skills = "skill_7036"});
    fight.agility_bar_manager.setupHeadsAndAgility();
    holds(rival, "{'effect': 'counter_effect', 'duration': 9}");
    const Effect thorns = holds(rival, "{'effect': 'thorns', 'amount': 100, 'duration': 9}");

    const auto strike = [&] { hero.actions_manager.onUseSkill(0, Trigger::Click); };
    const auto signInBlood = [&] { hero.actions_manager.useTalentSkill(0, Trigger::Click); };
    const auto rise = [&] {
        hero.health_manager.reduceHealth(5000, "Burn -");
        fight.startRun();
    };
    struct Case {
        const char* played;
        std::function<void()> act;
        int turnsOfThorns = 0, shield = 0;
    };
    const Case cases[] = {{"skill_06", strike, 9},
                          {"skill_06 skill_7038", strike},
                          {"skill_06 skill_7038", strike, 0, 1000},
                          {"skill_1004", signInBlood},
                          {"skill_1023", rise}};
    for (const auto& [played, act, turnsOfThorns, shield] : cases) {
        thorns.set("duration", turnsOfThorns);
        rival.health_manager.amount_shield = shield;
        facing(hero, rival);
        act();
        finishTurn();
        EXPECT_EQ(std::exchange(witness.skillsPlayed, {}).join(' '), played);
        fight.agility_bar_manager.ambush = hero.place;
        witness.step(); // the next turn is the hero's again
    }
}

TEST_F(Chain, ACopyThatACounterHasCutOffDoesNotFollowTheNextAttack)
{
    CharacterModel& hero = character(Team::Player, {.talents = "skill_1022:1"});
    CharacterModel& rival = character(Team::Enemy, {.skills = "skill_7036", .talents = "skill_1018:1"});
    holds(hero, "{'effect': 'titan_mode', 'duration': 3}");
    holds(rival, "{'effect': 'counter_effect', 'duration': 3}");
    facing(hero, rival);
    fight.agility_bar_manager.setupHeadsAndAgility();
    afterAttackChecks(fight, {.skillId = "skill_01", .copyAllowed = true}); // it took no life, but its titan will
    finishTurn();
    ASSERT_THAT(std::exchange(witness.skillsPlayed, {}), ElementsAre("skill_1022", "skill_7038"));

    hero.effects_manager.clearAllEffect();
    rival.effects_manager.clearAllEffect();
    fight.agility_bar_manager.ambush = hero.place;
    witness.step(); // the next turn is the hero's again
    EXPECT_THAT(playedAfter(hero), IsEmpty());
}

struct Answer : Chain, testing::WithParamInterface<bool> {};

TEST_P(Answer, GoesToWhoeverStruckAndNotWhereTheArrowStands)
{
    const bool isCounter = GetParam();
    CharacterModel& hero = character(Team::Player, {.skills = "skill_7036", .talents = "skill_1018:1"});
    const CharacterModel& bystander = character(Team::Enemy);
    CharacterModel& striker = character(Team::Enemy, {.skills = "skill_01"});
    fight.agility_bar_manager.setupHeadsAndAgility();
    if (isCounter)
        holds(hero, "{'effect': 'counter_effect', 'duration': 3}");
    facing(striker, hero);
    EXPECT_TRUE(striker.actions_manager.onUseSkill(0, Trigger::Plain));
    finishTurn();
    EXPECT_THAT(witness.skillsPlayed, ElementsAre("skill_01", isCounter ? "skill_7038" : "skill_01"));
    EXPECT_EQ(striker.health_manager.current_hp, 450);
    EXPECT_EQ(bystander.health_manager.current_hp, 460);
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 0);
}

INSTANTIATE_TEST_SUITE_P(Rules, Answer, testing::Bool());

TEST_F(Chain, AnAnswerGoesToNobodyElseOnceTheStrikerHasFallen)
{
    given("skills", "{'id': 'skill_7037', 'type': '1'}");
    given("skills", "{'id': 'skill_7039', 'type': '1', 'damage': 50, 'anims': {'hit': [5, 9]}}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_7037"});
    CharacterModel& striker = character(Team::Enemy, {.skills = "skill_01"});
    const CharacterModel& bystander = character(Team::Enemy);
    fight.agility_bar_manager.setupHeadsAndAgility();
    fight.agility_bar_manager.ambush = striker.place;
    holds(hero, "{'effect': 'counter_effect', 'duration': 3}");
    striker.health_manager.current_hp = 30;
    facing(striker, hero);
    EXPECT_TRUE(striker.actions_manager.onUseSkill(0, Trigger::Plain));
    finishTurn();
    EXPECT_TRUE(striker.isDead());
    EXPECT_EQ(bystander.health_manager.current_hp, 460);
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 1);
}

TEST_F(Chain, NobodyAnswersOneWhoHasFallenByItsOwnBlow)
{
    CharacterModel& hero = character(Team::Player, {.skills = "skill_7036"});
    CharacterModel& striker = character(Team::Enemy, {.skills = "skill_01"});
    enemy();
    fight.agility_bar_manager.setupHeadsAndAgility();
    holds(hero, "{'effect': 'counter_effect', 'duration': 3}");
    holds(hero, "{'effect': 'serene_mind', 'duration': 3}");
    striker.health_manager.current_hp = 5;
    facing(striker, hero);
    EXPECT_TRUE(striker.actions_manager.onUseSkill(0, Trigger::Plain));
    finishTurn();
    EXPECT_TRUE(striker.isDead());
    EXPECT_THAT(witness.skillsPlayed, ElementsAre("skill_01"));
}

TEST_F(Chain, WhatFollowsASkillForTheWholeTeamStrikesTheEnemy)
{
    given("skills", "{'id': 'skill_02', 'type': '1', 'target': 'Self', 'multi_hit': true, 'anims': {'hit': [5]}}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_02"});
    EnemyModel& foe = enemy();
    holds(hero, "{'effect': 'overload', 'duration': 3}");
    EXPECT_THAT(playedAfter(hero, 0), ElementsAre("skill_02", "skill_2113"));
    EXPECT_EQ(hero.health_manager.current_hp, 460);
    EXPECT_EQ(foe.health_manager.current_hp, 990);
}

struct CopyWithChakra : Chain, testing::WithParamInterface<int> {};

TEST_P(CopyWithChakra, IsPlayedOnlyIfItCanBePaid)
{
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01"});
    CharacterModel& rival = character(Team::Enemy, {.talents = "skill_1018:1"});
    rival.health_manager.current_cp = GetParam();
    EXPECT_EQ(playedAfter(hero, 0).size(), GetParam() == 100 ? 2 : 1);
    EXPECT_EQ(rival.health_manager.current_cp, GetParam() % 100);
}

INSTANTIATE_TEST_SUITE_P(Rules, CopyWithChakra, testing::Values(99, 100));

TEST_F(Chain, TheEyeOfMirrorRevivesOnceAndIsThenSealed)
{
    CharacterModel& hero = character(Team::Player, {.talents = "skill_1023:1,skill_1022:1"});
    enemy();
    fight.agility_bar_manager.setupHeadsAndAgility();
    const auto fall = [&] {
        hero.health_manager.reduceHealth(5000, "Burn -");
        fight.startRun();
        finishTurn();
    };

    fall();
    EXPECT_THAT(witness.skillsPlayed, ElementsAre("skill_1023"));
    EXPECT_FALSE(hero.isDead());
    EXPECT_FALSE(hero.actions_manager.useTalentSkill(0, Trigger::Click));
    EXPECT_THAT(witness.messages, ElementsAre("Died once, cannot use Eye of Mirror for this battle.."));
    hero.health_manager.reduceHealth(5000, "Burn -");
    fight.startRun();
    EXPECT_EQ(witness.won, false);
}

TEST_F(Chain, AFollowUpThatIsDueWhenTheBattleEndsIsDropped)
{
    CharacterModel& hero = character(Team::Player);
    facing(hero, enemy());
    holds(hero, "{'effect': 'overload', 'duration': 3}");
    afterAttackChecks(fight, {.skillId = "weapon"});
    fight.endBattle(true);
    finishTurn();
    EXPECT_THAT(witness.skillsPlayed, IsEmpty());
}

} // namespace
} // namespace combat
