// The jounin exam, stage by stage.
#include "Combat/Rehearsal.h"
#include "features/exam/StageHands.h"

namespace jouninTest {
namespace {

using testing::ElementsAre;

class JouninExam : public StageHands {
protected:
    // Refers to the living fighter, not to a copy, so a test can wound him. It needs a running
    // battle and is asked for anew each time.
    static combat::HealthManager& foesLife()
    {
        return BattleManager.getBattle()->fight().team(combat::Team::Enemy)[0]->health_manager;
    }
};

TEST_F(JouninExam, LeadsFromTheFirstSealToThePromotion)
{
    startStage(jounin, 1);
    EXPECT_EQ(listen(), 9);
    for (int level = 1; level <= 6; ++level) {
        EXPECT_EQ(text("panelMC.txt_round"), QString("Skill: %1 / 6").arg(level));
        // The seals are shown first and then repeated in the same order, once for each of the six
        // levels.
        makeSeals(learnSeals());
    }
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 1);

    startStage(jounin, 2);
    EXPECT_EQ(listen(), 4);
    walkTo("enterMc");
    // The door on each floor is shut until its examiner is beaten. The loop checks both states,
    // then climbs on.
    for (const char* examiner : {"95", "96", "97"}) {
        EXPECT_EQ(map()["enterMc"].currentLabel(), "shut");
        EXPECT_EQ(beat(), examiner);
        EXPECT_EQ(map()["enterMc"].currentLabel(), "open");
        walkTo("enterMc");
    }
    // The last opponent in the tower has the candidate's own id.
    EXPECT_EQ(beat(), Character.fighterId());
    EXPECT_EQ(listen(), 3);
    EXPECT_EQ(passed(jounin), 2);

    startStage(jounin, 3);
    EXPECT_EQ(listen(), 4);
    // One way out of each map is right: 4, 3, 2, then 1. The barriers stand on every second map,
    // so level 2 is on Map_5.
    for (const auto& [level, link] : {std::pair(1, 4), {2, 3}, {3, 2}, {4, 1}}) {
        leaveBy(link);
        ASSERT_EQ(map().name(), QString("Map_%1").arg(2 * level + 1));
        walkTo("npcMc");
        EXPECT_LE(openBarrier(level), 10);
        EXPECT_EQ(map()["scrollTxt"].text(), QString("Seals %1 / 4").arg(level));
        // Behind the fourth barrier no further map follows.
        if (level == 4)
            break;
        wait(1100);
        walkTo("linkAreaMc");
    }
    EXPECT_EQ(listen(), 1);
    EXPECT_EQ(passed(jounin), 3);

    startStage(jounin, 4);
    EXPECT_EQ(listen(), 4);
    EXPECT_THAT(endBattle(), ElementsAre("ene_98", "ene_98", "ene_98"));
    EXPECT_EQ(listen(), 1);
    EXPECT_EQ(passed(jounin), 4);

    startStage(jounin, 5);
    EXPECT_EQ(listen(), 4);
    walkTo("NpcMc");
    rehearsal::waitForTurn(*this);
    // Of 1000 points this takes 610 and leaves 390, just below the 40% at which the strangers
    // interrupt. After their talk the life stands at 400, which is checked below.
    foesLife().reduceHealth(int(0.61 * foesLife().max_hp));
    wait(100);
    EXPECT_TRUE(BattleManager.getBattle()) << "two strangers speak over the battle";
    EXPECT_EQ(listen(), 5);
    wait(800);
    EXPECT_EQ(foesLife().current_hp, foesLife().max_hp * 40 / 100);
    // Those who interrupted have taken the field, so the opponents are no longer the one who was
    // wounded.
    EXPECT_THAT(endBattle(), ElementsAre("ene_101", "ene_99", "ene_100"));
    EXPECT_EQ(listen(), 12);
    wait(3000);
    EXPECT_EQ(text("panelMC.nameTxt"), "Name: Avocet");
    EXPECT_EQ(passed(jounin), 4) << "the certificate hasn't been taken yet";
    tapAt({960, 540});
    settle();
    expectBackInTheVillage();
    expectPromotion(jounin, 5);
}

TEST_F(JouninExam, WhoFallsInTheTowerBeginsAnewAtItsFoot)
{
    skipToStage(jounin, 2);
    walkTo("enterMc");
    // The dialogue is still open here, so the walk to the door has no effect.
    EXPECT_EQ(map().name(), "Map_1") << "nobody leaves while somebody speaks";
    listen();
    walkTo("exitMc");
    walkTo("enterMc");
    walkTo(QPointF(260, 550)); // round the examiner, to the stairs that are shut
    walkTo("enterMc");
    EXPECT_EQ(map().name(), "Map_2");
    beat();
    walkTo("enterMc");
    walkTo("enemy_mc");
    // Lost against the second examiner, when the first had been beaten.
    endBattle(false);
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 1);

