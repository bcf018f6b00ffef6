#pragma once

#include "Combat/rules/ai/Estimates.h"
#include "Combat/rules/ai/Memory.h"

namespace combat {

// The mind of one enemy that plans its turns.
class EnemyAI {
public:
    explicit EnemyAI(EnemyModel& enemy); // which has at least one attack

    struct Action {
        int index = 0;                  // of the attack, which may be cooling down if all are
        std::optional<int> target = {}; // a slot of the other side, or of its own; none if no opponent lives
        bool is_friendly_target = false;
    };
    Action decideAction();

    const ai::Repertoire skills;
    ai::Memory memory;
    const QString personality;

    // ---- Of the last decision.
    ai::Intent currentIntent = ai::Intent::Aggressive; // stays as it was if no skill was scored
    ai::Lookahead lookahead;
    int evaluatedSkillCount = 0;

private:
    void performForcedDotPurify();
    std::optional<Action> selectRescue(const ai::TeamState& team);
    Action selectAgainst(Fighter& target, const ai::TeamState& team);
    int selectFriendlyTargetIndex(const ai::SkillMetadata& skill, const ai::TeamState& team) const;

    Action finalizeHelp(const ai::SkillMetadata& skill, int slot, QStringView reason);
    Action finalizeAttack(const ai::SkillMetadata& skill, const Fighter& target, QStringView reason);
    Action logActionDecision(Action action, QStringView reason) const;
    TeamTactics& tactics() const;

    EnemyModel& enemy;
};

} // namespace combat
