// The game's one connection to the PvP server. The PvP screen opens and closes it; all others only listen and speak:
//
//     PvPSocket.on("Room.allReady", scope, [this](const Value&) { showStart(); });
//     PvPSocket.emit("Room.ready", Value::record({{"roomId", roomInfo["room_id"]}, {"charId", own}}));
//
// Events are named like "Battle.action.skill" and carry one payload at most.
#pragma once

#include "Storage/FeatureState.h"
#include "net/socket/SocketClient.h"
#include "platform/time/Scope.h"

class PvPConnection {
public:
    using Listener = std::function<void(const Value& payload)>;

    void connect(); // does nothing while it is connected
    void disconnect();
    void destroy(); // forgets every listener as well
    bool connected() const { return socket && socket->connected(); }

    // A scope has one listener for an event: another replaces it.
    //
    // "connect", "disconnect" (with the reason) and "error" (a connection couldn't be made) outlast the connection.
    // All other subscriptions end when `connect` replaces one that was lost, so renew them on every "connect".
    void on(const QString& event, const Scope& scope, Listener listener);
    void off(const QString& event, const Scope& scope);
    void off(const Scope& scope);                               // from all events
    void emit(const QString& event, const Value& payload = {}); // dropped without a connection

private:
    struct Callback {
        QString event;
        const Scope* owner;
        Listener listener;
    };

    void authenticate();
    void tell(const QString& event, const Value& payload = {});

    std::shared_ptr<SocketClient> socket;
    std::vector<Callback> callbacks;
    std::map<std::pair<QString, const Scope*>, int> subscriptions;
};

inline FeatureState<PvPConnection> PvPSocket;
