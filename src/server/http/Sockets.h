// The server's socket.io side, for engine.io 3 and 4 over WebSocket: connections, their heartbeats, and the way from
// a packet to the service of its namespace.
#pragma once

#include "platform/data/SocketIo.h"
#include "server/Game.h"
#include "server/SocketService.h"

#include <QTimer>
#include <QWebSocket>

#include <list>

namespace server {

class Sockets {
public:
    static constexpr int largestMessage = 100'000; // bytes
    // With those of HttpServer, fewer than the files that a process may usually open.
    static constexpr size_t mostConnections = 500;

    Sockets(Game& game, const Heartbeat& heartbeat);
    ~Sockets();

    // Refuses a request that can't become a connection.
    void checkUpgrade(const QUrl& address, size_t handshakesUnderWay) const;
    void admit(std::unique_ptr<QWebSocket> socket);

    void noteChange(); // the services will look soon,
    void look();       // or at once, if anything has been noted
    void dropAll();

    std::function<QString(const QString& frame)> rewriteFrame; // what goes out in its place, if a test has said so

private:
    struct Connection;
    struct Member;
    struct Parcel {
        Connection* to;
        QString frame;
        Member* dismissed = nullptr;
    };

    void receive(Connection& connection, const QString& frame);
    void join(Connection& connection, const QString& space);
    void handle(Member& member, const socketio::Packet& event);
    void leave(Member& member);
    void drop(Connection& connection);
    std::optional<Refusal> run(const std::function<void(Call&)>& hook);
    void dispatch();
    void tellServices();
    void tell(SocketService& service);

    Game& game;
    const Heartbeat heartbeat;
    std::map<QString, std::unique_ptr<SocketService>> services;
    std::list<Connection> connections;
    std::vector<Parcel> outbox;
    QTimer soon, regularly;
};

} // namespace server
