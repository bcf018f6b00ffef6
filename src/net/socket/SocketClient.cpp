/*
 * Keeps one Socket.IO connection to one space of a server, and joins it again after a loss.
 * `SocketClient` is a thin front; its `Link` owns the wire, the subscriptions, the waiting events
 * and the awaited acknowledgements. `open` makes a wire, whose packets come to `receive`; the
 * server's Connect leads to `join`, which sends what has waited. A lost wire goes through `lose`,
 * which plans the next `open`, while a refusal or the server's own disconnect ends the link
 * without a new try. Handlers may call back into the client at any point, which shapes the order
 * of many steps.
 */
#include "net/socket/SocketClient.h"

#include "net/socket/SocketWire.h"
#include "platform/io/HttpClient.h"
#include "platform/time/Scope.h"

using socketio::Packet;

namespace {

constexpr size_t mostWaitingEvents = 256;

QUrl socketServerOf(const QString& address)
{
    QUrl server(address);
    server.setScheme(server.scheme() == "https" || server.scheme() == "wss" ? "wss" : "ws");
    return server;
}

} // namespace

// Whoever calls a handler holds the link meanwhile, and asks `isJoined` before it touches the wire again.
struct SocketClient::Link : std::enable_shared_from_this<Link> {
    struct Subscription {
        QString event;
        Handler handler;
        // Counted from 0 after the event's name, so argument 0 is the packet's `data[1]`.
        int argument;
    };

    Link(SocketClient* client, const QString& address, const Settings& settings)
        : client(client), settings(settings), server(socketServerOf(address)),
          space(server.path().isEmpty() ? "/" : server.path())
    {
    }

    void open()
    {
        if (settings.carriesSecrets && !isSafeForSecrets(server)) {
            // Told a moment later, so that `connect` has returned before the handler runs, and
            // `leave` can still call it off.
            waits.after(0, [this] { tell(client->onError, "The address is not a secure one."); });
            return;
        }
        // The temporary shared pointer keeps the link alive through the whole call, even if a
        // handler destroys the client.
        wire = std::make_unique<SocketWire>(
            server, settings.revision, settings.connectTimeout,
            SocketWire::Listener{[this](const Packet& packet) { shared_from_this()->receive(packet); },
                                 [this](const QString& reason) { shared_from_this()->lose(reason); }});
    }

    void receive(const Packet& packet)
    {
        if (packet.kind == Packet::Open) {
            if (settings.revision != 3 || space != "/") // that one the older server joins unasked
                wire->send({Packet::Connect, space});
            return;
        }
        if (packet.space != space)
            return;
        if (packet.kind == Packet::Connect && !isJoined)
            join();
        else if (packet.kind == Packet::Refusal)
            end(packet.data["message"].orElse(packet.data).toString());
        else if (packet.kind == Packet::Disconnect)
            end("io server disconnect");
        else if (packet.kind == Packet::Event)
            deliver(packet);
        else if (packet.kind == Packet::Acknowledgement)
            acknowledge(packet);
    }

    // What the handler sends, its credentials, goes before what has waited.
    void join()
    {
        isJoined = true;
        attemptsMade = 0;
        wire->noteJoined();
        // Runs as a copy, so the handler may replace `onConnect` or destroy the client while it is
        // running.
        if (const auto connected = client->onConnect)
            connected();
        // Asked again because the handler may have disconnected, which leaves no wire to send on.
        if (isJoined)
            for (const Packet& packet : std::exchange(waiting, {}))
                wire->send(packet);
    }

    // A handler that is removed meanwhile no longer runs; one that is added waits for the next event.
    void deliver(const Packet& packet)
    {
        // The numbers are gathered first, because a handler may add or remove subscriptions, and
        // erasing the current one would break a loop over the map.
        std::vector<int> concerned;
        for (const auto& [number, subscription] : subscriptions)
            if (packet.data[0] == subscription.event)
                concerned.push_back(number);
        // Each number is looked up again and its handler copied, so that a handler can take itself
        // off while it runs.
        for (const int number : concerned)
            if (const auto found = subscriptions.find(number); found != subscriptions.end())
                Handler(found->second.handler)(packet.data[1 + found->second.argument]);
        if (packet.id >= 0 && isJoined)
            wire->send({Packet::Acknowledgement, space, Value::list(), packet.id});
    }

