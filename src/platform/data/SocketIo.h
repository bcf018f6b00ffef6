// socket.io's packets as they travel in the text frames of a WebSocket, for engine.io 3 and 4 and for both ends.
#pragma once

#include "platform/data/Value.h"

#include <optional>

namespace socketio {

struct Packet {
    // The first four are the engine's and have no namespace. `Other` is well formed and of no use here: binary events.
    enum Kind { Open, Close, Ping, Pong, Connect, Disconnect, Event, Acknowledgement, Refusal, Other };

    Kind kind;
    QString space = "/";
    Value data;     // of an event: its name, then its arguments; of a ping and its pong: a text
    qint64 id = -1; // of an event that asks for an acknowledgement, and of that acknowledgement
};

std::optional<Packet> read(const QString& frame); // none if it makes no sense
QString write(const Packet& packet);

// An argument that is missing isn't sent.
Packet event(const QString& space, const QString& name, const Value& argument, qint64 id = -1);

} // namespace socketio
