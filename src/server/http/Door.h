// The server's one port. Requests pass through here to their routes or to the sockets, unless a test has said
// otherwise.
#pragma once

#include "server/http/Routes.h"
#include "server/http/Sockets.h"

#include <QWebSocketServer>

namespace server {

// Any web page can make the player's browser call a loopback port. Such a request names the page's host, or its origin.
bool comesFromThisMachine(const QByteArray& host, const QByteArray& origin);

class Door {
public:
    using Asker = HttpServer::Asker;

    Door(Game& game, const ServerOptions& options);

    Sockets sockets;

    Result<quint16> open(quint16 port) { return http.open(port); }

    // What happens to a request in place of being served.
    using Tampering = std::function<void(const Request&, const Asker&)>;
    void tamper(const QString& name, Tampering tampering);
    void restore(const QString& name);
    void restoreAll() { tamperings.clear(); }

    // The answer leaves when what the request has changed is on disk, which the requests of one moment share. Where a
    // password is checked first, it comes later still.
    using Answering = std::function<void(const Answer&)>;
    void serve(const Request& request, const Answering& answer);
    void hold(const Request& request, const Asker& asker) { held.emplace_back(request, asker); }
    int heldCount();
    void releaseHeld();
    // Answers whether the same request waits behind it.
    bool releaseOldest(const std::function<void(const Answer&, const Asker&)>& send);

    void startRecording() { isRecording = true; }
    std::vector<Value> recorded(const QString& name) const;
    QStringList heardSince(int count) const;

private:
    struct Served {
        Request request;
        Answering answer;
        Answer words;
    };

    void saveServed();
    void serveAlone(const Request& request, const Answering& answer);
    using Serving = void (Door::*)(const Request&, const Answering&);
    void awaitDigest(const MissingDigest& missing, const Request& request, const Answering& answer, Serving next);
    void hear(const HttpQuestion& question, const Asker& asker);
    void upgrade(const QUrl& address, const Asker& asker);
    QList<QTcpSocket*> handshakes() const; // under way
    void giveItsConnection(QWebSocket& owner);

    Game& game;
    Shelf shelf;
    QWebSocketServer upgrades;
    std::vector<std::pair<QString, Tampering>> tamperings; // the latest first
    std::vector<std::pair<Request, Asker>> held;
    std::vector<Served> served; // and not yet answered
    QTimer endOfMoment;
    bool isRecording = false;
    std::vector<Request> recording;
    HttpServer http; // the last member, so that nobody is heard while the others go
};

} // namespace server
