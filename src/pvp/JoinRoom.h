#pragma once

#include "app/kit/ScreenPart.h"

namespace pvp {

// The door of somebody else's room: to fight there, or to watch.
class JoinRoom : public ScreenPart {
public:
    explicit JoinRoom(Screen& screen);

    void open();
    void openToWatch(const QString& roomId); // for a match that wants a password
    void close();

    // The loading overlay stays until `answered`. Without a password the room is asked for with null.
    void watch(const QString& roomId, const Value& password);
    void answered();

private:
    void show(const QString& roomId, bool canJoin);
    void ask(const std::function<void(const QString& roomId, const QString& password)>& send);

    const Clip joinRoomMC = screen.clip["joinRoomMC"];
    Main::Hold wait;
    Running patience;
};

} // namespace pvp
