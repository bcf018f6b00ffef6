// The server's one port. Requests pass through here to their routes or to the sockets, unless a test has said
// otherwise.
#pragma once

#include "server/http/Routes.h"
#include "server/http/Sockets.h"

#include <QAbstractHttpServer>
#include <QPointer>
#include <QTcpSocket>

namespace server {

class Door : public QAbstractHttpServer {
public:
    Door(Game& game, const ServerOptions& options);

    Sockets sockets;

    quint16 open(quint16 port); // on loopback; answers the port, or 0 if it is taken

    // What happens to a request in place of being served.
    using Tampering = std::function<void(const Request&, QTcpSocket&)>;
    void tamper(const QString& name, Tampering tampering);
    void restore(const QString& name);
    void restoreAll() { tamperings.clear(); }

    Answer serve(const Request& request);
    void hold(const Request& request, QTcpSocket& socket) { held.emplace_back(request, &socket); }
    int heldCount();
    void releaseHeld();

    void startRecording() { isRecording = true; }
    std::vector<Value> recorded(const QString& name) const;
    QStringList heardSince(int count) const;

    static void send(const Answer& answer, QTcpSocket& socket);

private:
    bool handleRequest(const QHttpServerRequest& incoming, QTcpSocket* socket) override;
    bool upgrade(const QUrl& address, QTcpSocket& socket);
    void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {} // one that isn't handled has been refused

    Game& game;
    Shelf shelf;
    std::vector<std::pair<QString, Tampering>> tamperings; // the latest first
    std::vector<std::pair<Request, QPointer<QTcpSocket>>> held;
    bool isRecording = false;
    std::vector<Request> recording;
};

} // namespace server
