/*
 * Walks a character across a mission map frame by frame and checks what stops him: walls, enemies,
 * bystanders, links to other maps and the exit. The fixture makes a scripted mission the current
 * one and puts the walker's figure on its first map, and each test adds plates to the named layers
 * the walk looks at. Figure and script report to the fixture's log, so a test can compare both the
 * final position and the order of events.
 */
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

struct MapWalkTest : PlayerTest {
    // The figure stands on a shadow of 10 by 4.
    struct Walker : ActionBase {
        explicit Walker(MapWalkTest& test) : test(test)
        {
            // Both plates are placed around the figure's own point: the shadow reaches 5 to either
            // side of it, and the hit area stands 40 high above it.
            clip.add(Clip::of(sketch::plate({-10, -40, 20, 40}))).setName("hitAreaMc");
            clip.add(Clip::of(sketch::plate({-5, -2, 10, 4}))).setName("shadow");
        }
        void gotoRun() override { test.tell("run", {}); }
        void gotoStand() override { test.tell("stand", {}); }
        MapWalkTest& test;
    };
    // A mission of several maps, each with what a test puts on it.
    struct Script : MissionClip {
        // twoMaps() has to be static, as it runs before the base class is built. The reference to
        // the test is just stored here, because the fixture is itself still under construction.
        explicit Script(MapWalkTest& test) : MissionClip(twoMaps()), test(test)
        {
            type = MissionData::TYPE_MAP_MISSION;
            mapType = MissionData::MAP_TYPE_MULTIPLE;
            setting = Value::record();
            // Leaving map_1 by the link called north leads to map 2, at x 700 and y 8.
            mapData = Value::record(
                {{"map_1", Value::record({{"north", Value::record({{"map", 2}, {"x", 700}, {"y", 8}})}})}});
        }
        static movie::MoviePtr twoMaps()
        {
            auto movie = std::make_shared<movie::Movie>();
            movie->classes = {{"Map_1", sketch::sprite({})}, {"Map_2", sketch::sprite({})}};
            return movie;
        }
        // The answer decides the walk: true for the elder stops him, false lets him go on past
        // anyone else.
        bool hitMapObject(const QString& name) override
        {
            test.tell("met", {name});
            return name == "elder";
        }
        MapWalkTest& test;
    };

    // The members below are already built when this body runs, so the script, the walker and the
    // map can be joined here.
    MapWalkTest()
    {
        the<Mission>().curMission = script;
        the<Mission>().curMissionID = "msn133";
        walker->setActionBase(std::make_shared<Walker>(*this));
        map.add(figure);
    }

    // The layer is made on first use, so several plates can share one.
    void put(const char* layer, const char* name, QRectF place)
    {
        if (!map.find(layer))
            map.add(Clip::container(layer));
        map[layer].add(Clip::of(sketch::plate(place))).setName(name);
    }
    // The limit of 100 frames makes a walk that does not end fail the check instead of hanging the
    // test.
    void walkUntilHeStands(QPointF target)
    {
        walker->walkTo(target);
        for (int frame = 0; walker->onMove() && frame < 100; ++frame)
            frames(1);
        EXPECT_FALSE(walker->onMove());
    }

    // Members are built in the order of declaration: the script before the map taken from it, the
    // walker before the figure.
    const std::shared_ptr<Script> script = std::make_shared<Script>(*this);
    const std::shared_ptr<Character> walker = player();
    const Clip figure = walker->getSwf(), map = stage.root.add(script->currentMap());
};

TEST_F(MapWalkTest, ItTakesAFrameForEveryTenSteps)
{
    // The numbers fit ten strides of 9.5. After ten frames nine are done, 9 × 9.5 = 85.5; the
    // eleventh frame lands on the target, and the twelfth makes him stand, which is why he still
    // counts as moving at 95.
    walker->walkTo({95, 0});
    // Walking right gives a negative scale and walking left a positive one.
    EXPECT_LT(figure.scaleX(), 0);
    frames(10);
    EXPECT_NEAR(figure.x(), 85.5, 0.01);
    frames(1);
    EXPECT_EQ(figure.position(), QPointF(95, 0));
    EXPECT_TRUE(walker->onMove());
    frames(1);
    EXPECT_FALSE(walker->onMove());
    EXPECT_THAT(heard(), ElementsAre("run", "stand"));

    walker->walkTo({200, 0});
    frames(4);
    // A new target replaces the old one in mid-walk. The run is not started again and he does not
    // stand in between, so the log holds one of each.
    walker->walkTo({0, 0}); // on the way
    EXPECT_GT(figure.scaleX(), 0);
    frames(50);
    EXPECT_EQ(figure.position(), QPointF(0, 0));
    EXPECT_THAT(heard(), ElementsAre("run", "stand"));
}

