#pragma once

#include "app/kit/lists/PagedList.h"
#include "platform/display/Stage.h"

namespace pvp {

class JoinRoom;

// The stand, with a window on each match that is being fought.
class LiveMatches : public ScreenPart {
public:
    LiveMatches(Screen& screen, JoinRoom& joinRoom);

    void open();
    void hide(); // it keeps its page, and goes on listening

private:
    void close();
    void refreshList();
    void showMatch(const PagedList::Row& row) const;
    void watch(const PagedList::Row& row);

    JoinRoom& joinRoom;
    const Clip liveMatchesMC = screen.clip["liveMatchesMC"];
    PagedList matches;
    Stage::Reply listCame;
    Running slide;
};

} // namespace pvp