    void acknowledge(const Packet& packet)
    {
        // Taken out before it is called, so it runs once at most.
        if (const auto awaited = acknowledgements.extract(packet.id))
            awaited.mapped()(packet.data[0]);
    }

    // The next attempt is planned first, so that a handler can call it off.
    void lose(const QString& reason)
    {
        if (settings.attempts == unlimited || attemptsMade < settings.attempts) {
            // The wait grows with each failure: with a delay of 1000, the third attempt comes
            // after 3000, unless `longestDelay` is less. Joining sets the count back to 0.
            const qint64 delay = qint64(++attemptsMade) * settings.delay;
            waits.after(int(std::min<qint64>(delay, settings.longestDelay)), [this] { open(); });
        }
        end(reason);
    }

    // `cutWire` runs before the handler is told, so a handler that calls `connect` finds no wire
    // in its way.
    void end(const QString& reason) { tell(cutWire() ? client->onDisconnect : client->onError, reason); }

    // Answers whether a connection stood.
    bool cutWire()
    {
        wire.reset();
        // If the link never joined, the awaited acknowledgements belong to events that still wait,
        // and these go out with the next join.
        if (isJoined)
            acknowledgements.clear();
        return std::exchange(isJoined, false);
    }

    bool leave()
    {
        // Calls off a planned attempt, which would otherwise open the connection again.
        waits.clear();
        waiting.clear();
        acknowledgements.clear();
        if (isJoined)
            wire->send({Packet::Disconnect, space});
        return cutWire();
    }

    static void tell(std::function<void(const QString&)> handler, const QString& words)
    {
        if (handler)
            handler(words);
    }

    SocketClient* const client;
    const Settings settings;
    const QUrl server;
    const QString space;

    std::unique_ptr<SocketWire> wire;
    // While this is true there is a wire; `cutWire` ends both together.
    bool isJoined = false;
    int attemptsMade = 0;
    Scope waits;

    std::map<int, Subscription> subscriptions;
    int lastSubscription = 0;
    std::vector<Packet> waiting;
    std::map<qint64, Handler> acknowledgements;
    qint64 lastAcknowledgement = 0;
};

SocketClient::SocketClient(const QString& address, const Settings& settings)
    : link(std::make_shared<Link>(this, address, settings))
{
}

SocketClient::~SocketClient()
{
    link->leave();
    // A `deliver` that is still running holds the link, and finds no further handlers to call for
    // the client that is gone.
    link->subscriptions.clear();
}

void SocketClient::connect()
{
    // The wire exists from the first try on, so a second call while connecting changes nothing.
    // Between two attempts there is none, and then this tries at once.
    if (link->wire)
        return;
    link->waits.clear();
    link->attemptsMade = 0;
    link->open();
}

void SocketClient::disconnect()
{
    if (link->leave())
        Link::tell(onDisconnect, "io client disconnect");
}

bool SocketClient::connected() const
{
    return link->isJoined;
}

int SocketClient::on(const QString& event, Handler handler, int argument)
{
    link->subscriptions[++link->lastSubscription] = {event, std::move(handler), argument};
    return link->lastSubscription;
}

void SocketClient::off(int subscription)
{
    link->subscriptions.erase(subscription);
}

void SocketClient::send(const QString& event, const Value& argument, Handler acknowledged)
{
    // With 256 events waiting, a further one is dropped together with its `acknowledged`, which
    // then never runs.
    if (!link->isJoined && link->waiting.size() >= mostWaitingEvents)
        return;
    // Ids begin at 1; -1 marks an event that wants no acknowledgement.
    const qint64 id = acknowledged ? ++link->lastAcknowledgement : -1;
    if (acknowledged)
        link->acknowledgements[id] = std::move(acknowledged);
    // An event that has to wait takes a copy of its argument, so what the caller changes later
    // doesn't get into it.
    if (link->isJoined)
        link->wire->send(socketio::event(link->space, event, argument, id));
    else
        link->waiting.push_back(socketio::event(link->space, event, argument.copy(), id));
}
