#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/link/AMFConnector.h"

namespace legacy {

// The battle client's verdict, with which every battle ends.
class BattleFinish : BattlePart {
public:
    using BattlePart::BattlePart;

    // {winnerIDs, currencyGainList, pointGainList, reward, score, disconnect}
    void callBattleFinishHAV(const Value& result);
};

// What the server is told of a finished boss battle: its reply brings the reward.
class FinishRequests : BattlePart {
public:
    using BattlePart::BattlePart;
    using Reply = AMFConnector::Reply;
    enum Outcome { Won, LostOrFled };

    void finishHunting(Outcome outcome, const Reply& reply);
    void finishLandHunt(Outcome outcome, const Reply& reply);
    void getBossReward(Outcome outcome, const Reply& reply);

private:
    Value event() const;
};

} // namespace legacy
