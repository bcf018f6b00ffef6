#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/link/AMFConnector.h"

namespace legacy {

// What the server is told when a boss battle has ended. Its reply brings the rewards.
class FinishRequests : BattlePart {
public:
    using BattlePart::BattlePart;
    using Reply = AMFConnector::Reply;
    enum Outcome { Won, LostOrFled };

    void finishHunting(Outcome outcome, const Reply& reply);  // of the old hunting, which is over with it
    void finishLandHunt(Outcome outcome, const Reply& reply); // of a crew war, to which it adds merit
    void getBossReward(Outcome outcome, const Reply& reply, bool withEvent = true);

private:
    void send(const char* service, const Value& arguments, const Reply& reply) const;
    Value event() const; // how the boss was fought
};

} // namespace legacy