    startStage(jounin, 2);
    listen();
    walkTo("enterMc");
    // The first examiner has to be beaten again; nothing of the lost attempt is kept.
    EXPECT_EQ(beat(), "95");
}

TEST_F(JouninExam, AMistakeWithTheSealsCostsAHeartAndTheThirdTheStage)
{
    startStage(jounin, 1);
    listen();
    for (int hearts = 3; hearts > 0; --hearts) {
        const QString heart = "panelMC.mc_heart_" + QString::number(hearts);
        EXPECT_EQ(at(heart).currentLabel(), "full");
        QList<int> seals = learnSeals();
        // The right seals in reverse order serve as the mistake.
        std::ranges::reverse(seals);
        makeSeals(seals);
        // The third mistake ends the stage and its panel with it, so at one heart the panel is no
        // longer read. Before that, the candidate remains at the first skill.
        EXPECT_TRUE(hearts == 1 || at(heart).currentLabel() == "empty");
        EXPECT_TRUE(hearts == 1 || text("panelMC.txt_round") == "Skill: 1 / 6");
    }
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 0);
}

TEST_F(JouninExam, ABarrierHasTenTriesAndTheOtherWaysAreShut)
{
    skipToStage(jounin, 3);
    listen();
    // Of the ways out of the first map, 3 is locked and 4 leads on.
    leaveBy(3);
    EXPECT_EQ(map().name(), "Map_1");
    EXPECT_THAT(told(), ElementsAre("Map locked."));
    leaveBy(4);
    walkTo("npcMc");
    // A rune is set and wiped before the counting starts, so the first try begins with an empty
    // row.
    click("panelMC.Kekkai.runeBtn_1");
    click("panelMC.Kekkai.clearBtn");
    for (int tries = 0; tries < 10; ++tries) {
        tryWord({1, 1}); // no word repeats a rune
        // The lock needs a pause between two tries.
        wait(1100);
    }
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(passed(jounin), 2);
}

TEST(Barriers, TheLockCountsARuneOnce)
{
    // Green counts runes in their right place, yellow those that belong elsewhere. For the word 1
    // 2 3, the try 3 3 1 has none in place; one 3 and the 1 count as yellow, the second 3 as
    // nothing. For 2 1, the try 1 1 has its second rune green, which leaves no 1 for the first.
    const std::tuple<std::vector<int>, std::vector<int>, int, int> cases[]{{{1, 2, 3}, {3, 3, 1}, 0, 2},
                                                                           {{2, 1}, {1, 1}, 1, 0},
                                                                           {{1, 2, 3}, {1, 2, 3}, 3, 0},
                                                                           {{1, 2, 3}, {4, 5, 6}, 0, 0}};
    for (const auto& [word, tried, green, yellow] : cases) {
        const auto score = Mission_134_NM::compare(tried, word);
        EXPECT_EQ(score.green, green);
        EXPECT_EQ(score.yellow, yellow);
    }
}

} // namespace
} // namespace jouninTest
