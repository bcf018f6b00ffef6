// The live battle between players, of which there is one at a time. The PvP server decides it; this client shows it.
//
//     PvPSocket.on("Battle.started", scope,
//                  [this](const Value& record) { PvPBattleManager.initiateBattle(*this, record); });
#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"

#include <memory>

namespace pvp {

class Battle;
class Hub;

class BattleRegistry {
public:
    // Covers the PvP screen with the battle's scene, in place of a battle that is still live. The record is
    //     {battleId, hostId | host_char_id, enemyId | enemy_char_id, background | stage, spectator,
    //      playerTeam, enemyTeam}
    void initiateBattle(Hub& hub, const Value& record);
    // Takes the scene away, and its popups, and shows the PvP screen's lobby. Without a battle it does nothing.
    void endBattle();
    void destroyBattle() { endBattle(); } // for a PvP screen that closes, and isn't sent to its lobby then

    Battle* getBattle() const { return battle.lock().get(); } // null if none is live

private:
    Hub* takeDown(); // answers the screen to go back to

    std::weak_ptr<Battle> battle;
};

inline FeatureState<BattleRegistry> PvPBattleManager;

} // namespace pvp
