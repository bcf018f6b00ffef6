#include "server/http/Door.h"

#include "platform/data/Json.h"

#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QTcpSocket>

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

QString lineOf(const Request& request)
{
    return request.name + ' ' + json::write(request.arguments);
}

} // namespace

bool comesFromThisMachine(const QByteArray& host, const QByteArray& origin)
{
    static const QRegularExpression loopback(R"(\A(127\.0\.0\.1|localhost|\[::1\])(:\d{1,5})?\z)",
                                             QRegularExpression::CaseInsensitiveOption);
    return loopback.match(QString::fromLatin1(host)).hasMatch() && (origin.isEmpty() || origin == "http://" + host);
}

Door::Door(Game& game, const ServerOptions& options)
    : sockets(game, options.heartbeat), game(game), shelf(options.contentFolder),
      upgrades({}, QWebSocketServer::NonSecureMode),
      http([this](const HttpQuestion& question, const Asker& asker) { hear(question, asker); })
{
    game.beforeOthers = [this] { saveServed(); };
    endOfMoment.setSingleShot(true);
    endOfMoment.callOnTimeout([this] { saveServed(); });
    QObject::connect(&upgrades, &QWebSocketServer::newConnection, &upgrades, [this] {
        while (QWebSocket* socket = upgrades.nextPendingConnection()) {
            giveItsConnection(*socket);
            sockets.admit(std::unique_ptr<QWebSocket>(socket));
        }
    });
}

void Door::serve(const Request& request, const Answering& answer)
{
    constexpr size_t mostOfAMoment = 100;
    sockets.noteChange();
    try {
        served.push_back({request, answer, route(request, game, shelf)});
    } catch (const MissingDigest& missing) {
        return awaitDigest(missing, request, answer, &Door::serve);
    } catch (const ShareLost&) {
        served.push_back({request, answer, {}});
        return saveServed();
    }
    if (!game.hasUnsaved() || served.size() == mostOfAMoment)
        saveServed();
    else if (!endOfMoment.isActive())
        endOfMoment.start(0);
}

// One request that fills the disk must not undo the others, so if they can't be saved together, each tries by itself.
void Door::saveServed()
{
    endOfMoment.stop();
    const bool isSaved = game.saveRequests();
    for (const auto& [request, answer, words] : std::exchange(served, {}))
        isSaved ? answer(words) : serveAlone(request, answer);
}

void Door::serveAlone(const Request& request, const Answering& answer)
{
    saveServed(); // which may have gone on while this one's password was checked
    Answer words;
    try {
        const QScopedValueRollback alone(game.isAlone, true);
        words = route(request, game, shelf);
    } catch (const MissingDigest& missing) {
        return awaitDigest(missing, request, answer, &Door::serveAlone);
    }
    answer(words);
}

void Door::awaitDigest(const MissingDigest& missing, const Request& request, const Answering& answer, Serving next)
{
    if (!game.passwords.provide(missing, [=, this] { (this->*next)(request, answer); }))
        answer(refusalOf(request, {"Too many are logging in right now. Please try again in a moment.", 429}));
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
    std::erase_if(held, [](const auto& call) { return !call.second.isWaiting(); });
    return int(held.size());
}

void Door::releaseHeld()
{
    for (const auto& [request, asker] : std::exchange(held, {}))
        serve(request, std::bind_front(&Asker::answer, asker));
}

bool Door::releaseOldest(const std::function<void(const Answer&, const Asker&)>& send)
{
    if (heldCount() == 0)
        return false;
    const auto [request, asker] = held.front();
    held.erase(held.begin());
    serve(request, [send, asker](const Answer& answer) { send(answer, asker); });
    return std::ranges::any_of(held,
                               [line = lineOf(request)](const auto& other) { return lineOf(other.first) == line; });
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
        lines << lineOf(recording[index]);
    return lines;
}

void Door::hear(const HttpQuestion& question, const Asker& asker)
{
    if (!comesFromThisMachine(question["Host"], question["Origin"]))
        return asker.answer(webAnswer(Refusal{"This server answers the game on this machine only.", 403}));

    const QUrl address(QString::fromUtf8(question.address));
    Request request{.path = address.path(),
                    .range = question["Range"],
                    .knownTags = question["If-None-Match"],
                    .bearerToken = QString::fromLatin1(question["Authorization"]).section("Bearer ", -1)};
    request.readBody(question.body);
    if (isRecording)
        recording.push_back(request);

    for (const auto& [name, tampering] : tamperings)
        if (concerns(name, request))
            return tampering(request, asker);
    if (question.wantsWebSocket())
        upgrade(address, asker);
    else
        serve(request, std::bind_front(&Asker::answer, asker));
}

QList<QTcpSocket*> Door::handshakes() const
{
    return upgrades.findChildren<QTcpSocket*>(Qt::FindDirectChildrenOnly);
}

// Qt's sockets use the connection that they were made from, but don't own it.
void Door::giveItsConnection(QWebSocket& owner)
{
    for (QTcpSocket* socket : handshakes())
        if (socket->peerPort() == owner.peerPort()) {
            QObject::disconnect(socket, &QTcpSocket::disconnected, socket, &QTcpSocket::deleteLater);
            socket->setParent(&owner);
        }
}

// Qt has no patience of its own with a connection that it is handed.
void Door::upgrade(const QUrl& address, const Asker& asker)
try {
    constexpr int longestHandshake = 5'000;
    sockets.checkUpgrade(address, handshakes().size());
    if (QTcpSocket* socket = asker.takeSocket()) {
        socket->setParent(&upgrades);
        QObject::connect(socket, &QTcpSocket::disconnected, socket, &QTcpSocket::deleteLater);
        QTimer::singleShot(longestHandshake, socket, [this, socket] {
            if (handshakes().contains(socket))
                socket->abort();
        });
        upgrades.handleConnection(socket);
    }
} catch (const Refusal& refusal) {
    asker.answer(webAnswer(refusal));
}

} // namespace server
