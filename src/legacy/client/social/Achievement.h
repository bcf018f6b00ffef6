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

    std::vector<int> gotAchievement; // granted in this run
    // Those that are still to be told on the wall, behind the one that is being told.
    std::deque<int> wallfeedQueue;
    bool wallfeedProcessing = false;

private:
    struct Counts {
        const char* service;             // that takes them
        std::span<const int> kinds;      // in this order
        Value Character::*totals;        // on the player's character, by the kinds' names
        Value pending = Value::record(); // since the last time, by the kinds' numbers

        void reset();
    };

    void count(Counts& counts, int kind, int amount);
    void flush(Counts& counts);
    using Accepted = std::function<void(const Value& reply)>;
    void sendSigned(const char* service, const QString& text, const Value& payload, const Accepted& accepted);
    int checkTotal(const Counts& counts, int kind) const; // the id of what it has reached, or 0
    void validateAchievement(int id);
    void grant(const Value& reply);
    void procWallfeedQueue();

    Counts battleStat, charStat;
};

} // namespace legacy
