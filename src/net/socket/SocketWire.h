// One engine.io connection of a client, from its opening to its loss: the WebSocket and its heartbeat, in real time.
#pragma once

#include "platform/data/SocketIo.h"
#include "platform/time/Clock.h"

#include <QTimer>
#include <QWebSocket>

class SocketWire {
public:
    // Each runs as an event of its own, and may destroy the wire. After `lost` nobody is called.
    struct Listener {
        std::function<void(const socketio::Packet&)> received; // the opening, and what belongs to a namespace
        std::function<void(const QString& reason)> lost;
    };

    SocketWire(const QUrl& server, int revision, int connectTimeout, Listener listener);
    ~SocketWire();

    void send(const socketio::Packet& packet);
    // Until then the time for connecting runs, and the wire counts as an errand.
    void noteJoined();

    // For whoever turns the clock by hand: every joined wire is an errand until its server has dealt with all that
    // was sent to it, and what it had to say has arrived.
    static bool anyIsJoined();
    static void catchUpAll();

private:
    template <class Sender, class Signal, class Slot>
    void listen(Sender* sender, Signal signal, Slot slot);
    void receive(const QString& frame);
    void passOverAddress();
    void beginHeartbeat(const Value& handshake);
    void catchUp();
    void lose(const QString& reason);

    const int revision;
    const Listener listener;
    QWebSocket socket;
    QTimer deadline, nextAddress, pings;
    int longestSilence = 0;
    bool isJoined = false, isLost = false, hasSentSinceCatchUp = false;
    Clock::Errand errand = Clock::instance().beginErrand();
    QObject receiver; // the last member, so that it is deaf before the others go
};
