// No mission of the world is a mini-game, so these play in a world in which the first of grade SS is one.
#include "Combat/finish/Finish.h"
#include "Combat/rules/BattleVars.h"
#include "features/stages/StageLoad.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "support/GameTest.h"

namespace miniGameTest {
namespace {

using testing::ElementsAre;

const QString mission = "msn_131", room = "panelMC.missionPanel.";

// The game's own content, but for the table of missions.
class WorldWithAMiniGame {
protected:
    // The world is a temporary folder in which the mission table is a changed copy and the rest
    // are links. Folders that stay as they are get linked whole, but game_data goes file by file
    // because one of its files differs.
    WorldWithAMiniGame()
    {
        const QString table = "server/game_data/mission.bin";
        const Value missions = *json::read(*bytes::inflate(*files::read(inContent(table))));
        // each shares its record with missions, which is why the fields set here show up in the
        // table written below.
        for (Value each : missions)
            if (each["id"] == mission)
                each.set("enemies", Value::list()).set("bg", "mission_278");
        // The write has to come before the links: the temporary folder starts empty, and
        // QFile::link makes no parent folders.
        files::write(content.filePath(table), bytes::deflate(json::write(missions)));

        QStringList rest{"app", "server/assets", "server/rules"};
        for (const QString& file : QDir(inContent("server/game_data")).entryList(QDir::Files))
            rest << "server/game_data/" + file;
        rest.removeOne(table);
        for (const QString& path : rest)
            QFile::link(inContent(path), content.filePath(path));
    }

    QTemporaryDir content;
};

struct SnowballFight : Screen {
    using Screen::Screen;
};

// Bases are built in the order they are listed, so content is filled before Playthrough gets its
// path, and is removed only after Playthrough is gone.
class MiniGame : public testing::Test, public ErrorLog, WorldWithAMiniGame, public Playthrough {
protected:
    MiniGame() : Playthrough(content.path()) { enterVillageAs("Bittern"); }
    ~MiniGame() override { EXPECT_THAT(ErrorLog::take(), testing::IsEmpty()); }

    void accept()
    {
        open("MissionRoom");
        for (const char* button :
             {"other", "menu2.btnGrade_ss", "rollMC.missionListMc.btnMission_0", "detailMc.btnAccept"}) {
            click(room + button);
            wait(400);
        }
    }

    Value stored() { return server.character(characterId("Bittern")); }
};

TEST_F(MiniGame, ItTakesTheVillagesPlaceUsesARunAndIsPaidAsAMission)
{
    // The table's bg is mission_278, and the class is registered under that name with a capital M.
    addMiniGame<SnowballFight>(client().registry, "Mission_278");
    const Value before = stored();
    accept();
    ASSERT_TRUE(currentStage<SnowballFight>());
    EXPECT_THAT(main().loader.children(), ElementsAre(currentStage<SnowballFight>()->clip));
    // The run is counted on acceptance, before the fight has an outcome.
    EXPECT_EQ(stored()["today"]["runs"][mission], 1);

    finishBattle(main(), {.won = true, .mode = combat::BattleVars::MISSION_MATCH.toString()});
    wait(2000);
    EXPECT_GT(stored()["ss"].toInt(), before["ss"].toInt());
    EXPECT_EQ(stored()["ss"], Character.character_ss);
    click("btn_claim");
    EXPECT_TRUE(canClick("btn_MissionRoom"));
}

TEST_F(MiniGame, OneThatTheGameDoesNotKnowGivesItsRunBack)
{
    // Without addMiniGame the stage can't be opened, so the run taken on acceptance has to be back
    // at 0.
    accept();
    EXPECT_THAT(told(), ElementsAre("The stage couldn't be loaded. Please try again."));
    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(stored()["today"]["runs"][mission], 0);
}

TEST_F(MiniGame, ItsMovieMayLieInAnotherFolder)
{
    addMiniGame<SnowballFight>(client().registry, "SnowballFight");
    loadMissionMiniGame(main(), "Ambush", "SnowballFight", "swfpanels");
    settle();
    EXPECT_TRUE(currentStage<SnowballFight>());
}

} // namespace
} // namespace miniGameTest
