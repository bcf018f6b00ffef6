#include "Combat/rules/FightTest.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {
namespace {

using Status = AgilityBarManager::Status;

struct Race : FightTest {
    AgilityBarManager& bar = fight.agility_bar_manager;

    Fighter& runner(Team team, int agility) { return enemy(QString("{'enemy_agility': %1}").arg(agility), team); }

    // Who gets the next turns, none of which is played.
    QString order(int turns)
    {
        bar.setupHeadsAndAgility();
        QString letters;
        for (int turn = 0; turn < turns; ++turn) {
            bar.startRun();
            letters += bar.ambush.team == Team::Player ? 'P' : 'E';
        }
        return letters;
    }
};

TEST_F(Race, TwiceTheAgilityGivesTwiceTheTurnsAndATieGoesToTheEnemy)
{
    runner(Team::Player, 100);
    runner(Team::Enemy, 50);
    EXPECT_EQ(order(7), "PEPPEPP");
}

TEST_F(Race, StepsAreRoundedToATenthAndWhatRunsOverIsCarried)
{
    runner(Team::Player, 79); // 26.3 a pass: 604.9 after 23
    runner(Team::Enemy, 50);  // 16.7
    order(1);
    EXPECT_NEAR(bar.team_headMc_agility[0].position, 23 * 16.7, 1e-6);
    bar.startRun();
    EXPECT_NEAR(bar.team_headMc_agility[1].from, 4.9, 1e-6);
}

TEST_F(Race, EndsEvenIfNobodyHasAnyAgility)
{
    runner(Team::Player, 0);
    runner(Team::Enemy, 0);
    EXPECT_EQ(order(4), "EPEP");
}

TEST_F(Race, TheFallenStayAtTheStartAndAllOfThemAreShownFalling)
{
    dice.fallAlways(100);
    runner(Team::Player, 10);
    Fighter& first = runner(Team::Enemy, 50);
    Fighter& second = runner(Team::Enemy, 50);
    runner(Team::Enemy, 1);
    first.health_manager.reduceHealth(5000, "Burn -");
    second.health_manager.reduceHealth(5000, "Burn -");

    EXPECT_EQ(order(3), "PPP");
    EXPECT_THAT(witness.animations,
                testing::ElementsAre(std::pair(first.place, "dead"), std::pair(second.place, "dead")));
}

TEST_F(Race, AFallenTargetPassesToTheNextAndAfterTheLastToAny)
{
    runner(Team::Player, 10);
    const Fighters enemies = {&runner(Team::Enemy, 10), &runner(Team::Enemy, 10), &runner(Team::Enemy, 10)};
    const auto targetAfterFallOf = [&](int slot) {
        chooseTarget(fight, slot);
        enemies[slot]->health_manager.current_hp = 0;
        EXPECT_EQ(bar.checkForBattleStatus(), Status::Undecided);
        enemies[slot]->health_manager.current_hp = 1;
        return vars.MASTER_PLAYER_TARGET;
    };
    EXPECT_EQ(targetAfterFallOf(0), 1);
    dice.fall({1});
    EXPECT_EQ(targetAfterFallOf(2), 1);
}

TEST_F(Race, WhoseFallDecidesTheBattle)
{
    for (const Team team : {Team::Player, Team::Player, Team::Enemy, Team::Enemy})
        runner(team, 10);
    dice.fallAlways(100);
    const struct {
        bool isJouninExam;
        std::vector<Place> fallen;
        Status status;
    } cases[] = {
        {false, {{Team::Player, 0}}, Status::Lost},
        {false, {{Team::Player, 1}}, Status::Undecided},
        {true, {{Team::Player, 1}}, Status::Lost},
        {false, {{Team::Enemy, 0}}, Status::Undecided},
        {true, {{Team::Enemy, 0}}, Status::Won},
        {false, {{Team::Enemy, 0}, {Team::Enemy, 1}}, Status::Won},
        {false, {{Team::Enemy, 0}, {Team::Enemy, 1}, {Team::Player, 0}}, Status::Lost},
    };
    for (const auto& [isJouninExam, fallen, status] : cases) {
        fight.setup.twist = isJouninExam ? Twist::JouninStage4 : Twist::None;
        for (const Place place : fallen)
            fight.at(place)->health_manager.current_hp = 0;
        EXPECT_EQ(bar.checkForBattleStatus(), status);
        EXPECT_TRUE(fight.targetOf(Team::Player)) << "a skill's further hits still need somebody to aim at";
        for (const Place place : fallen)
            fight.at(place)->health_manager.current_hp = 1;
    }
}

} // namespace
} // namespace combat
