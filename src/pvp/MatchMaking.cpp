/*
 * Sends the chosen mode to the server and shows the wait for an opponent. `waiting` is kept apart
 * from what is visible: `hide` leaves it set, so `waitOn` can bring the wait back, while `stop`
 * clears it.
 */
#include "pvp/MatchMaking.h"

#include "pvp/PvPSocket.h"

namespace pvp {

MatchMaking::MatchMaking(Screen& screen) : ScreenPart(screen)
{
    onClick(matchSelectMC["btn_ranked"], [this] { start("ranked"); });
    onClick(matchSelectMC["btn_casual"], [this] { start("casual"); });
    onClick(matchSelectMC["bg"], [this] { matchSelectMC.hide(); });
    onClick(matchMakingMC["btnCancel"], [this] { cancel(); });
    hide();
}

void MatchMaking::offerModes()
{
    matchSelectMC.show();
}

void MatchMaking::start(const QString& mode)
{
    matchSelectMC.hide();
    PvPSocket.emit("Battle.startMatchMaking", Value::record({{"mode", mode}}));
    tellQueue("");
    matchMakingMC["matchTypeTxt"].setText(mode == "ranked" ? "Ranked Mode" : "Casual Mode");
    // The mode is also the frame's name, so a further mode needs a frame of its own in
    // `strikerMC`.
    matchMakingMC["strikerMC"].gotoAndStop(mode);
    matchMakingMC.show();
    waiting = true;
}

void MatchMaking::tellQueue(const QString& words)
{
    matchMakingMC["txt_queue"].setText(words);
}

void MatchMaking::cancel()
{
    // Only here is the server told; `stop` alone serves where the search has already ended.
    PvPSocket.emit("Battle.stopMatchMaking", Value::record());
    stop();
}

void MatchMaking::stop()
{
    tellQueue("");
    matchMakingMC.hide();
    waiting = false;
}

void MatchMaking::waitOn() const
{
    matchMakingMC.setVisible(waiting);
}

void MatchMaking::hide()
{
    matchSelectMC.hide();
    matchMakingMC.hide();
}

} // namespace pvp
