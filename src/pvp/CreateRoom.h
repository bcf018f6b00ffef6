#pragma once

#include "app/kit/lists/PagedList.h"

namespace pvp {

// The store of painted backdrops, where a room of one's own begins.
class CreateRoom : public ScreenPart {
public:
    explicit CreateRoom(Screen& screen);

    void open(const Value& missionIDs); // the backdrops on offer
    void close();

private:
    void createRoom();

    const Clip createRoomMC = screen.clip["createRoomMC"];
    PagedList stages;
    QString selectedMission;
};

} // namespace pvp
