// Answers requests over HTTP/1.1 from this machine. Each connection has one request under way at a time: the next is
// read when the answer has been taken, so answers keep their order, however late one comes.
#pragma once

#include "platform/Result.h"
#include "platform/io/HttpReader.h"

#include <QPointer>
#include <QTcpServer>

#include <functional>

class QTcpSocket;

struct HttpAnswer {
    int status = 200;
    QByteArray type = "text/plain; charset=utf-8";
    QByteArray body;
    QByteArray moreHeaders; // whole lines

    QByteArray head() const;
};

class HttpServer : private QTcpServer {
    class Connection;

public:
    // Times are in milliseconds. A game lets go of its idle connections long before this does, so it never writes on
    // one that is just being closed.
    struct Bounds {
        size_t connections = 400;
        qint64 body = 1 << 20;
        int request = 30'000; // from its first byte to its last
        int answer = 60'000;  // until it has been taken
        int idle = 180'000;
    };

    // Who waits for an answer. Once they have hung up, all this does nothing.
    class Asker {
    public:
        explicit Asker(Connection& connection);

        void answer(const HttpAnswer& answer) const;
        void hangUp(const QByteArray& lastWords = {}) const;
        bool isWaiting() const;
        QTcpSocket* takeSocket() const; // with the request for a WebSocket still unread; null if they have hung up

    private:
        QPointer<Connection> connection;
    };
    using Handler = std::function<void(const HttpQuestion&, const Asker&)>;

    explicit HttpServer(Handler handler) : HttpServer(std::move(handler), Bounds()) {}
    HttpServer(Handler handler, const Bounds& bounds);

    Result<quint16> open(quint16 port = 0); // on loopback; 0: a free one. Answers the port

private:
    void incomingConnection(qintptr descriptor) override;
    bool dropWhoWaitsLongest();

    const Handler handler;
    const Bounds bounds;
    std::vector<Connection*> connections;
};
