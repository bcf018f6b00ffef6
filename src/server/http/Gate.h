// What a request must pass before anything of it is read as a call.
#pragma once

#include <QTcpServer>

namespace server {

// Any web page can make the player's browser call a loopback port. Such a request names the page's host, or its origin.
bool comesFromThisMachine(const QByteArray& host, const QByteArray& origin);

// Accepts connections, and ends one whose request grows too large while it is still arriving: the HTTP server behind
// it would keep all of it.
class Gate : public QTcpServer {
public:
    static constexpr qint64 largestRequest = 1 << 20; // head and body

    // The count begins anew for the next request on this connection.
    static void requestIsWhole(QTcpSocket& socket);

private:
    void incomingConnection(qintptr descriptor) override;
};

} // namespace server
