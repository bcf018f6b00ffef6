#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// An action whose outcome is known: what it costs and brings is noted, and the attacker's animation starts. Its hits
// are `HitPlayback`'s, its end is `ActionFinish`'s.
class ActionPlayback : BattlePart {
public:
    using BattlePart::BattlePart;

    // {battleAction, targetId}, and of a turn that the server decided also {charType, charId, roundObj, syncData}.
    void callBattleAction(const Value& message);

private:
    void applyEffects(const Value& action);
    void countDodge(const Value& action) const;
    void payFor(const Value& action);
    void actionFlow(Value action);
    void play(const Value& action, const TargetPoint& point);
    TargetPoint standPoint(const QString& posType) const;
};

} // namespace legacy
