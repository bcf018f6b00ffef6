// What a service needs that speaks socket.io. It is one object that lives with the server, on the server's thread:
//
//     class Bell final : public SocketService {
//         void onEvent(Peer& peer, const QString& event, const Value& argument, Call& call) override
//         {
//             if (event == "enter") // {id, session_key}
//                 peer.characterId = call.player(argument["id"], argument["session_key"]).id;
//             else if (event == "ring")
//                 sendToAll("rung", call.character(peer.characterId).state["name"]);
//         }
//     };
//     const SocketNamespace<Bell> bell("/bell");
//
// Each hook runs as one transaction, and what it sends leaves only when that is on disk. A refusal undoes the
// transaction, drops what was to be sent, and goes to `onRefusal`. It doesn't undo what the service has changed in
// itself or in a peer: check first, and save first what it then goes by (`Store::apart`).
#pragma once

#include "server/Call.h"
#include "server/Claim.h"
#include "server/Refusal.h"

#include <QTimer>

#include <functional>

namespace server {

// One client in one namespace.
class Peer {
public:
    virtual void send(const QString& event, const Value& argument = {}) = 0;
    virtual void dismiss() = 0; // the client doesn't come back by itself; `onLeave` follows

    int characterId = 0;           // for the service to set, once the peer has proved it
    bool saidGoodbye = false;      // in `onLeave`: it has left by itself, and didn't just fall silent
    Value notes = Value::record(); // whatever else the service remembers of it

protected:
    ~Peer() = default;

private:
    friend class SocketService;
    virtual void post(const QString& frame) = 0;
};

class SocketService {
public:
    virtual ~SocketService() = default;

    virtual void onEvent(Peer& peer, const QString& event, const Value& argument, Call& call) = 0;
    virtual void onRefusal(Peer& peer, const QString& /*event*/, const Refusal&) { peer.dismiss(); }
    // It is no longer among `peers`, and gone afterwards. Nothing can refuse that, so there is no call: what needs one
    // waits for `onChange`, which follows.
    virtual void onLeave(Peer&) {}
    // While anybody is connected: soon after any request or event, and every few seconds for what the clock changes.
    virtual void onChange(Call&) {}
    // Then `onChange` runs even if nobody is connected any more. Of several times the earliest counts.
    void lookAgainIn(qint64 milliseconds);

    // Writes the event once, for all peers or for those that `chosen` picks.
    void sendToAll(const QString& event, const Value& argument, const std::function<bool(const Peer&)>& chosen = {});
    // The same with the channel's name before the argument.
    void sendOnChannel(const QString& channel, const QString& event, const Value& argument,
                       const std::function<bool(const Peer&)>& chosen = {});

    const std::vector<Peer*>& peers() const { return present; }

private:
    friend class Sockets;
    void postToAll(const QString& frame, const std::function<bool(const Peer&)>& chosen);

    QString space;
    std::vector<Peer*> present;
    QTimer alarm;
    bool wasLeft = false; // since its last `onChange`
};

using SocketServiceMaker = std::unique_ptr<SocketService> (*)();
std::map<QString, SocketServiceMaker>& socketServiceMakers(); // by namespace

template <class Kind>
struct SocketNamespace {
    explicit SocketNamespace(const QString& name, const char* file = __builtin_FILE())
    {
        claimName("socket services", name, file);
        socketServiceMakers()[name] = []() -> std::unique_ptr<SocketService> { return std::make_unique<Kind>(); };
    }
};

} // namespace server
