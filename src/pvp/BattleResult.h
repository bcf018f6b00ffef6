#pragma once

#include "app/Screen.h"

namespace pvp {

// The end of a live battle: who has won, and what it brings this player, which is theirs as soon as the popup stands.
// Closing it ends the battle. A battle opens it with the record of "Battle.ended":
//
//     main.openPopup("Popups.PvPBattleResult", {id of the winner, trophy, rewards {gold, xp, points, etc [rewards]}})
//
// A server may add the experience and the level that the player has now (xp, level), and a note: what there is to say.
class BattleResult : public Screen {
public:
    BattleResult(Main& main, const Value& result);

private:
    void onDestroy() override;
    void takeRewards(const Value& rewards);

    Clip outcome;
};

} // namespace pvp