TEST_F(MapWalkTest, AWallIsFollowedButNotEntered)
{
    put("blockAreaMc", "wall", {50, -100, 20, 300});
    // The wall begins at x 50 and the shadow reaches 5 ahead, so x may not pass 45. In strides of
    // ten he stops at 40, since 50 would put the shadow inside. Only y is compared exactly;
    // end.x() is a lower bound, because along the wall the resting x may vary.
    const struct {
        const char* about;
        QPointF from, target, end;
    } cases[] = {{"straight into it", {0, 0}, {100, 0}, {40, 0}},
                 {"along it", {0, 0}, {120, 50}, {0, 50}},
                 {"beside it", {0, 0}, {0, 60}, {0, 60}}};
    for (const auto& [about, from, target, end] : cases) {
        SCOPED_TRACE(about);
        walker->gotoPoint(from);
        walkUntilHeStands(target);
        EXPECT_EQ(figure.y(), end.y());
        EXPECT_LE(figure.x(), 45);
        EXPECT_GE(figure.x(), end.x());
    }
}

TEST_F(MapWalkTest, AnEnemyWhoIsNotBeatenYetBeginsABattle)
{
    Mission& mission = the<Mission>();
    const auto group = [](const char* name, bool died) {
        return Value::record(
            {{"enemies", Value::list({Value::record({{"swfName", name}, {"clsName", "Bird"}})})}, {"died", died}});
    };
    // The crow's group is already beaten, so only the goose can begin a battle.
    mission.setMapMissionEnemies({group("crow", true), group("goose", false)});
    for (int place = 0; place < 2; ++place) {
        MapEnemy& met = *mission.getMapMissionEnemies()[size_t(place)];
        the<EnemyRegistry>().addEnemySwf(met.enemies()[0]["swfName"].toString(), documents::defining("Bird"));
        met.enemy = the<BattleLaunch>().createEnemy(met.enemies()[0]);
        const Clip bird = map.add(met.enemy->getSwf());
        // The birds stand at x 50 and x 150, both on the path to 300.
        bird.add(Clip::of(sketch::plate({100.0 * place + 50, -20, 20, 20})));
    }
    walker->walkTo({300, 0});
    // At ten a frame, thirty frames are too few to finish the walk, so standing still means that
    // the battle stopped him.
    frames(30);
    EXPECT_FALSE(walker->onMove());
    EXPECT_EQ(mission.getCurrentEnemy(), 1);
    // The start of the battle empties the map and saves where he stood and which way he faced, -1
    // being the right.
    EXPECT_EQ(map.childCount(), 0);
    EXPECT_EQ(mission.getSetting()["charPos"], Value::record({{"x", 150}, {"y", 0}}));
    EXPECT_EQ(mission.getSetting()["charDir"], -1);
    EXPECT_EQ(the<BattleLaunch>().getEnemy()[0]["swfName"], "goose");
}

TEST_F(MapWalkTest, SomeOfThoseWhoStandThereStopHim)
{
    put("npcMc", "stone", {30, -10, 10, 10});
    put("npcMc", "elder", {100, -10, 10, 10});
    walkUntilHeStands({200, 0});
    EXPECT_EQ(figure.x(), 100);
    EXPECT_THAT(log, testing::Contains("met stone"));
    // The entry before the last is checked, leaving room for one that follows the meeting.
    EXPECT_EQ(log[log.size() - 2], "met elder");
}

TEST_F(MapWalkTest, AWayOutLeadsToTheNextMap)
{
    put("linkAreaMc", "south", {0, 300, 50, 10});
    // This link lies across the path, while south is far below it. He stops at its left edge, 60,
    // and the saved position is the one map 2 gives him, not his own.
    put("linkAreaMc", "north", {60, -10, 50, 20});
    script->Counter = 9;
    walkUntilHeStands({200, 0});
    EXPECT_EQ(figure.x(), 60);
    EXPECT_EQ(script->getSetting()["charPos"]["x"], 700);
    EXPECT_NE(script->currentMap(), map);
}

TEST_F(MapWalkTest, AtTheExitHeMayGiveUp)
{
    // Before the shell has a main clip the exit does not hold him, and he walks through to 200.
    map.add(Clip::of(sketch::plate({100, -50, 20, 100}))).setName("exitMc");
    walkUntilHeStands({200, 0});
    EXPECT_EQ(figure.x(), 200);
    walker->gotoPoint({0, 0});

    the<Shell>().setMainMc(show(sketch::sprite({.frames = 2, .labels = {{"mission", 1}, {"map", 2}}})));
    // Clears the first walk from the log, so the question must come from the second.
    heard();
    walkUntilHeStands({200, 0});
    EXPECT_EQ(figure.x(), 100);
    EXPECT_THAT(heard(), testing::IsSupersetOf({"showConfirmation text 387 true"}));
    // Answer 1 keeps the mission and answer 0 ends it.
    answer(1);
    EXPECT_TRUE(the<Mission>().curMission);
    answer(0);
    EXPECT_FALSE(the<Mission>().curMission);
}

} // namespace
