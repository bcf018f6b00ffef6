/*
 * Wraps the one socket to the PvP server and remembers who listens to it. Connection events are
 * kept in `callbacks` and passed on by `tell`; all others are subscribed on the socket itself,
 * with their numbers kept in `subscriptions`. The first kind survives a new socket and the second
 * doesn't, so `connect` has to come before `on`, and listeners to server events must be added
 * again after each new connection.
 */
#include "pvp/PvPSocket.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "platform/data/Json.h"

namespace {

// For a server that names none.
constexpr auto developmentAddress = "ws://127.0.0.1:3000/pvp";

constexpr SocketClient::Settings settings{
    .attempts = 30, .delay = 1000, .longestDelay = 5000, .connectTimeout = 10'000};

// These three are raised by the callbacks set in `connect`, not subscribed on the socket by name.
bool concernsConnection(const QString& event)
{
    return event == "connect" || event == "disconnect" || event == "error";
}

void debug(const QString& line)
{
    if (Character.pvp_debug)
        Log::debug("PvP", "[PVP] " + line);
}

// Anybody may read the log.
Value withoutPassword(const Value& payload)
{
    // The mask goes on a copy, because the same payload is still to be sent with its real
    // password.
    return payload.has("password") ? payload.copy().set("password", "***") : payload;
}

} // namespace

void PvPConnection::connect()
{
    if (connected())
        return;
    // The numbers belong to the old socket. If they were kept, `off` would hand them to the new
    // one, where they mean nothing or something else.
    subscriptions.clear();
    const QString address = Character.pvp_socket.isEmpty() ? QString(developmentAddress) : Character.pvp_socket;
    socket = std::make_shared<SocketClient>(address, settings);
    socket->onConnect = [this] {
        debug("socket connected");
        // The server gets "System.auth" before any listener to "connect" can emit something of its
        // own.
        authenticate();
        tell("connect");
    };
    socket->onDisconnect = [this](const QString& reason) {
        debug("socket disconnected: " + reason);
        tell("disconnect", reason);
    };
    socket->onError = [this](const QString& what) {
        debug("socket error: " + what);
        tell("error", what);
    };
    socket->connect();
}

void PvPConnection::disconnect()
{
    // The local pointer keeps the client alive through the call, even if a listener to the
    // disconnection calls `destroy`.
    if (const auto open = socket)
        open->disconnect();
}

void PvPConnection::destroy()
{
    // Emptied before the socket is let go, so nobody is told of anything that its end may bring
    // about.
    callbacks.clear();
    subscriptions.clear();
    socket.reset();
}

// Not by `emit`, whose payloads can be read in the log.
void PvPConnection::authenticate()
{
    debug("auth " + Character.char_id.toString());
    socket->send("System.auth", Value::record({{"character_id", Character.char_id},
                                               {"session_key", Character.sessionkey},
                                               {"ver", Character.build_num}}));
}

void PvPConnection::on(const QString& event, const Scope& scope, Listener listener)
{
    // Without a socket even a connection listener is dropped, not kept for later.
    if (!socket || !listener)
        return;
    off(event, scope);
    Listener guarded = scope.guard(std::move(listener));
    if (concernsConnection(event))
        callbacks.push_back({event, &scope, std::move(guarded)});
    else
        subscriptions[{event, &scope}] = socket->on(event, std::move(guarded));
}

void PvPConnection::off(const QString& event, const Scope& scope)
{
    std::erase_if(callbacks, [&](const Callback& one) { return one.event == event && one.owner == &scope; });
    if (const auto entry = subscriptions.find({event, &scope}); entry != subscriptions.end()) {
        // An entry here means that there is a socket, as both `connect` and `destroy` empty the
        // map whenever the socket changes or goes.
        socket->off(entry->second);
        subscriptions.erase(entry);
    }
}

void PvPConnection::off(const Scope& scope)
{
    std::erase_if(callbacks, [&](const Callback& one) { return one.owner == &scope; });
    std::erase_if(subscriptions, [&](const auto& entry) {
        if (entry.first.second != &scope)
            return false;
        socket->off(entry.second);
        return true;
    });
}

void PvPConnection::emit(const QString& event, const Value& payload)
{
    if (!socket)
        return;
    // Asked here as well as in `debug`, so the payload isn't copied and written out as JSON for a
    // log that is off.
    if (Character.pvp_debug)
        debug("emit " + event + ' ' +
              (payload.isMissing() ? "" : json::write(Value::list({withoutPassword(payload)}))));
    socket->send(event, payload);
}

// Over a copy, since a listener may listen, fall silent, or end the connection.
void PvPConnection::tell(const QString& event, const Value& payload)
{
    for (const Callback& callback : std::vector(callbacks))
        if (callback.event == event)
            callback.listener(payload);
}
