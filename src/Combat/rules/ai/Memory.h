// What enemies remember of their earlier turns, for as long as the battle lasts.
#pragma once

#include "Combat/rules/ai/Analysis.h"
#include "Combat/rules/ai/SkillMetadata.h"

namespace combat {

// The debuff that a team last meant for each of its opponents.
class TeamTactics {
public:
    struct Entry {
        QString effect;
        int turn = 0; // by the count of whoever chose it
    };

    void recordTacticalIntent(const ai::SkillMetadata& skill, Place target, int turn);
    const std::optional<Entry>& lastOn(Place target) const { return entries[target.slot]; }

private:
    std::array<std::optional<Entry>, slotsPerTeam> entries;
};

} // namespace combat

namespace combat::ai {

// One enemy's own. Skills go by their index.
struct Memory {
    static constexpr int longAgo = 99;

    // ---- What it has done.
    int decisionTurn = 0;
    std::map<int, int> usedSkillCounts;
    std::optional<int> lastSkill;
    std::optional<Place> previousTarget;               // none after a friendly action
    double previousSelfHP = -1, previousTargetHP = -1; // when it chose

    double getRepeatPenalty(int skill) const;
    void recordActionMemory(const Fighter& actor, int skill, const Fighter* attacked);

    // ---- What it means to do next.
    std::optional<Place> plannedTarget, lastSetupTarget;
    std::optional<int> plannedSkill;
    std::optional<Intent> plannedIntent;
    int turnsSinceSetup = longAgo;
    bool followedPreviousPlan = false; // these two are for the log
    QString planAbandonReason;

    void preparePlan(const Fighter& target);
    void updatePlan(const SkillMetadata& chosen, Intent intent, const Fighter& target);
};

} // namespace combat::ai
