/*
 * Plays the photo hunt as a mission instead of an exam chapter. accept goes through the mission
 * room as a player would, and beginToLook carries on into the running game. The tests then compare
 * the server's record of runs and pay with what the client shows, for a win, a defeat and a game
 * that can't be loaded.
 */
#include "Combat/StartMission.h"
#include "PhotoHunter.h"
#include "Storage/MissionLibrary.h"
#include "features/exam/ExamManager.h"

namespace missionGameTest {
namespace {

using testing::ElementsAre;

const QString mission = "msn_134", room = "panelMC.missionPanel.";

class MissionGame : public PhotoHunter {
protected:
    MissionGame() { enterVillageAs("Bittern"); }

    void accept()
    {
        open("MissionRoom");
        // Each click opens what the next one needs, so the order matters, and the pause lets it
        // appear.
        for (const char* button : {"other", "menu2.btnGrade_ss", "rollMC.missionListMc.nextPageBtn",
                                   "rollMC.missionListMc.btnMission_0", "detailMc.btnAccept"}) {
            click(room + button);
            wait(400);
        }
    }

    void beginToLook()
    {
        accept();
        EXPECT_EQ(main().loader.children().size(), 1u) << "it takes the village's place";
        hearOut();
        click("panel.noPayBtn");
        wait(countdown);
    }

    // Reads the server's record anew on each call. A value from before the game has to be kept in
    // a variable.
    Value stored() { return server.character(characterId("Bittern")); }
};

TEST_F(MissionGame, ItUsesARunAndIsPaidAsAMission)
{
    const int before = stored()["ss"].toInt();
    beginToLook();
    EXPECT_FALSE(at("panel").find("payBtn"));
    // The run is used up as soon as the game begins, before anything is won.
    EXPECT_EQ(stored()["today"]["runs"][mission], 1);
    clearAllStages();
    wait(1600);
    hearOut();
    wait(2000);
    EXPECT_GT(stored()["ss"].toInt(), before);
    EXPECT_EQ(stored()["ss"], Character.character_ss);
    EXPECT_EQ(server.calls("BattleSystem.finishMission")[0][1], mission);
    click("btn_claim");
    EXPECT_TRUE(canClick("btn_MissionRoom"));
}

TEST_F(MissionGame, AnExamsGameMayBeAMissionsToo)
{
    // The mission now opens another game, one that can also belong to an exam. Its end must still
    // be reported under the mission's own code, and the exam must hear nothing.
    MissionLibrary.getMissionInfo(mission).set("msn_bg", "mission_200");
    beginToLook();
    Character.battle = {.code = "stage2"}; // as a battle of its own would
    clearAllStages();
    wait(1600);
    hearOut();
    EXPECT_EQ(server.calls("BattleSystem.finishMission")[0][1], mission);
    EXPECT_TRUE(server.calls("SpecialJouninExam.finishStage").empty());
}

TEST_F(MissionGame, WhoLosesIsPaidNothingAndTheRunIsUsed)
{
    const Value before = stored();
    beginToLook();
    click("panel.btnClose");
    hearOut();
    EXPECT_TRUE(canClick("btn_MissionRoom"));
    EXPECT_EQ(stored()["ss"], before["ss"]);

    server.breakConnection("BattleSystem.startMission"); // what is called off then isn't the game
    startMission(main(), "msn_1");
    wait(1000);
    EXPECT_EQ(server.calls("BattleSystem.cancelBattle").size(), 1);
    // One cancelled battle belongs to the mission that failed to start. The run of the lost game
    // isn't given back with it.
    EXPECT_EQ(stored()["today"]["runs"][mission], 1);
}

TEST_F(MissionGame, OneThatTheGameDoesNotKnowGivesItsRunBack)
{
    // An empty entry takes the place of the game's stage, so loading fails after the run has been
    // used, and the count must return from 1 to 0.
    client().registry.standIn("Msn_134", Registry::OpenStage());
    accept();
    EXPECT_THAT(told(), ElementsAre("The stage couldn't be loaded. Please try again."));
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(stored()["today"]["runs"][mission], 0);
}

struct SnowballFight : Screen {
    using Screen::Screen;
};

TEST_F(MissionGame, ItsMovieMayLieInAnotherFolder)
{
    addExamStage<SnowballFight>(client().registry, "SnowballFight");
    // The folder is passed along with the movie's name, and the stage registered above must be
    // found all the same.
    loadMissionMiniGame(main(), "Ambush", "SnowballFight", "swfpanels");
    settle();
    EXPECT_TRUE(currentStage<SnowballFight>());
}

} // namespace
} // namespace missionGameTest
