/*
 * Checks which movies are loaded before the first screen, which wait until a battle, and how
 * experience decides between map and tutorial. The constructor fills the tables that link a skill
 * to its movie, skilled() makes a player who has both skills, and preloadData() starts the load.
 * Movies arrive in awaitLoads(), after which the registries know their skills and items.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A player who can throw leaves and call foxes.
struct PreloadTest : PlayerTest {
    PreloadTest()
    {
        // The two skill tables name the movie under different keys, swfName and swf_name.
        tables.SKILL_DATA = Value::record({{"skill1", Value::record({{"swfName", "leaves"}})}});
        tables.SENJUTSU_SKILL_DATA = Value::record({{"senjutsu_skill3001", Value::record({{"swf_name", "foxes"}})}});
        tables.MISSION_DATA_AA = std::make_shared<legacy::AssociateArray>(Value::record({{"msn0", Value::record()}}));
    }

    std::shared_ptr<legacy::Character> skilled(int xp)
    {
        return player({{Key::XP, xp},
                       {Key::SKILLS, Value::list({"skill1"})},
                       {Key::SENJUTSU, Value::list({"senjutsu_skill3001"})}});
    }
};

TEST_F(PreloadTest, TheFirstScreenWaitsForWhatThePlayerNeeds)
{
    skilled(100);
    the<legacy::Shell>().preloadData();
    // foxes.swf is in this load, leaves.swf is not: it follows in setEnemy().
    EXPECT_THAT(heard(), ElementsAre("load swf/library/library.swf swf/actions/action_base.swf swf/skills/foxes.swf "
                                     "swf/items/hair_01_0.swf swf/maps/map_xmas2015.swf swf/library/menu.swf "
                                     "swf/panels/achievement.swf swf/panels/mission_complete.swf "
                                     "swf/panels/reward_alert.swf text 205"));
    // Taken out before the movies come; a player without experience keeps it.
    EXPECT_FALSE(tables.MISSION_DATA_AA->contains("msn0"));
    awaitLoads();
    EXPECT_EQ(document.currentLabel(), "map");
    // The table's senjutsu_skill3001 is registered without its prefix.
    EXPECT_TRUE(the<legacy::SkillRegistry>().hasSkill("skill3001"));
    EXPECT_TRUE(the<legacy::ItemRegistry>().hasItem("hair_01_0"));
    EXPECT_NE(the<legacy::VillageMap>().mainMapObject["swf/maps/map_xmas2015.swf"], nullptr);

    // The skills of every day come with the first battle.
    heard();
    the<legacy::BattleLaunch>().setEnemy(Value::list());
    EXPECT_THAT(heard(), ElementsAre("load swf/skills/leaves.swf"));
    awaitLoads();
    EXPECT_TRUE(the<legacy::SkillRegistry>().hasSkill("skill1"));
    // skill1 is registered by now, so nothing is loaded again.
    the<legacy::BattleLaunch>().setEnemy(Value::list());
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(PreloadTest, ANewPlayerBeginsWithTheTutorial)
{
    const auto player = skilled(0);
    the<legacy::Shell>().preloadData();
    EXPECT_EQ(player->cp(), 40u);
    EXPECT_TRUE(tables.MISSION_DATA_AA->contains("msn0"));
    EXPECT_THAT(heard().at(0), testing::HasSubstr("swf/mission/mission_01.swf"));
    awaitLoads();
    EXPECT_EQ(the<legacy::Mission>().curMissionID, "msn0");
    EXPECT_NE(document.currentLabel(), "map");
}

TEST_F(PreloadTest, FightersWhoAreLoadedAtTheSameTimeAreAllDressed)
{
    legacy::BattleLaunch& launch = the<legacy::BattleLaunch>();
    // The second load starts while the first is still waiting; neither may replace the other's
    // callback or hair.
    launch.loadCharacterSwf({launch.createCharacter(record({{Key::HAIR, "hair_05_0"}}))}, note("first"));
    launch.loadCharacterSwf({launch.createCharacter(record({{Key::HAIR, "hair_06_0"}}))}, note("second"));
    // Drops the load lines, so that just the callbacks are left to compare.
    heard();
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("first", "second"));
    EXPECT_TRUE(the<legacy::ItemRegistry>().hasItem("hair_05_0"));
    EXPECT_TRUE(the<legacy::ItemRegistry>().hasItem("hair_06_0"));
}

} // namespace
