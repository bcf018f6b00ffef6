#include "net/socket/SocketWire.h"

#include "platform/data/Gaps.h"
#include "platform/io/HttpClient.h"

#include <QCoreApplication>
#include <QHostInfo>
#include <QNetworkProxy>
#include <QPointer>
#include <QSslCertificate>
#include <QSslConfiguration>
#include <QUrlQuery>

using socketio::Packet;

namespace {

constexpr quint64 largestSocketMessage = 8 << 20;

std::vector<SocketWire*> joinedWires;

QUrl engineAddress(QUrl server, int revision)
{
    QUrlQuery query(server);
    query.addQueryItem("EIO", QString::number(revision));
    query.addQueryItem("transport", "websocket");
    server.setPath("/socket.io/");
    server.setQuery(query);
    return server;
}

// The same vouch for secure servers as with requests. There may be so many that they are read only once.
QSslConfiguration trust()
{
    static QString readFrom;
    static QList<QSslCertificate> vouching;
    QSslConfiguration settings = QSslConfiguration::defaultConfiguration();
    if (const QString file = qEnvironmentVariable("SSL_CERT_FILE"); !file.isEmpty()) {
        if (std::exchange(readFrom, file) != file)
            vouching = QSslCertificate::fromPath(file);
        settings.setCaCertificates(vouching);
    }
    return settings;
}

// What a server asks for is believed within reason.
int heartbeatTime(const Value& milliseconds, int usual)
{
    return int(std::clamp(milliseconds.orElse(usual).toNumber(), 20.0, 600'000.0));
}

} // namespace

// Queued, so that no handler runs within the socket, which it may destroy.
template <class Sender, class Signal, class Slot>
void SocketWire::listen(Sender* sender, Signal signal, Slot slot)
{
    QObject::connect(sender, signal, &receiver, slot, Qt::QueuedConnection);
}

SocketWire::SocketWire(const QUrl& server, int revision, int connectTimeout, Listener listener)
    : revision(revision), listener(std::move(listener))
{
    socket.setMaxAllowedIncomingFrameSize(largestSocketMessage);
    socket.setMaxAllowedIncomingMessageSize(largestSocketMessage);
    socket.setProxy(proxyFor(server));
    if (server.scheme() == "wss")
        socket.setSslConfiguration(trust());

    const auto broken = [this] { lose(isJoined ? "transport close" : socket.errorString()); };
    listen(&socket, &QWebSocket::textMessageReceived, [this](const QString& frame) { receive(frame); });
    listen(&socket, &QWebSocket::disconnected, broken);
#if QT_VERSION < QT_VERSION_CHECK(6, 5, 0)
    listen(&socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), broken);
#else
    listen(&socket, &QWebSocket::errorOccurred, broken);
#endif
    listen(&socket, &QWebSocket::pong, [this] { hasSentSinceCatchUp ? catchUp() : errand.reset(); });
    listen(&pings, &QTimer::timeout, [this] { send({Packet::Ping}); });
    listen(&deadline, &QTimer::timeout, [this] {
        if (!deadline.isActive()) // else a word has come in between
            lose(isJoined ? "ping timeout" : "The server did not answer in time.");
    });

    listen(&nextAddress, &QTimer::timeout, [this] { passOverAddress(); });

    deadline.setSingleShot(true);
    deadline.start(connectTimeout);
    socket.open(engineAddress(server, revision));
    if (socket.proxy() != QNetworkProxy::NoProxy)
        return; // only the proxy may hear the name
    // Qt leaks an answer whose receiver is gone by then, so this one's is the application.
    QHostInfo::lookupHost(server.host(), qApp, [=, this, wire = QPointer(&receiver)](const QHostInfo& found) {
        if (const int count = int(found.addresses().size()); wire && count > 1)
            nextAddress.start(connectTimeout / (count + 1));
    });
}

SocketWire::~SocketWire()
{
    std::erase(joinedWires, this);
}

// A name's first addresses may swallow everything, as those of IPv6 do in some homes. Qt waits for each of them longer
// than the game does for all, and goes on sooner only by its own slot. The socket within a secure one is the last.
void SocketWire::passOverAddress()
{
    const QList<QAbstractSocket*> lines = socket.findChildren<QAbstractSocket*>();
    if (lines.isEmpty() || lines.last()->state() != QAbstractSocket::ConnectingState)
        return nextAddress.stop();
    QMetaObject::invokeMethod(lines.last(), "_q_abortConnectionAttempt");
}

void SocketWire::send(const Packet& packet)
{
    hasSentSinceCatchUp = true;
    socket.sendTextMessage(socketio::write(packet));
    socket.flush();
}

void SocketWire::noteJoined()
{
    isJoined = true;
    joinedWires.push_back(this);
    errand.reset();
    deadline.start(longestSilence);
}

void SocketWire::receive(const QString& frame)
{
    if (isLost)
        return;
    std::optional<Packet> packet = socketio::read(frame);
    if (!packet)
        return lose("parse error");
    packet->data = withoutGaps(packet->data);
    if (isJoined)
        deadline.start(longestSilence);

    switch (packet->kind) {
    case Packet::Close: return lose("transport close");
    case Packet::Ping: return send({.kind = Packet::Pong, .data = packet->data});
    case Packet::Pong:
    case Packet::Other: return;
    case Packet::Open: beginHeartbeat(packet->data); [[fallthrough]];
    default: Clock::instance().runEvent([received = listener.received, &packet] { received(*packet); });
    }
}

// In revision 3 the client pings, in 4 the server.
void SocketWire::beginHeartbeat(const Value& handshake)
{
    const int interval = heartbeatTime(handshake["pingInterval"], 25'000);
    longestSilence = interval + heartbeatTime(handshake["pingTimeout"], 20'000);
    if (revision == 3)
        pings.start(interval);
}

void SocketWire::lose(const QString& reason)
{
    if (std::exchange(isLost, true))
        return;
    const Clock::Errand held = std::move(errand);
    Clock::instance().runEvent([lost = listener.lost, reason] { lost(reason); });
}

bool SocketWire::anyIsJoined()
{
    return !joinedWires.empty();
}

void SocketWire::catchUpAll()
{
    for (SocketWire* wire : joinedWires)
        if (!wire->errand)
            wire->catchUp();
}

// The WebSocket's own ping, which is answered in its turn.
void SocketWire::catchUp()
{
    errand = Clock::instance().beginErrand();
    hasSentSinceCatchUp = false;
    socket.ping();
    socket.flush();
}
