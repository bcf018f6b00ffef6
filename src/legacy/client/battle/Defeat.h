#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// The player flees from a local battle, or has lost it. The dead may buy their way back.
class Defeat : BattlePart {
public:
    using BattlePart::BattlePart;

    void flee();
    void lose();

private:
    void revive();
    void onRevived(const Value& reply);
    void confirmBattleLose();
    void saveOutcome() const;
    void getBossRewardResponse03(const Value& reply); // after a defeat
    void getBossRewardResponse04(const Value& reply); // after a flight
};

} // namespace legacy
