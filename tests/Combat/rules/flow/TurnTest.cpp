/*
 * Plays single turns of a fight and checks who may choose, who acts unasked, what counts down and
 * where blows are aimed. outcomeFor drives most of the tests: it opens a fighter's turn, notes
 * whether the bar passes on or a choice is offered, and plays the turn out. The dice are scripted,
 * so queued values must stand in the order in which the rules roll. Two aims are kept apart:
 * MASTER_PLAYER_TARGET, the player's own choice, and PLAYER_TARGET, the aim of the turn in
 * progress.
 */
#include "Combat/rules/flow/Turn.h"
#include "Combat/rules/FightTest.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {
namespace {

struct Turn : FightTest {
    // What comes of the fighter's turn: "chooses", "passes" or "acts".
    QString outcomeFor(Fighter& fighter)
    {
        // The bar is set up once and then kept, so a test can play several turns in a row through
        // this helper.
        if (fight.agility_bar_manager.team_headMc_agility.empty())
            fight.agility_bar_manager.setupHeadsAndAgility();
        const int before = fight.agility_bar_manager.turns;
        bool wasOffered = false;
        witness.choose = [&](CharacterModel&) { wasOffered = true; };
        setupViewForAmbush(fighter);
        // A passed turn has already moved the counter inside setupViewForAmbush, so it is told
        // apart here, before finishTurn plays anything.
        if (fight.agility_bar_manager.turns > before)
            return "passes";
        finishTurn();
        return wasOffered ? "chooses" : "acts";
    }
};

// One effect, with the outcome expected when a character bears it and when an enemy does.
struct LimitedTurn {
    const char* effect;
    const char *forCharacter, *forEnemy;
};
struct TurnUnder : Turn, testing::WithParamInterface<std::tuple<LimitedTurn, bool>> {};

TEST_P(TurnUnder, AnEffect)
{
    const auto& [limit, isCharacter] = GetParam();
    // A roll of 100 fails any chance below 100, which leaves the effect alone to decide the
    // outcome.
    dice.fallAlways(100);
    Fighter& hero = character(Team::Player);
    Fighter& foe = enemy();
    Fighter& bearer = isCharacter ? hero : foe;
    bearer.effects_manager.addDebuff(Effect::of({{"effect", limit.effect}, {"duration", 2}, {"type", "Debuff"}}));
    EXPECT_EQ(outcomeFor(bearer), isCharacter ? limit.forCharacter : limit.forEnemy) << limit.effect;
}

// Combine runs each of the six effects for both bearers, twelve cases in all.
INSTANTIATE_TEST_SUITE_P(
    Rules, TurnUnder,
    testing::Combine(testing::Values(LimitedTurn{"numb", "chooses", "acts"}, LimitedTurn{"stun", "passes", "passes"},
                                     LimitedTurn{"chaos", "acts", "passes"}, LimitedTurn{"tease", "acts", "passes"},
                                     LimitedTurn{"restriction", "chooses", "passes"},
                                     LimitedTurn{"toxic_tooth", "passes", "passes"}),
                     testing::Bool()));

TEST_F(Turn, ASkippedTurnCountsNothingElseDown)
{
    Fighter& hero = character(Team::Player, {.level = 80});
    enemy();
    const Effect skip = holds(hero, "{'effect': 'skip_turn', 'duration': 2, 'chance': 60}");
    const Effect numb = holds(hero, "{'effect': 'numb', 'duration': 3}");
    dice.fall({100, 60}); // purify, skip

    // A roll equal to the chance succeeds, so 60 against 60 skips the turn.
    EXPECT_EQ(outcomeFor(hero), "passes");
    EXPECT_EQ(skip.duration(), 1);
    EXPECT_EQ(numb.duration(), 3);
    EXPECT_EQ(hero.health_manager.current_sp, 0);
}

TEST_F(Turn, TheLastOneHitParriesOnlyAboveTheRoll)
{
    Fighter& hero = character(Team::Player, {.weapon = "[{'effect': 'ignore_block_damage', 'amount': 10}]"});
    Fighter& rival = character(Team::Enemy, {.back = "[{'effect': 'block_damage', 'amount': 40}]"});
    // The chance to block is 40 less the 10 that the attacker ignores, so 30. The roll has to be
    // below it: 29 blocks and 30 does not, whereas the skip above succeeds on an equal roll.
    for (const auto& [roll, blocks] : {std::pair(29, true), {30, false}}) {
        facing(hero, rival);
        dice.fall({100, double(roll), 100}); // purify, block, combustion
        outcomeFor(hero);
        EXPECT_EQ(rival.IS_BLOCK_DAMAGE, blocks);
        EXPECT_EQ(texts().contains("Parry"), blocks);
    }
}

TEST_F(Turn, TheSensorClassActsWhileStunnedAndTheBarIsFreeAgainAfterwards)
{
    dice.fallAlways(100);
    given("skills", "{'id': 'skill_4001', 'type': '10', 'target': 'Self'}");
    given("skills", "{'id': 'skill_01', 'type': '1'}");
    CharacterModel& hero = character(Team::Player, {.skills = "skill_01", .classSkill = "skill_4001"});
    ActionsManager& actions = hero.actions_manager;
    enemy();
    holds(hero, "{'effect': 'stun', 'duration': 2, 'add_in_array': true}");

    // Stun alone makes a character pass, as the table above shows; the class skill is what earns
    // this one a choice. The clicks below need that choice, hence ASSERT.
    ASSERT_EQ(outcomeFor(hero), "chooses");
    EXPECT_FALSE(actions.onUseSkill(0, Trigger::Click));
    EXPECT_THAT(witness.messages, testing::ElementsAre("Cannot use any skill"));
    actions.onWeaponAttack(Trigger::Click); // by its key
    // The refused attack must have left nothing to play.
    EXPECT_FALSE(witness.step());

    EXPECT_TRUE(actions.onUseClassSkill(Trigger::Click));
    finishTurn();
    EXPECT_TRUE(actions.isEnabled(*actions.character_skills_mc[0]));
}

// Of four enemies' worth of targets the player has chosen the first, and an ally strikes as the computer would.
TEST_F(Turn, OnlyThePlayerOrAFallMovesHisTarget)
{
    fight.setup.teammate_controllable = true;
    Fighter& hero = character(Team::Player);
    Fighter& friendOfHis = character(Team::Player);
    Fighter& ally = enemy("{'enemy_level': 80}", Team::Player);
    // Braced initialisers are evaluated from left to right, so the enemies join in list order and
    // the indices below match their slots.
    const Fighters enemies = {&enemy(), &enemy("{'enemy_hp': 1}"), &enemy()};

    dice.fall({100, 100, 0, 1}); // purify, combustion, its attack, the second enemy
    // Takes over once the four queued rolls are spent.
    dice.fallAlways(100);
    EXPECT_EQ(outcomeFor(ally), "acts");
    ASSERT_TRUE(enemies[1]->isDead());
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 0);

