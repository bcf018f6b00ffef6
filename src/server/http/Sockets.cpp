/*
 * Reads socket.io packets from WebSockets, hands their events to the service of the packet's
 * namespace, and writes back what the services send. A Connection holds one socket with its
 * timers, and a Member for each service it has joined; services know the member as a Peer. What a
 * peer sends goes into one shared outbox and reaches the sockets only in dispatch(), so a refused
 * call can take its parcels back. Code that lets a service speak must therefore end in dispatch().
 * Services look at the game shortly after a noted change, and regularly while somebody is
 * connected.
 */
#include "server/http/Sockets.h"

#include "server/Sessions.h"

#include <QUrlQuery>

namespace server {

using socketio::Packet;

namespace {

// In milliseconds. The second is also the wait before a service whose look was refused tries
// again.
constexpr int lookAfterChange = 50, lookRegularly = 5'000;
constexpr qint64 longestBacklog = 4 << 20; // of bytes that a client doesn't take

// A missing or garbled number gives 0, which checkUpgrade() refuses.
int engineRevisionOf(const QUrl& address)
{
    return QUrlQuery(address).queryItemValue("EIO").toInt();
}

} // namespace

// The service's present list and parcels in the outbox point at a member, so it may only be
// destroyed through leave(), which clears both.
struct Sockets::Member final : Peer {
    Member(Sockets& sockets, Connection& connection, SocketService& service)
        : sockets(sockets), connection(connection), service(service)
    {
    }

    void send(const QString& event, const Value& argument) override
    {
        post(socketio::write(socketio::event(service.space, event, argument)));
    }
    void post(const QString& frame) override { sockets.outbox.push_back({&connection, frame}); }
    void dismiss() override
    {
        // The member lives on until dispatch() has written this frame and calls leave(), so a
        // service may dismiss a peer in the middle of its own work.
        sockets.outbox.push_back({&connection, socketio::write({Packet::Disconnect, service.space}), this});
    }

    Sockets& sockets;
    Connection& connection;
    SocketService& service;
};

// Parcels, members and the listeners in admit() keep its address, which holds because connections
// are in a std::list.
struct Sockets::Connection {
    void writeFrame(const QString& frame)
    {
        socket->sendTextMessage(frame);
        socket->flush();
        // Dropping at once would pull the connection from under the caller, such as the loop in
        // dispatch(); a timer of zero does it from the event loop.
        if (isClogged())
            deadline.start(0);
    }
    bool isClogged() const { return socket->bytesToWrite() > longestBacklog; }
    void write(const Packet& packet) { writeFrame(socketio::write(packet)); }

    Member* memberIn(const QString& space)
    {
        const auto found = std::ranges::find_if(members, [&](Member& member) { return member.service.space == space; });
        return found == members.end() ? nullptr : &*found;
    }

    // Queued, so that nothing runs within the socket, which may be dropped.
    template <class Sender, class Signal, class Slot>
    void listen(Sender* sender, Signal signal, Slot slot)
    {
        // The receiver is the context of each listener: when it is destroyed, calls still queued
        // for it are discarded.
        QObject::connect(sender, signal, &receiver, slot, Qt::QueuedConnection);
    }

