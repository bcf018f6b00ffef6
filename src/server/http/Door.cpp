#include "server/http/Door.h"

#include "platform/data/Json.h"
#include "server/http/Gate.h"

#include <QHttpServerRequest>

namespace server {
namespace {

bool fits(const QString& pattern, const QString& name)
{
    return pattern.endsWith(u'*') ? name.startsWith(pattern.chopped(1)) : name == pattern;
}

bool concerns(const QString& pattern, const Request& request)
{
    return fits(pattern, request.name) || fits(pattern, request.path) || pattern == request.target;
}

} // namespace

Door::Door(Game& game, const ServerOptions& options)
    : sockets(game, options.heartbeat), game(game), shelf(options.contentFolder)
{
    connect(this, &Door::newWebSocketConnection, this, [this] {
        while (hasPendingWebSocketConnections())
            sockets.admit(nextPendingWebSocketConnection());
    });
}

Answer Door::serve(const Request& request)
{
    sockets.noteChange();
    return route(request, game, shelf);
}

quint16 Door::open(quint16 port)
{
    auto gate = std::make_unique<Gate>();
    if (!gate->listen(QHostAddress::LocalHost, port))
        return 0;
    bind(gate.get()); // which makes it a child
    return gate.release()->serverPort();
}

void Door::tamper(const QString& name, Tampering tampering)
{
    tamperings.emplace(tamperings.begin(), name, std::move(tampering));
}

void Door::restore(const QString& name)
{
    std::erase_if(tamperings, [&](const auto& tampering) { return tampering.first == name; });
}

int Door::heldCount()
{
    // A sender's hanging up may be waiting to be noticed.
    std::erase_if(held, [](const auto& call) {
        const QPointer<QTcpSocket>& socket = call.second;
        if (socket && socket->state() == QTcpSocket::ConnectedState)
            socket->waitForReadyRead(0);
        return !socket || socket->state() != QTcpSocket::ConnectedState;
    });
    return int(held.size());
}

void Door::releaseHeld()
{
    for (const auto& [request, socket] : std::exchange(held, {}))
        if (socket)
            send(serve(request), *socket);
}

std::vector<Value> Door::recorded(const QString& name) const
{
    std::vector<Value> found;
    for (const Request& request : recording)
        if (concerns(name, request))
            found.push_back((name == request.target ? request.sentArguments : request.arguments).copy());
    return found;
}

QStringList Door::heardSince(int count) const
{
    QStringList lines;
    for (size_t index = size_t(count); index < recording.size(); ++index)
        lines << recording[index].name + ' ' + json::write(recording[index].arguments);
    return lines;
}

// In one piece and at once: a head sent alone would wait for its acknowledgement.
void Door::send(const Answer& answer, QTcpSocket& socket)
{
    socket.setSocketOption(QTcpSocket::LowDelayOption, true);
    socket.write(answer.head() + answer.body);
    socket.flush();
}

// A request that is answered with false isn't upgraded to a WebSocket either.
bool Door::handleRequest(const QHttpServerRequest& incoming, QTcpSocket* socket)
{
    Gate::requestIsWhole(*socket);
    if (!comesFromThisMachine(incoming.value("Host"), incoming.value("Origin"))) {
        send(Answer::web(Refusal{"This server answers the game on this machine only.", 403}), *socket);
        return false;
    }

    Request request{.path = incoming.url().path(),
                    .range = incoming.value("Range"),
                    .bearerToken = QString::fromLatin1(incoming.value("Authorization")).section("Bearer ", -1)};
    request.readBody(incoming.body());
    if (isRecording)
        recording.push_back(request);

    const bool isUpgrade = incoming.value("Upgrade").toLower() == "websocket";
    for (const auto& [name, tampering] : tamperings)
        if (concerns(name, request)) {
            tampering(request, *socket);
            return !isUpgrade;
        }
    if (isUpgrade)
        return upgrade(incoming.url(), *socket);
    const Answer answer = serve(request);
    if (incoming.method() == QHttpServerRequest::Method::Head)
        socket->write(answer.head());
    else
        send(answer, *socket);
    return true;
}

// The HTTP server hands the connection over if nothing is written to it.
bool Door::upgrade(const QUrl& address, QTcpSocket& socket)
try {
    sockets.checkUpgrade(address);
    socket.setSocketOption(QTcpSocket::LowDelayOption, true);
    return true;
} catch (const Refusal& refusal) {
    send(Answer::web(refusal), socket);
    return false;
}

} // namespace server
