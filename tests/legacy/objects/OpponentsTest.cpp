/*
 * Checks computer opponents and other players: which skills they may keep and what beating them
 * brings. The fixture fills the skill table with ordinary and class skills. A computer opponent is
 * checked by an explicit skillCheck(), after its data is set, whereas another player's skills are
 * sorted out while the object is built.
 */
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/PvPCharacter.h"
#include "legacy/objects/ChallengeTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

struct OpponentsTest : ChallengeTest {
    OpponentsTest()
    {
        // A class of 0 means an ordinary skill; 2001 and 2002 belong to class 2, 2003 to class 3.
        const auto skill = [&](const char* id, int level, int specialClass = 0) {
            tables.SKILL_DATA.set(id, Value::record({{"id", id}, {"level", level}, {"special_class", specialClass}}));
        };
        skill("skill1", 30);
        skill("skill2", 31);
        skill("skill91", 1);
        skill("skill2001", 1, 2);
        skill("skill2002", 1, 2);
        skill("skill2003", 1, 3);
    }
    static Value owning(const QStringList& skills) { return Value::record({{InventoryData::TYPE_SKILL, skills}}); }
};

TEST_F(OpponentsTest, OneSkillBeyondThePlayersLevelCostsAComputerAllOfThem)
{
    // The opponents are measured by this level of 30, not by their own 60.
    player({{Key::LEVEL, 30}});
    const struct {
        // skill2, at 31, is one level too high and takes skill1 down with it. skill91 is only
        // level 1 but empties the list as well.
        QStringList equipped, left;
    } cases[] = {{{"skill1"}, {"skill1"}}, {{"skill1", "skill2"}, {}}, {{"skill91", "skill1"}, {}}};
    for (const auto& [equipped, left] : cases) {
        AICharacter opponent(context, record({{Key::LEVEL, 60}}));
        // skill91 is owned twice, and both copies have to go.
        opponent.updateData(Key::INVENTORY, owning({"skill91", "skill1", "skill91"}));
        opponent.updateData(Key::SKILLS, equipped);
        opponent.skillCheck();
        EXPECT_EQ(opponent.getData(Key::SKILLS).toStringList(), left);
        EXPECT_EQ(opponent.getInventory(InventoryData::TYPE_SKILL), Value({"skill1"}));
    }
}

TEST_F(OpponentsTest, RewardsGrowWithTheLoser)
{
    const auto hero = player();
    AICharacter loser(context, record({}));
    // The numbers fit 10 gold and 5 experience a level, but no less than 25 and 10: level 2 would
    // give 20 gold and gets 25, level 3 gives 30.
    const std::tuple<int, unsigned, unsigned> cases[] = {{1, 25, 10}, {2, 25, 10}, {3, 30, 15}, {20, 200, 100}};
    for (const auto& [level, gold, xp] : cases) {
        loser.updateData(Key::LEVEL, level);
        EXPECT_EQ(loser.rewardGold(), gold) << level;
        EXPECT_EQ(loser.rewardXP(), xp) << level;
    }

    const auto item = [](int level, int rarity = 1) { return Value::record({{"level", level}, {"rarity", rarity}}); };
    // The loser is still level 20 from the loop. None of these will do: 16 is too low, 21 too
    // high, and the one at 20 has rarity 2.
    tables.ITEM_DATA = Value::record({{"item1", item(16)}, {"item2", item(21)}, {"item3", item(20, 2)}});
    EXPECT_TRUE(loser.rewardConsumable().isNone());
    tables.ITEM_DATA.set("item4", item(17));
    tables.ITEM_DATA.set("item5", item(20));
    // With two items to choose from, 0.6 × 2 = 1.2 points to index 1, the one of level 20.
    const Dice dice({0.6});
    EXPECT_EQ(loser.rewardConsumable(), item(20));
    // The items are still there, but a hero of 22, two levels above the loser, gets none.
    hero->updateData(Key::LEVEL, 22);
    EXPECT_TRUE(loser.rewardConsumable().isNone());
}

TEST_F(OpponentsTest, AnotherPlayersClassSkillsGetAListOfTheirOwn)
{
    // The logger is shared, so older lines have to go before the exact comparison.
    Out::logger.clear();
    const PvPCharacter opponent(
        context, record({{Key::NAME, "Mo"},
                         {Key::CONTROL, 2},
                         {Key::SKILLS, Value::list({"skill1"})},
                         {Key::INVENTORY, owning({"skill2003", "skill9", "skill2002", "skill1", "skill2001"})}}));
    EXPECT_THAT(opponent.getClassSkillListArr(), ElementsAre("skill2001", "skill2002"));
    // The skill of the wrong class is reported but stays in the inventory; the one without a row
    // is reported and dropped.
    EXPECT_EQ(opponent.getInventory(InventoryData::TYPE_SKILL), Value({"skill1", "skill2003"}));
    EXPECT_TRUE(opponent.getData(Key::SKILLS).isEmpty());
    EXPECT_THAT(Out::logger, ElementsAre("Out :: Error :: Mo :: Class Skill not match :: skill2003",
                                         "Out :: Error :: Mo :: skill not exist :: skill9"));
}

} // namespace
