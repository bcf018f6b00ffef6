#include "platform/io/HttpServer.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QTcpSocket>
#include <QTimer>

#include <algorithm>

#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr qint64 readAhead = 64 << 10; // more than a head may have
constexpr int farewell = 5'000;

HttpAnswer turningAway(int status)
{
    const char* const reason = status == 408   ? "That request took too long."
                               : status == 413 ? "That request is too large."
                               : status == 431 ? "That request's head is too large."
                                               : "That is no request.";
    return {.status = status, .body = reason};
}

} // namespace

QByteArray HttpAnswer::head() const
{
    constexpr int notModified = 304; // the length would be that of what the asker has
    return "HTTP/1.1 " + QByteArray::number(status) + (status < 400 ? " OK" : " Refused") +
           "\r\nContent-Type: " + type + "\r\n" +
           (status == notModified ? "" : "Content-Length: " + QByteArray::number(body.size()) + "\r\n") + moreHeaders +
           "\r\n";
}

class HttpServer::Connection : public QObject {
public:
    Connection(HttpServer& server, qintptr descriptor) : QObject(&server), server(server)
    {
        socket->setReadBufferSize(readAhead);
        socket->setSocketDescriptor(descriptor);
        socket->setSocketOption(QTcpSocket::LowDelayOption, true);
        connect(socket, &QTcpSocket::readyRead, this, &Connection::goOn);
        connect(socket, &QTcpSocket::bytesWritten, this, &Connection::onTaken);
        connect(socket, &QTcpSocket::disconnected, this, &Connection::end);
        patience.setSingleShot(true);
        patience.callOnTimeout(this, &Connection::onTimeout);
        listen();
    }

    bool isServing() const { return state == Serving; }
    qint64 quietFor() const { return quiet.elapsed(); }

    // A sender's hanging up may be waiting to be noticed.
    bool isAwaited()
    {
        if (state == Serving && socket->state() == QTcpSocket::ConnectedState)
            socket->waitForReadyRead(0);
        return state == Serving;
    }

    // In one piece and at once: a head sent alone would wait for its acknowledgement.
    void answer(HttpAnswer answer)
    {
        if (state != Serving)
            return;
        if (isLast)
            answer.moreHeaders += "Connection: close\r\n";
        state = Sending; // first, since writing may show that they have hung up
        socket->write(wantsHeadOnly ? answer.head() : answer.head() + answer.body);
        socket->flush();
        if (socket->bytesToWrite() > 0)
            patience.start(server.bounds.answer);
        onTaken();
    }

    void hangUp(const QByteArray& lastWords)
    {
        if (state != Serving)
            return;
        state = Leaving;
        patience.start(farewell);
        socket->write(lastWords);
        socket->disconnectFromHost();
    }

    QTcpSocket* release()
    {
        if (state != Serving)
            return nullptr;
        socket->disconnect(this);
        socket->setParent(nullptr);
        socket->setReadBufferSize(0);
        forget();
        return socket;
    }

    void end()
    {
        if (state == Gone)
            return;
        forget();
        socket->abort();
    }

private:
    enum State { Listening, Serving, Sending, Leaving, Gone };

    void listen()
    {
        state = Listening;
        reader.reset();
        quiet.start();
        patience.start(server.bounds.idle);
        if (socket->bytesAvailable() > 0)
            QMetaObject::invokeMethod(this, &Connection::goOn, Qt::QueuedConnection);
    }

    void goOn()
    {
        if (state == Leaving)
            socket->skip(socket->bytesAvailable());
        if (isReading)
            return; // an answer came at once: the loop below goes on
        const QScopedValueRollback reading(isReading, true);
        while (state == Listening && hasWholeRequest())
            serve();
    }

    bool hasWholeRequest()
    {
        const QByteArray arrived = socket->peek(readAhead);
        if (arrived.isEmpty())
            return false;
        const bool isNew = !reader;
        if (isNew)
            reader = std::make_unique<HttpReader>(server.bounds.body);
        const bool hadHead = reader->hasHead();
        socket->skip(reader->read(arrived));
        if (reader->fault())
            turnAway(reader->fault());
        else if (!reader->isWhole() && reader->hasHead() && !hadHead && reader->question["Expect"] == "100-continue")
            socket->write("HTTP/1.1 100 Continue\r\n\r\n");
        if (isNew && !reader->isWhole() && state == Listening)
            patience.start(server.bounds.request);
        return state == Listening && reader->isWhole();
    }

    void serve()
    {
        const HttpQuestion question = std::move(reader->question);
        state = Serving;
        patience.stop();
        wantsHeadOnly = question.method == "HEAD";
        isLast = !reader->keepsConnection() || question.wantsWebSocket();
        server.handler(question, Asker(*this));
    }

    void turnAway(int status)
    {
        state = Serving;
        wantsHeadOnly = false;
        isLast = true;
        answer(turningAway(status));
    }

    void onTaken()
    {
        if (state == Sending && socket->bytesToWrite() == 0)
            isLast ? leave() : listen();
    }

    // Closing on a sender who still writes would lose them the answer. So what they write is thrown away for a while.
    void leave()
    {
        state = Leaving;
        ::shutdown(int(socket->socketDescriptor()), SHUT_WR);
        patience.start(farewell);
        goOn();
    }

    void onTimeout()
    {
        if (state == Listening && reader)
            turnAway(408);
        else
            end();
    }

    void forget()
    {
        state = Gone;
        patience.stop();
        std::erase(server.connections, this);
        deleteLater();
    }

    HttpServer& server;
    QTcpSocket* const socket = new QTcpSocket(this);
    State state = Listening;
    std::unique_ptr<HttpReader> reader; // while a request arrives, and until it is answered
    bool wantsHeadOnly = false, isLast = false, isReading = false;
    QTimer patience;
    QElapsedTimer quiet;
};

HttpServer::Asker::Asker(Connection& connection) : connection(&connection) {}

void HttpServer::Asker::answer(const HttpAnswer& answer) const
{
    if (connection)
        connection->answer(answer);
}

void HttpServer::Asker::hangUp(const QByteArray& lastWords) const
{
    if (connection)
        connection->hangUp(lastWords);
}

bool HttpServer::Asker::isWaiting() const
{
    return connection && connection->isAwaited();
}

QTcpSocket* HttpServer::Asker::takeSocket() const
{
    return connection ? connection->release() : nullptr;
}

HttpServer::HttpServer(Handler handler, const Bounds& bounds) : handler(std::move(handler)), bounds(bounds)
{
    // Qt stops accepting when the process has no file left to open.
    connect(this, &QTcpServer::acceptError, this, [this] {
        dropWhoWaitsLongest();
        QTimer::singleShot(100, this, &QTcpServer::resumeAccepting);
    });
}

Result<quint16> HttpServer::open(quint16 port)
{
    if (!listen(QHostAddress::LocalHost, port))
        return Failure{errorString()};
    return serverPort();
}

void HttpServer::incomingConnection(qintptr descriptor)
{
    if (connections.size() < bounds.connections || dropWhoWaitsLongest())
        connections.push_back(new Connection(*this, descriptor));
    else
        ::close(int(descriptor));
}

// Of those that don't wait for us. So nobody shuts out others by connecting and saying nothing.
bool HttpServer::dropWhoWaitsLongest()
{
    Connection* quietest = nullptr;
    for (Connection* connection : connections)
        if (!connection->isServing() && (!quietest || connection->quietFor() > quietest->quietFor()))
            quietest = connection;
    if (quietest)
        quietest->end();
    return quietest;
}
