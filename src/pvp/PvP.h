#pragma once

#include "pvp/CreateRoom.h"
#include "pvp/Hub.h"
#include "pvp/JoinRoom.h"
#include "pvp/LiveMatches.h"
#include "pvp/MatchMaking.h"
#include "pvp/NewsBoard.h"
#include "pvp/PvPLobby.h"
#include "pvp/ScreenNotice.h"

namespace pvp {

class BattleHistory;
class BattleRoom;
class BugReport;

// The old dojo's courtyard, the way into every live battle. It holds the connection to the PvP server for as long as it
// stands, also beneath a battle.
class PvP final : public Hub {
public:
    explicit PvP(Main& main);

    void goToLobby() override;
    void comeOutOfRoom() override;
    void leaveSpectatorMode() override;

private:
    void onDestroy() override;
    void wireButtons();

    void getCharacterStats();
    void askAgainForStats();
    void showStats(const Value& reply);

    void connectedState();
    void disconnectState();
    void onConnectionFailed();
    void showConnection(bool isConnected) const;
    void tellDisconnected();
    void reconnect();
    void listen();

    void goToRoom(const Value& record);
    void startBattle(const Value& record);
    void hideLobbyUI();
    void hidePanels();
    Value getMissionIDs() const;

    ScreenNotice notice{*this};
    PvPLobby lobby{*this, notice};
    MatchMaking matchMaking{*this};
    JoinRoom joinRoom{*this};
    CreateRoom createRoom{*this};
    LiveMatches liveMatches{*this, joinRoom};
    NewsBoard news{*this};
    const std::shared_ptr<BattleHistory> battleHistory;
    const std::shared_ptr<BugReport> bugReport;
    const std::shared_ptr<BattleRoom> room;

    // The rooms' backdrops, unless the game data lists them.
    Value missionIDs{"mission_1011", "mission_1055", "mission_1050", "mission_1048", "mission_1039", "mission_1030"};
    QString disconnectReason;
    Running reconnectTimer, nextAttempt; // at the record board's numbers
    bool isFirstAttempt = true;          // to connect
    bool wasConnected = false;
    bool hasFought = false;
};

} // namespace pvp
