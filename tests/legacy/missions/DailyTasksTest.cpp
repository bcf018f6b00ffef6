/*
 * Drives the daily task of the main character with fixed dice rolls and reads it back from the
 * inventory. The roll chooses the kind and the level sets the size. Updates of the same kind raise
 * the amount up to the total, and a claim closes the task and sends it to the server. The party's
 * main character is shared state, so each test installs one before it draws.
 */
#include "legacy/client/missions/DailyTasks.h"
#include "legacy/client/data/DailyTaskData.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/missions/MissionTest.h"
#include "legacy/support/Dice.h"

namespace {

using legacy::DailyTaskData, legacy::DailyTasks;

class DailyTask : public MissionTest {
protected:
    DailyTasks& tasks = the<DailyTasks>();

    // Installs a new main character, so that a task drawn for the last one can't answer for the
    // next case.
    legacy::Character& playerOfLevel(int level)
    {
        legacy::DBCharacter record;
        record.set(legacy::DBCharacterData::LEVEL, level);
        the<legacy::Party>().setMainChar(record);
        return *the<legacy::Party>().getMainChar();
    }
    Value task() { return the<legacy::Party>().getMainChar()->getInventory(legacy::InventoryData::TYPE_DAILY_TASK); }
};

TEST_F(DailyTask, ItsSizeFollowsTheLevel)
{
    // At level 15 the rolls 0.1 and 0.2 don't settle the kind, though 0.1 gives experience at
    // level 10. The third roll, 0.4, gives recruiting as it does at level 3.
    struct {
        int level;
        std::deque<double> rolls;
        const char* type;
        int total;
    } const cases[] = {
        {3, {0}, DailyTaskData::TYPE_CHALLENGE, 3},      {30, {0}, DailyTaskData::TYPE_CHALLENGE, 5},
        {10, {0.1}, DailyTaskData::TYPE_XP, 200},        {15, {0.1, 0.2, 0.4}, DailyTaskData::TYPE_RECRUIT, 6},
        {3, {0.4}, DailyTaskData::TYPE_RECRUIT, 3},      {3, {0.6}, DailyTaskData::TYPE_MISSION, 3},
        {30, {0.99999}, DailyTaskData::TYPE_MISSION, 4},
    };
    for (const auto& [level, rolls, type, total] : cases) {
        SCOPED_TRACE(testing::Message() << type << " at level " << level);
        playerOfLevel(level);
        const Dice dice(rolls);
        EXPECT_TRUE(tasks.getDailyTask());
        EXPECT_EQ(task()["type"], type);
        EXPECT_EQ(task()["total"], total);
        EXPECT_EQ(tasks.checkDailyTaskStatus(), DailyTasks::IN_PROGRESS);
    }
    playerOfLevel(2);
    EXPECT_FALSE(tasks.getDailyTask());
    EXPECT_EQ(tasks.checkDailyTaskStatus(), DailyTasks::NONE);
}

TEST_F(DailyTask, ProgressOfItsKindIsSavedUntilItIsClaimed)
{
    playerOfLevel(5);
    const Dice dice({0.1});
    // False doesn't mean that nothing was drawn: the task is there afterwards with an amount of 0.
    EXPECT_FALSE(tasks.getDailyTask(false)); // drawn silently
    tasks.updateDailyTask(DailyTaskData::TYPE_RECRUIT, 1);
    EXPECT_EQ(task()["amount"], 0);
    tasks.updateDailyTask(DailyTaskData::TYPE_XP, 150);
    // The amount stops at the total: 150 points arrive, but level 5 asks for 100, in line with the
    // 200 of level 10.
    EXPECT_EQ(task()["amount"], 100);
    EXPECT_EQ(tasks.checkDailyTaskStatus(), DailyTasks::DONE);

    the<legacy::LoginState>().serverTime = 1234;
    tasks.finishDailyTask();
    EXPECT_EQ(tasks.checkDailyTaskStatus(), DailyTasks::CLAIMED);
    tasks.updateDailyTask(DailyTaskData::TYPE_XP, -50);
    EXPECT_EQ(task()["amount"], 100);
    EXPECT_FALSE(tasks.getDailyTask());
    awaitErrands();
    EXPECT_EQ(gateway.take("CharacterDAO.updateDailyTask").size(), 1u);
}

TEST_F(DailyTask, ExperienceIsNoTaskFromLevelTwentyOn)
{
    const Dice dice({0.1, 0.6});
    legacy::Character& player = playerOfLevel(14);
    tasks.getDailyTask();
    player.updateData(legacy::DBCharacterData::LEVEL, 20);
    // The experience task drawn at level 14 no longer holds at level 20, so the second roll, 0.6,
    // draws a mission task in its place.
    EXPECT_FALSE(tasks.getDailyTask(false));
    EXPECT_EQ(task()["type"], DailyTaskData::TYPE_MISSION);
}

} // namespace
