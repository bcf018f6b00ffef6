#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// The one task that a character of level 3 or more has at a time, {type, total, amount, completeTime} in their
// inventory: gain experience, complete missions, challenge or recruit friends.
class DailyTasks : Member {
public:
    enum Status { NONE = 0, IN_PROGRESS = 1, DONE = 2, CLAIMED = -2, OTHER = -9 };

    explicit DailyTasks(Context& context) : Member(context) {}

    bool getDailyTask(bool show = true); // whether a new one is being shown
    void updateDailyTask(const QString& kind, int amount);
    int checkDailyTaskStatus() const;
    void finishDailyTask(); // it has been claimed

private:
    Value task() const;
    static Value draw(int level);
};

} // namespace legacy
