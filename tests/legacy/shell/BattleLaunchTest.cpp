/*
 * Checks how a battle is prepared and how it is left. setEnemy joins a room, asks for the movies
 * of the enemies and reports "ready" once they are settled; loadBossSwf does the loading for
 * bosses and calls back. The outcome methods choose the next screen from the type and subType of
 * the battle. The client and the loader write into one log, and heard() empties it, so each
 * expectation covers what happened since the one before.
 */
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/State.h"
#include "legacy/shell/ShellTest.h"

namespace {

using legacy::Battle;
using legacy::BattleLaunch;
using testing::ElementsAre;
using testing::IsEmpty;

struct BattleLaunchTest : ShellTest {
    // Turns messages to the server into log lines made of event and state, such as "info ready".
    struct Client : legacy::BattleClient {
        explicit Client(ShellTest& test) : test(test) {}
        void joinRoom() override { test.tell("joinRoom", {}); }
        void sendData(const Value& message, const QString&) override
        {
            test.tell(message["event"].toString(), {message["state"].toString()});
        }
        ShellTest& test;
    };

    // The dialogs clip is a member and so exists before this body hands it over.
    BattleLaunchTest()
    {
        the<legacy::Outside>().battleClient = std::make_shared<Client>(*this);
        the<legacy::Outside>().confirmation = std::make_shared<legacy::ConfirmationMovie>(dialogs);
    }

    static Value enemy(const char* name) { return Value::record({{"swfName", name}, {"clsName", "Enemy"}}); }

    // The first frame has no label, so "deadPopup" is current only after something has moved the
    // clip there.
    const Clip dialogs = show(sketch::sprite({.frames = 2, .labels = {{"deadPopup", 2}}}));
    BattleLaunch& launch = the<BattleLaunch>();
};

TEST_F(BattleLaunchTest, TheClientIsReadyOnceEachEnemysMovieIsThere)
{
    // The crow is asked for once although it comes twice. The null costs one line in the log and
    // doesn't stop the others.
    launch.setEnemy({enemy("crow"), enemy("crow"), nullptr, enemy("badger")});
    EXPECT_EQ(the<Battle>().type, Battle::TYPE_LOCAL);
    EXPECT_THAT(heard(), ElementsAre("joinRoom", "load swf/enemies/crow.swf swf/enemies/badger.swf"));
    EXPECT_EQ(legacy::Out::logger.size(), 1);
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("info ready"));

    // With the badger's movie already there, nothing is loaded and "ready" follows at once,
    // without waiting.
    launch.setEnemy(Value::list({enemy("badger")}));
    EXPECT_THAT(heard(), ElementsAre("joinRoom", "info ready"));
}

TEST_F(BattleLaunchTest, AMovieThatWasLostIsAskedForAgain)
{
    loader->lost << "swf/enemies/crow.swf";
    launch.setEnemy(Value::list({enemy("crow")}));
    awaitLoads();
    // Drops the log of the first attempt, so that the request below can only be the second one.
    heard();
    launch.setEnemy(Value::list({enemy("crow")}));
    EXPECT_THAT(heard(), ElementsAre("joinRoom", "load swf/enemies/crow.swf"));
}

TEST_F(BattleLaunchTest, WhereABattleLeads)
{
    using Outcome = void (BattleLaunch::*)();
    // Battles of subType 1 and those of type "network" lead back to the panel, the others to the
    // map. The popup appears for the player who fled or lost a battle that leads to the map.
    // Fleeing is told with text 206 even for the clan, but a loss for the clan is silent. subType
    // goes back to 0, except after a loss to players, where it stays 4.
    const struct {
        const char* about;
        Outcome outcome;
        const char* type;
        unsigned subType;
        const char* screen;
        unsigned leftAs;
        bool isDefeat;
        Log told;
    } cases[] = {
        {"won", &BattleLaunch::battleWin, "local", 2, "map", 0, false, {}},
        {"won against players", &BattleLaunch::battleWin, "network", 4, "panel", 0, false, {}},
        {"won for the clan", &BattleLaunch::battleWin, "local", 1, "panel", 0, false, {}},
        {"fled", &BattleLaunch::battleRun, "local", 2, "map", 0, true, {"showInfo text 206"}},
        {"fled from the clan's", &BattleLaunch::battleRun, "local", 1, "panel", 0, false, {"showInfo text 206"}},
        {"lost", &BattleLaunch::battleLose, "local", 3, "map", 0, true, {"showInfo text 207"}},
        {"lost to players", &BattleLaunch::battleLose, "network", 4, "panel", 4, false, {}},
        {"lost for the clan", &BattleLaunch::battleLose, "local", 1, "panel", 0, false, {}},
    };
    for (const auto& [about, outcome, type, subType, screen, leftAs, isDefeat, told] : cases) {
        SCOPED_TRACE(about);
        // Both clips are put back for each row, or a popup left by the row before would pass for a
        // new one.
        dialogs.gotoAndStop(1);
        document.gotoAndStop("battle");
        the<Battle>().type = type;
        the<Battle>().subType = subType;
        std::invoke(outcome, launch);
        EXPECT_EQ(document.currentLabel(), screen);
        EXPECT_EQ(the<Battle>().subType, leftAs);
        EXPECT_EQ(dialogs.currentLabel() == "deadPopup", isDefeat);
        EXPECT_EQ(heard(), told);
    }
}

TEST_F(BattleLaunchTest, BossesAreLoadedOnceAndTheUnknownAreTold)
{
    legacy::Movies& movies = the<legacy::Movies>();
    the<legacy::GameTables>().ENEMY_DATA = Value::record({{"enemy1", enemy("moth")}, {"enemy2", enemy("moth")}});
    // False means that the movies aren't there yet and that the callback will follow. Two bosses
    // that share a movie make two entries in the request, and canVisit stays false until the loads
    // are done.
    EXPECT_FALSE(movies.loadBossSwf({"enemy1", "enemy2"}, note("all there")));
    EXPECT_FALSE(movies.canVisit());
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("load swf/enemies/moth.swf swf/enemies/moth.swf", "all there"));
    EXPECT_TRUE(movies.canVisit());

    // Once the movie is there the answer is true and the callback isn't called, so the caller has
    // to go on by itself.
    EXPECT_TRUE(movies.loadBossSwf({"enemy2"}, note("unheard")));
    // An unknown enemy gives false too, but nothing is loaded and no callback follows. The log is
    // the only place that tells why.
    EXPECT_FALSE(movies.loadBossSwf({"enemy3"}, note("unheard")));
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Main :: Can not loadSwf :: There is no enemy enemy3"));
}

TEST_F(BattleLaunchTest, ABossWhoseMovieIsLostKeepsNoOtherAway)
{
    legacy::Movies& movies = the<legacy::Movies>();
    the<legacy::GameTables>().ENEMY_DATA = Value::record({{"enemy1", enemy("crow")}, {"enemy2", enemy("moth")}});
    loader->lost << "swf/enemies/crow.swf";
    // The callback comes even though one of the two movies is lost, so a caller that waits for it
    // isn't stuck.
    movies.loadBossSwf({"enemy1", "enemy2"}, note("on we go"));
    awaitLoads();
    EXPECT_THAT(heard(), testing::Contains("on we go"));
    EXPECT_TRUE(movies.loadBossSwf({"enemy2"}, {}));
    // The lost movie doesn't count as loaded, so this boss is still not ready, while the other one
    // is.
    EXPECT_FALSE(movies.loadBossSwf({"enemy1"}, {}));
}

} // namespace
