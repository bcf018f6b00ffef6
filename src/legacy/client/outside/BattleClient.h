#pragma once

#include "platform/data/Value.h"

namespace legacy {

// It runs a battle's clock, hands out the turns, and in a network battle speaks with the other players. All messages
// are {event "info", state …}; `Battle::tellClient` sends them.
//
// It calls back: the agility bar, `Turns::characterTurn`, `ActionPlayback::callBattleAction`, and at last
// `BattleFinish::callBattleFinishHAV`. In a local battle it asks the `BattleProcessor` what comes of each turn.
struct BattleClient {
    virtual ~BattleClient() = default;
    virtual void joinRoom() {}
    virtual void sendData(const Value& /*message*/, const QString& /*tag*/ = {}) {}
    virtual void addEnemy(const Value& /*fighter*/) {} // {name, id, agility}
    virtual void addParty(const Value& /*fighter*/) {}
    virtual void addPet(const Value& /*fighter*/) {}
    virtual void updateCharacterAgility(const Value& /*id*/, int /*agility*/) {}
};

} // namespace legacy
