/*
 * Plays map missions, in which the player walks a map and meets groups of enemies. With one map,
 * the enemies come from the script's event and the exit from the screen's clip; with several, both
 * follow the current map, and links lead from one to the next. Enemies and maps are loaded
 * asynchronously, so a test waits for the loads before it looks at them. A kill applies to the
 * enemy chosen last by index.
 */
#include "legacy/client/objects/Enemy.h"
#include "legacy/missions/MissionTest.h"

namespace {

using legacy::Timeline;
using testing::ElementsAre, testing::IsEmpty;

class MissionMaps : public MissionTest {
protected:
    // Reports the calls of the mission to the test's log and offers the exit that a mission with a
    // single map looks for.
    struct Screen : legacy::MapMissionScreen {
        explicit Screen(MissionTest& test) : test(test) { clip.add(Clip::container("exitMc")); }
        void reshow() override { test.tell("reshow", {}); }
        void removeAllChild() override { test.tell("removeAllChild", {}); }
        MissionTest& test;
    };

    // The type has to be set before a test calls begin, which hands the script to the mission.
    MissionMaps()
    {
        script->type = legacy::MissionData::TYPE_MAP_MISSION;
        mission.setMapMission(mapScreen);
    }
    // One group on the map, holding a single enemy.
    static Value group(const char* name) { return Value::record({{"enemies", {Value::record({{"swfName", name}})}}}); }

    std::shared_ptr<Screen> mapScreen = std::make_shared<Screen>(*this);
};

TEST_F(MissionMaps, OneMapTakesItsEnemiesFromTheScript)
{
    begin("msn5", {{event("map_mission", {{"enemies", {group("goose"), group("fox")}}})}});
    awaitLoads();
    EXPECT_EQ(screen(), Timeline::MAP_MISSION);
    EXPECT_EQ(mission.getMapMissionExit(), mapScreen->clip["exitMc"]);
    EXPECT_FALSE(mission.getCurrentMap());

    // Without a chosen enemy a kill changes nothing. The index counts from 0, so 1 is the fox and
    // the goose stays alive.
    mission.killMapEnemy(); // no battle began on the map
    mission.setCurrentEnemy(1);
    mission.killMapEnemy();
    EXPECT_FALSE(mission.getMapMissionEnemies()[0]->died());
    EXPECT_TRUE(mission.getMapMissionEnemies()[1]->died());
    // Reading the log also empties it, so the next check sees just what follows.
    heard();

    mission.mapMissionFinish();
    // Finishing asks the script for its next step. There is none here, and the timeline returns to
    // the map.
    EXPECT_THAT(heard(), ElementsAre("step 1 map_mission_finish"));
    EXPECT_EQ(screen(), Timeline::MAP);
    mission.clearMission();
    EXPECT_THAT(heard(), ElementsAre("removeAllChild"));
    EXPECT_THAT(mission.getMapMissionEnemies(), IsEmpty());
}

TEST_F(MissionMaps, WaysLeadFromMapToMap)
{
    script->id = "msn133";
    script->MapIndex = 3;
    script->Counter = 1;
    script->mapType = legacy::MissionData::MAP_TYPE_MULTIPLE;
    // The keys carry the number of the map: the link's map 2 leads to the enemies under map_2. The
    // name toTheWell matches the clip inside linkAreaMc in the script's movie.
    script->mapEnemies = Value::record({{"map_1", {group("goose")}}, {"map_2", {group("fox"), group("owl")}}});
    script->mapData =
        Value::record({{"map_1", Value::record({{"toTheWell", Value::record({{"map", 2}, {"x", 5}, {"y", 6}})}})}});
    begin("msn133", {{event("map_mission")}});
    awaitLoads();
    EXPECT_EQ(mission.getMapMissionEnemies().size(), 1u);
    EXPECT_EQ(mission.getCurrentMap().className(), "Map_1");
    EXPECT_EQ(mission.getMapMissionExit(), mission.getCurrentMap()["exitMc"]);
    heard();
    mission.setCurrentEnemy(0);
    mission.killMapEnemy();
    // The goose was the one group on this map, so its death is enough for the script to be told.
    EXPECT_THAT(heard(), ElementsAre("enemiesKilled"));

    mission.hitMapMissionLink(0);
    EXPECT_THAT(heard(), ElementsAre("showInfo text 571")); // too early
    EXPECT_EQ(mission.getCurrentMap().className(), "Map_1");
    // Counter is all that changes between the two hits: at 1 the link is refused with a message
    // and the map stays, at 2 it leads on.
    script->Counter = 2;
    mission.hitMapMissionLink(0);
    awaitLoads();
    EXPECT_EQ(heard().back(), "reshow");
    EXPECT_EQ(mission.getCurrentMap().className(), "Map_2");
    EXPECT_EQ(mission.getMapMissionEnemies().size(), 2u);
}

TEST_F(MissionMaps, WithoutAMissionThereIsNothing)
{
    // Each of these must cope with having no mission: enemies offered now aren't kept, and queries
    // answer with nothing or false.
    mission.hitMapMissionLink(0);
    mission.setMapMissionEnemies({group("goose")});
    mission.killMapEnemy();
    mission.engageEnemy();
    EXPECT_THAT(mission.getMapMissionEnemies(), IsEmpty());
    EXPECT_FALSE(mission.isOnMapMission());
    EXPECT_FALSE(mission.hitMapObject("well"));
    EXPECT_TRUE(mission.onMission().isNull());
    EXPECT_FALSE(mission.getCurrentMap());
}

} // namespace
