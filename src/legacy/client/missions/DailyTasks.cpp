/*
 * Draws a daily task for the main character, counts the progress towards it and marks it as
 * claimed. The task is a record in the character's inventory, and its status is not stored but
 * worked out from `completeTime`, `amount` and `total`. `getDailyTask` draws one when there is
 * none, `updateDailyTask` raises the amount up to the total, and `finishDailyTask` sets the time
 * that makes it claimed. A new or changed record goes in through `setInventory`.
 */
#include "legacy/client/missions/DailyTasks.h"

#include "legacy/client/data/DailyTaskData.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/NumberUtil.h"

#include <cmath>

namespace legacy {

static constexpr unsigned FIRST_LEVEL = 3, NO_XP_DRAWN = 15, NO_XP_KEPT = 20; // from these levels on

Value DailyTasks::task() const
{
    const auto character = the<Party>().getMainChar();
    return character ? character->getInventory(InventoryData::TYPE_DAILY_TASK) : Value();
}

int DailyTasks::checkDailyTaskStatus() const
{
    const Value current = task();
    if (current.isNone())
        return NONE;
    const int completeTime = current["completeTime"].toInt();
    const int amount = current["amount"].toInt(), total = current["total"].toInt();
    if (completeTime == 0 && amount < total)
        return IN_PROGRESS;
    if (completeTime == 0 && amount == total)
        return DONE;
    // With a time of 0, an amount above the total ends here as OTHER, and so does a negative time.
    return completeTime > 0 ? CLAIMED : OTHER;
}

bool DailyTasks::getDailyTask(bool show)
{
    const auto character = the<Party>().getMainChar();
    if (!character)
        return false;
    const unsigned level = character->getLevel();
    // From level 20 on, an unfinished experience task is thrown away, which lets the code below
    // draw another kind. At levels 15 to 19 it is kept, though no new one is drawn.
    if (level >= NO_XP_KEPT && checkDailyTaskStatus() == IN_PROGRESS && task()["type"] == DailyTaskData::TYPE_XP)
        character->clearInventory(InventoryData::TYPE_DAILY_TASK);
    if (checkDailyTaskStatus() != NONE || level < FIRST_LEVEL)
        return false;

    character->setInventory(InventoryData::TYPE_DAILY_TASK, draw(int(level)));
    the<VillageMap>().updateMapSideBtn();
    if (show)
        the<Popups>().showDailyTask();
    return show;
}

Value DailyTasks::draw(int level)
{
    // Rounding up turns 0.5 into 1 and 3.2 into 4; 0 comes only from 0 itself. Places 3 and 4 in
    // the table below are both missions.
    const auto one = [] { return int(std::ceil(NumberUtil::randomNumber(0, 3.999))); };
    int drawn = one();
    while (drawn == 1 && level >= int(NO_XP_DRAWN))
        drawn = one();

    struct Kind {
        const char* type;
        int most; // 0: as much as the level is worth
    };
    static constexpr Kind kinds[] = {{DailyTaskData::TYPE_CHALLENGE, 5},
                                     {DailyTaskData::TYPE_XP, 0},
                                     {DailyTaskData::TYPE_RECRUIT, 6},
                                     {DailyTaskData::TYPE_MISSION, 4},
                                     {DailyTaskData::TYPE_MISSION, 4}};
    const Kind& kind = kinds[drawn];
    // The level, held between 2 and `most`: a mission task asks for 3 at level 3 and for 4 at
    // level 10. Experience has no such limit and asks for 200 at level 10.
    const int total = kind.most ? std::clamp(level, 2, kind.most) : level * 20;
    return Value::record({{"type", kind.type}, {"total", total}, {"amount", 0}, {"completeTime", 0}});
}

void DailyTasks::updateDailyTask(const QString& kind, int amount)
{
    Value current = task();
    if (current.isNone() || current["completeTime"].toInt() != 0 || current["type"].toString() != kind)
        return;
    // Capped, because `checkDailyTaskStatus` takes a task for done when the two are equal: 3 of 4
    // and 2 more give 4, not 5.
    current.set("amount", std::min(current["amount"].toInt() + amount, current["total"].toInt()));
    // Not null here, since `task` has just found a record in this character's inventory.
    const auto character = the<Party>().getMainChar();
    character->setInventory(InventoryData::TYPE_DAILY_TASK, current);
    if (the<Movies>().checkGameStatus() == Timeline::MAP)
        the<VillageMap>().updateMapSideBtn();
    character->updateDailyTask(current);
}

void DailyTasks::finishDailyTask()
{
    Value current = task();
    if (current.isNone())
        return;
    current.set("completeTime", the<LoginState>().serverTime);
    the<Party>().getMainChar()->setInventory(InventoryData::TYPE_DAILY_TASK, current);
}

} // namespace legacy