    for (Fighter* steered : {&friendOfHis, &hero}) {
        // An aim left over from some other turn; each steered fighter has to start again from the
        // player's own choice, 0.
        vars.PLAYER_TARGET = 2;
        outcomeFor(*steered);
        EXPECT_EQ(vars.PLAYER_TARGET, 0) << "where the arrow stands";
    }
    // Slot 1 died earlier, so this fall leaves slot 2 as the one living target.
    enemies[0]->health_manager.reduceHealth(5000, "Burn -");
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 2);
}

TEST_F(Turn, ATeasedRivalLetsTheFallenLie)
{
    dice.fallAlways(100);
    const Fighter& hero = character(Team::Player);
    Fighter& recruit = character(Team::Player);
    Fighter& rival = character(Team::Enemy);
    fight.agility_bar_manager.setupHeadsAndAgility();
    vars.ENEMY_TARGET = recruit.place.slot; // whom it struck last
    recruit.health_manager.reduceHealth(5000, "Burn -");
    holds(rival, "{'effect': 'tease', 'duration': 3, 'add_in_array': true}");
    // Called without outcomeFor, which is why the bar had to be set up above.
    setupViewForAmbush(rival);
    finishTurn();
    // The remembered target is dead, so the blow has to land on the hero, the last of that side
    // still standing.
    EXPECT_LT(hero.health_manager.current_hp, hero.health_manager.max_hp);
}

