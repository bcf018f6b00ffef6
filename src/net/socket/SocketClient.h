// A socket.io client over WebSocket, for one namespace: the chat, the clan board and PvP each hold their own.
//
//     SocketClient socket{"ws://127.0.0.1:3000/pvp", {.attempts = 30}};
//     socket.onConnect = [this] { socket.send("System.auth", credentials); };
//     socket.on("Battle.started", [this](const Value& battle) { … });
//     socket.connect();
//
// Nobody is called from within a call to it, but for `onDisconnect` by `disconnect`; nobody after it is destroyed,
// which any handler may do. Its waits are turned by the game's clock.
#pragma once

#include "platform/data/Value.h"

#include <functional>

class SocketClient {
public:
    struct Settings {
        int revision = 4;           // of engine.io: 3 or 4
        bool carriesSecrets = true; // then a plain connection is made to this machine only
        int attempts = 0;           // to connect anew after a loss or a failure; `unlimited`
        int delay = 1000;           // before an attempt, times its number,
        int longestDelay = 5000;    // but no more than this
        int connectTimeout = 10'000;
    };
    static constexpr int unlimited = -1;
    using Handler = std::function<void(const Value& argument)>;

    // "https" and "wss" are secure, any other scheme is plain. The path is the namespace.
    SocketClient(const QString& address, const Settings& settings);
    ~SocketClient();

    std::function<void()> onConnect;                         // also after each reconnection
    std::function<void(const QString& reason)> onDisconnect; // of a connection that stood
    std::function<void(const QString& what)> onError;        // an attempt has failed, or the server has refused it

    void connect();
    void disconnect(); // and no attempt follows, as none does when the server has dismissed the client
    bool connected() const;

    // A handler gets one of the event's arguments, counted from 0. `on` answers the number that `off` takes.
    int on(const QString& event, Handler handler, int argument = 0);
    void off(int subscription);

    // While there is no connection, a bounded number of events wait for the next. `acknowledged` gets the first value
    // of the server's answer.
    void send(const QString& event, const Value& argument = {}, Handler acknowledged = {});

private:
    struct Link;
    std::shared_ptr<Link> link;
};
