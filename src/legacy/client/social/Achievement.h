#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

#include <deque>
#include <span>

namespace legacy {

class Character;

// Counts what the player does and tells the server now and then. The server grants an achievement when the totals have
// reached it, and each new one may be told on the wall, one after another.
class Achievement : Member {
public:
    explicit Achievement(Context& context);

    // `kind` is one of `AchievementData`. With `force` the counts go out at once.
    void updateBattleStat(int kind, int amount, bool force = false);
    void updateCharStat(int kind, int amount = 1, bool force = false);
    void flushBattleStat();
    void flushCharStat();

    // Those that aren't counted: so many skills, the emblem, so many forbidden skills, certain missions.
    void checkSpecialAchievement(int kind);
    // What may have grown while the player was away.
    void checkOfflineAchievement();

    // The next one that the holder lacks, and how far it is; 0 and 0 if there is none.
    struct Progress {
        int achievementId = 0, progressValue = 0;
    };
    Progress getProgress(int kind, int value) const; // the player's own
    Progress getProgress(int kind, int value, const Character& holder) const;

    bool wallfeedProcessing = false;
    std::vector<int> gotAchievement; // granted in this run
    std::deque<int> wallfeedQueue;
};

} // namespace legacy
