#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// How a battle ends on the screen, but for those between players: its panel and rewards, and the way out.
class BattleResults : BattlePart {
public:
    using BattlePart::BattlePart;

    void showBattleWin();
    void onShowBattleWin(); // its panel is up
    void onClanResult();    // likewise
    void addBattleReward(const Value& ids) { battle.rewardList = ids; }
    void BattleReward();

    // The ways out.
    void battleWin();
    void battleLose();
    void battleFinish(); // takes the battle down; where the player goes next is the caller's

    // ---- Replies
    void getBossRewardResponse02(const Value& reply); // after a victory
    void gotClanBattleResult(const Value& reply);

private:
    void membershipRemoved();
    void onAmfCreateCharacter(const Value& reply);
    void onAmfGetCreateCharacter(const Value& reply);
    void getExtraDataResult(const Value& reply);
};

} // namespace legacy
