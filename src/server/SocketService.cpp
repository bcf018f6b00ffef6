#include "server/SocketService.h"

#include "platform/data/SocketIo.h"

namespace server {

void SocketService::sendToAll(const QString& event, const Value& argument,
                              const std::function<bool(const Peer&)>& chosen)
{
    const QString frame = socketio::write(socketio::event(space, event, argument));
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