TEST_F(Turn, AChoiceDuringAnAlliesTurnLeavesItsOwnAimAlone)
{
    character(Team::Player);
    const Fighter& ally = enemy("{}", Team::Player);
    for (int slot = 0; slot < slotsPerTeam; ++slot)
        enemy();
    fight.agility_bar_manager.ambush = ally.place;
    vars.PLAYER_TARGET = 1;
    // The cycle starts from the player's own 0 and gives 1, then 2. Had it started from the ally's
    // aim of 1, the first step would already give 2.
    cycleTarget(fight);
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 1) << "the next after the player's own";
    cycleTarget(fight);
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 2);
    EXPECT_EQ(vars.PLAYER_TARGET, 1);
}

TEST_F(Turn, ABlowLandsWhereItWasAimedThoughTheArrowMovesOn)
{
    dice.fallAlways(100);
    CharacterModel& hero = character(Team::Player);
    const Fighters enemies = {&enemy(), &enemy(), &enemy()};
    fight.agility_bar_manager.setupHeadsAndAgility();
    setupViewForAmbush(hero);
    chooseTarget(fight, 1);
    hero.actions_manager.onWeaponAttack(Trigger::Click);
    // The arrow moves after the attack is ordered but before it is played.
    chooseTarget(fight, 2);
    finishTurn();
    // Fails both when the aimed enemy is unhurt and when another one loses life.
    for (const Fighter* foe : enemies)
        EXPECT_EQ(foe->health_manager.current_hp < 1000, foe == enemies[1]);
    EXPECT_EQ(vars.MASTER_PLAYER_TARGET, 2);
}

TEST_F(Turn, TheExamsStageChangesEverySecondTurnAndItsElementGoesToTheFirstWhoLives)
{
    dice.fallAlways(100);
    fight.setup.twist = Twist::JouninStage4;
    fight.setup.stage_mode = "earth";
    Fighter& hero = character(Team::Player);
    EnemyModel* bosses[] = {&enemy(), &enemy(), &enemy()};
    const auto modes = [&] { return QStringList{bosses[0]->mode, bosses[1]->mode, bosses[2]->mode}.join(' '); };

    setElementsForStage4(fight);
    // The first turn leaves the stage as it was set; the second replaces it.
    outcomeFor(hero);
    EXPECT_EQ(modes(), "earth water wind");
    outcomeFor(hero);
    EXPECT_EQ(modes(), "wind fire thunder");

    bosses[0]->health_manager.current_hp = 0;
    dice.fall({0, 4}); // never the same stage twice
    setRandomStage(fight);
    // The first boss is dead, so its mode is left out of the check. The new stage's elements start
    // with the second boss, which gets water, and the third gets fire.
    EXPECT_THAT(modes().toStdString(), testing::EndsWith("water fire"));
}

TEST_F(Turn, ARandomTargetIsAwakeIfAnyIs)
{
    const Fighters side = {&character(Team::Player), &character(Team::Player), &character(Team::Player)};
    holds(*side[0], "{'effect': 'sleep', 'duration': 1}");
    side[2]->health_manager.current_hp = 0;
    dice.fall({0});
    // One sleeps and one is dead, so roll 0 picks from a list that holds slot 1 alone.
    getRandomTarget(fight, Team::Enemy);
    EXPECT_EQ(vars.ENEMY_TARGET, 1);

    holds(*side[1], "{'effect': 'pet_sleep', 'duration': 1}");
    dice.fall({0});
    // Now both of the living sleep, so the choice falls back on them and roll 0 means slot 0.
    getRandomTarget(fight, Team::Enemy);
    EXPECT_EQ(vars.ENEMY_TARGET, 0);
}

} // namespace
} // namespace combat
