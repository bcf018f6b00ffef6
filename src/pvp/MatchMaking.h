#pragma once

#include "app/kit/ScreenPart.h"

namespace pvp {

// The gong: how serious the match is to be, and the wait for an opponent. It waits on in the room that the server opens
// for two who have found each other, until their battle begins.
class MatchMaking : public ScreenPart {
public:
    explicit MatchMaking(Screen& screen);

    bool isMatchMaking() const { return waiting; }
    void offerModes();
    void tellQueue(const QString& words);
    void cancel();
    void stop();         // tells the server nothing
    void hide();         // waits on
    void waitOn() const; // in sight again, if it does

private:
    void start(const QString& mode);

    const Clip matchSelectMC = screen.clip["matchSelectMC"], matchMakingMC = screen.clip["matchMakingMC"];
    bool waiting = false;
};

} // namespace pvp