    std::unique_ptr<QWebSocket> socket;
    int revision = 0;
    std::list<Member> members;
    QTimer deadline, pings;
    QObject receiver; // the last member, so that it is deaf before the others go
};

Sockets::Sockets(Game& game, const Heartbeat& heartbeat) : game(game), heartbeat(heartbeat)
{
    for (const auto& [space, make] : socketServiceMakers()) {
        SocketService& service = *(services[space] = make());
        service.space = space;
        service.alarm.setSingleShot(true);
        service.alarm.setTimerType(Qt::PreciseTimer);
        // Only this service looks, and tell() merely queues, so the outbox has to be sent here.
        service.alarm.callOnTimeout([this, &service] {
            tell(service);
            dispatch();
        });
    }
    soon.setSingleShot(true);
    soon.callOnTimeout([this] { tellServices(); });
    regularly.callOnTimeout([this] { tellServices(); });
}

// Defined here because the header knows Connection only by name, and the list needs the whole type
// to destroy it.
Sockets::~Sockets() = default;

void Sockets::checkUpgrade(const QUrl& address, size_t handshakesUnderWay) const
{
    require(address.path() == "/socket.io/" || address.path() == "/socket.io", "There is no such page.", 404);
    const int revision = engineRevisionOf(address);
    require(revision == 3 || revision == 4, "This server speaks engine.io 3 and 4.", 400);
    // With 498 connections and 1 handshake under way a request passes; with 499 and 1 it is
    // refused.
    require(connections.size() + handshakesUnderWay < mostConnections, "The server is full.", 503);
}

void Sockets::admit(std::unique_ptr<QWebSocket> socket)
{
    // The unique_ptr must be the only owner; a parent would delete the socket a second time.
    socket->setParent(nullptr);
    socket->setMaxAllowedIncomingFrameSize(largestMessage);
    socket->setMaxAllowedIncomingMessageSize(largestMessage);

    Connection& connection = connections.emplace_back();
    connection.revision = engineRevisionOf(socket->requestUrl());
    connection.socket = std::move(socket);
    connection.listen(connection.socket.get(), &QWebSocket::textMessageReceived,
                      [this, &connection](const QString& frame) { receive(connection, frame); });
    connection.listen(connection.socket.get(), &QWebSocket::disconnected, [this, &connection] { drop(connection); });
    connection.listen(&connection.pings, &QTimer::timeout, [&connection] { connection.write({Packet::Ping}); });
    connection.listen(&connection.deadline, &QTimer::timeout, [this, &connection] {
        // The timeout arrives queued, so a frame may have restarted the deadline meanwhile. A
        // running timer then means that the client is alive, and only a clogged connection is
        // still dropped.
        if (!connection.deadline.isActive() || connection.isClogged())
            drop(connection);
    });
    connection.deadline.setSingleShot(true);
    connection.deadline.start(heartbeat.interval + heartbeat.timeout);
    if (!regularly.isActive())
        regularly.start(lookRegularly);

    // Written directly and not through the outbox, so that it comes before anything that a service
    // sends.
    connection.write({.kind = Packet::Open,
                      .data = Value::record({{"sid", randomHex(20)},
                                             {"upgrades", Value::list()},
                                             {"pingInterval", heartbeat.interval},
                                             {"pingTimeout", heartbeat.timeout},
                                             {"maxPayload", largestMessage}})});
    // In revision 3 the client pings, and is in the first namespace without asking.
    if (connection.revision == 3)
        join(connection, "/");
    else
        connection.pings.start(heartbeat.interval);
}

void Sockets::receive(Connection& connection, const QString& frame)
{
    const std::optional<Packet> packet = socketio::read(frame);
    if (!packet || packet->kind == Packet::Close || connection.isClogged())
        return drop(connection);
    // Any readable frame is a sign of life, not just a ping or pong.
    connection.deadline.start(heartbeat.interval + heartbeat.timeout);

    // Null if the client hasn't joined that namespace; its events and goodbyes there are ignored.
    // The goodbye is marked before leave(), so that onLeave() can tell it from a lost connection.
    Member* member = connection.memberIn(packet->space);
    if (packet->kind == Packet::Ping)
        connection.write({.kind = Packet::Pong, .data = packet->data});
    else if (packet->kind == Packet::Connect)
        join(connection, packet->space);
    else if (packet->kind == Packet::Disconnect && member)
        member->saidGoodbye = true, leave(*member);
    else if (packet->kind == Packet::Event && member)
        handle(*member, *packet);
    dispatch();
}

// The first namespace is there even while no service speaks in it.
void Sockets::join(Connection& connection, const QString& space)
{
    const bool isOlder = connection.revision == 3;
    const auto service = services.find(space);
    if (service == services.end() && space != "/") {
        const Value words = "Invalid namespace";
        return connection.write({Packet::Refusal, space, isOlder ? words : Value::record({{"message", words}})});
    }
    // Joining again adds no second member, but is confirmed once more below.
    if (service != services.end() && !connection.memberIn(space))
        service->second->present.push_back(&connection.members.emplace_back(*this, connection, *service->second));
    connection.write({Packet::Connect, space, isOlder ? Value() : Value::record({{"sid", randomHex(20)}})});
}

void Sockets::handle(Member& member, const Packet& event)
{
    const QString name = event.data[0].toString();
    // onRefusal() runs after run() has cut the outbox back, so what it sends to the peer stays.
    if (const auto refusal = run([&](Call& call) { member.service.onEvent(member, name, event.data[1], call); }))
        member.service.onRefusal(member, name, *refusal);
    else if (event.id >= 0)
        member.post(socketio::write({Packet::Acknowledgement, event.space, Value::list(), event.id}));
    noteChange();
}

void Sockets::leave(Member& member)
{
    // Taken off the list first, so that onLeave() already finds it without this member.
    std::erase(member.service.present, &member);
    member.service.onLeave(member);
    member.service.wasLeft = true;
    // These parcels point at the member that the next line destroys. Plain frames need only the
    // connection and stay.
    std::erase_if(outbox, [&](const Parcel& parcel) { return parcel.dismissed == &member; });
    member.connection.members.remove_if([&](const Member& other) { return &other == &member; });
    noteChange();
}

void Sockets::drop(Connection& connection)
{
    while (!connection.members.empty())
        leave(connection.members.front());
    // Only after the leaving, since onLeave() may have queued more for this connection.
    std::erase_if(outbox, [&](const Parcel& parcel) { return parcel.to == &connection; });
    connection.socket->abort();
    connections.remove_if([&](const Connection& other) { return &other == &connection; });
    if (connections.empty())
        regularly.stop();
    dispatch();
}

void Sockets::dropAll()
{
    while (!connections.empty())
        drop(connections.front());
}

// Gives the refusal, or nothing on success. Other exceptions pass through.
std::optional<Refusal> Sockets::run(const std::function<void(Call&)>& hook)
{
    const size_t parcelsBefore = outbox.size();
    try {
        game.transaction([&](Call& call) { return hook(call), Value(); });
        return {};
    } catch (const Refusal& refusal) {
        // If 3 parcels were waiting and the hook added 2 before it was refused, the outbox is back
        // to those 3.
        outbox.resize(parcelsBefore);
        return refusal;
    }
}

// Somebody's leaving may send more, and takes that peer's further dismissals out of the outbox.
void Sockets::dispatch()
{
    while (!outbox.empty()) {
        // Frames go out up to and including the first dismissal, then that member leaves, and the
        // next round takes the rest. With A, B dismissing, and C, A and B are written before the
        // leaving and C after it.
        const auto dismissal = std::ranges::find_if(outbox, &Parcel::dismissed);
        Member* leaving = dismissal == outbox.end() ? nullptr : dismissal->dismissed;
        const auto end = leaving ? dismissal + 1 : outbox.end();
        for (auto parcel = outbox.begin(); parcel != end; ++parcel)
            parcel->to->writeFrame(rewriteFrame ? rewriteFrame(parcel->frame) : parcel->frame);
        // Erased before leave(), which changes the outbox itself.
        outbox.erase(outbox.begin(), end);
        if (leaving)
            leave(*leaving);
    }
}

void Sockets::noteChange()
{
    // A running timer isn't restarted, so a steady stream of changes can't put the look off.
    if (!soon.isActive())
        soon.start(lookAfterChange);
}

void Sockets::look()
{
    if (soon.isActive())
        tellServices();
}

void Sockets::tellServices()
{
    soon.stop();
    // The exchange stands first so that the flag is cleared whatever the other two say. It gives a
    // service one more look after its last peer has left.
    for (const auto& [space, service] : services)
        if (std::exchange(service->wasLeft, false) || !service->peers().empty() || service->alarm.isActive())
            tell(*service);
    dispatch();
}

void Sockets::tell(SocketService& service)
{
    if (run([&](Call& call) { service.onChange(call); }))
        service.lookAgainIn(lookRegularly);
}

} // namespace server
