/*
 * Sends events to the connected peers of a namespace and keeps the alarm for the next look. Both
 * send methods write the frame once and hand the same text to postToAll.
 */
#include "server/SocketService.h"

#include "platform/data/SocketIo.h"

namespace server {

void SocketService::sendToAll(const QString& event, const Value& argument,
                              const std::function<bool(const Peer&)>& chosen)
{
    postToAll(socketio::write(socketio::event(space, event, argument)), chosen);
}

void SocketService::sendOnChannel(const QString& channel, const QString& event, const Value& argument,
                                  const std::function<bool(const Peer&)>& chosen)
{
    socketio::Packet packet = socketio::event(space, event, channel);
    packet.data.push(argument);
    postToAll(socketio::write(packet), chosen);
}

void SocketService::lookAgainIn(qint64 milliseconds)
{
    // The timer counts in int: a time already past becomes 0, and one too long is cut to the
    // maximum.
    const int wait = int(std::clamp<qint64>(milliseconds, 0, std::numeric_limits<int>::max()));
    // With 5000 ms left, a wish for 2000 restarts the alarm and one for 9000 changes nothing.
    if (!alarm.isActive() || alarm.remainingTime() > wait)
        alarm.start(wait);
}

void SocketService::postToAll(const QString& frame, const std::function<bool(const Peer&)>& chosen)
{
    for (Peer* peer : present)
        if (!chosen || chosen(*peer))
            peer->post(frame);
}

std::map<QString, SocketServiceMaker>& socketServiceMakers()
{
    static std::map<QString, SocketServiceMaker> makers;
    return makers;
}

} // namespace server
