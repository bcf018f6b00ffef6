/*
 * Reads a room ID and password from one dialog and emits them either as a request to fight in that
 * room or as a request to watch it. Only watching holds the loading overlay: from `watch` until
 * the owner calls `answered` or the wait runs out.
 */
#include "pvp/JoinRoom.h"

#include "pvp/PvPSocket.h"

namespace pvp {

JoinRoom::JoinRoom(Screen& screen) : ScreenPart(screen)
{
    onClick(joinRoomMC["btn_close"], [this] { close(); });
    onClick(joinRoomMC["btn_join_room"], [this] {
        ask([](const QString& roomId, const QString& password) {
            PvPSocket.emit("Room.join", Value::record({{"id", roomId}, {"password", password}}));
        });
    });
    onClick(joinRoomMC["btn_spectate_room"],
            [this] { ask([this](const QString& roomId, const QString& password) { watch(roomId, password); }); });
    close();
}

void JoinRoom::open()
{
    show("", true);
}

void JoinRoom::openToWatch(const QString& roomId)
{
    show(roomId, false);
}

void JoinRoom::show(const QString& roomId, bool canJoin)
{
    joinRoomMC["roomId"].setText(roomId);
    joinRoomMC["password"].setText("");
    joinRoomMC["btn_join_room"].setVisible(canJoin);
    joinRoomMC.show();
}

void JoinRoom::close()
{
    joinRoomMC.hide();
}

void JoinRoom::ask(const std::function<void(const QString& roomId, const QString& password)>& send)
{
    // With an empty ID nothing is sent and the dialog stays open, so the player can correct it.
    // The password may be empty.
    const QString roomId = joinRoomMC["roomId"].text();
    if (roomId.isEmpty())
        main.showMessage("Room ID is required.");
    else
        send(roomId, joinRoomMC["password"].text());
}

// A server that has forgotten the question doesn't hold the player for ever.
void JoinRoom::watch(const QString& roomId, const Value& password)
{
    constexpr int longestWait = 15'000;
    wait = main.holdLoading();
    // An earlier request's timer would otherwise end this newer wait too soon.
    patience.stop();
    patience = scope.after(longestWait, [this] {
        answered();
        main.showMessage("There is no answer. Please try again.");
    });
    PvPSocket.emit("Battle.spectator.join", Value::record({{"roomId", roomId}, {"password", password}}));
}

void JoinRoom::answered()
{
    // Letting go of the hold takes the overlay away. Calling this while nothing is awaited does no
    // harm, so callers needn't check.
    wait.reset();
    patience.stop();
}

} // namespace pvp
