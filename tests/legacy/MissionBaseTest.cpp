/*
 * Checks how an old mission moves between the maps of its movie, and which connector path and
 * languages the old client's settings give. Delivery fills in ways and enemies for a movie of two
 * maps; gotoNextMap then takes a way by number, and currentMap shows where it led. Errors on the
 * way are read back from the log.
 */
#include "legacy/MissionBase.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using testing::ElementsAre;

movie::MoviePtr twoMaps()
{
    // The order counts: gotoNextMap takes a way by its place here, 0 for toTheWell and 1 for
    // toTheGate.
    const auto ways = sketch::sprite(
        {.tracks = {sketch::track("toTheWell", sketch::plate()), sketch::track("toTheGate", sketch::plate())}});
    auto maps = std::make_shared<movie::Movie>();
    for (const char* name : {"Map_1", "Map_3"})
        maps->classes[name] = sketch::sprite({.tracks = {sketch::track("linkAreaMc", ways)}, .className = name});
    return maps;
}

struct Delivery : legacy::MissionBase {
    Delivery() : MissionBase(twoMaps())
    {
        setting = Value::record();
        const Value gate = Value::record({{"map", 3}, {"x", 40}, {"y", 300}});
        // The movie has no class Map_9, so this way leads to an empty map.
        const Value nowhere = Value::record({{"map", 9}, {"x", 0}, {"y", 0}});
        mapData.set("map_1", Value::record({{"toTheGate", gate}, {"toTheWell", nowhere}}));
        mapEnemies.set("map_3", {"ene_1", "ene_2"});
    }
    void initCurrentMap() override { ++looks; }

    int looks = 0;
};

using LegacyMission = StageTest;

TEST_F(LegacyMission, AWayLeadsToAnotherMapWithItsEnemies)
{
    Delivery mission;
    const Clip first = mission.currentMap();
    EXPECT_EQ(mission.currentMap(), first);
    // The clip is the same both times, but initCurrentMap runs on each call.
    EXPECT_EQ(mission.looks, 2);
    EXPECT_TRUE(mission.getEnemiesOnMap().isEmpty());

    mission.gotoNextMap(1);
    EXPECT_EQ(mission.currentMap().className(), "Map_3");
    EXPECT_EQ(mission.getSetting()["charPos"]["x"], 40);
    EXPECT_EQ(mission.getEnemiesOnMap().toStringList(), QStringList({"ene_1", "ene_2"}));
}

TEST_F(LegacyMission, AMissingMapIsEmptyAndAMissingWayLeadsNowhere)
{
    legacy::Out::logger.clear();
    Delivery mission;
    mission.currentMap();
    // With no way 7 the error is logged and the mission stays on map 1.
    mission.gotoNextMap(7);
    EXPECT_EQ(mission.currentMap().className(), "Map_1");
    mission.gotoNextMap(0);
    EXPECT_EQ(mission.currentMap().childCount(), 0);
    EXPECT_THAT(legacy::Out::logger, ElementsAre("Out :: Error :: MissionBase :: gotoNextMap :: map_1 has no way 7",
                                                 "Out :: Error :: MissionBase :: There is no class Map_9"));
}

TEST(LegacyAppData, OnlyThePortalHasAConnectorOfItsOwn)
{
    for (const char* type : {"", "facebook", "orkut", "myspace"}) {
        legacy::AppData::type = type;
        EXPECT_TRUE(legacy::AppData::connectorPath().isNull()) << type;
    }
    legacy::AppData::type = legacy::AppData::TS;
    EXPECT_EQ(legacy::AppData::connectorPath(), "swf/sns/tessaro_connector.swf");
    EXPECT_FALSE(legacy::AppData::SUPPORTED_LANGUAGE(legacy::copies::photoHunt).contains("th"));
}

} // namespace
