#pragma once

#include "legacy/client/battle/ResultPanel.h"

namespace legacy {

// How a battle ends on the screen, but for those between players: its panel and rewards, and the way out.
class BattleResults : ResultPanel {
public:
    using ResultPanel::ResultPanel;

    void showBattleWin();
    void onShowBattleWin(); // its panel is up
    void onClanResult();    // likewise
    void addBattleReward(const Value& ids) { battle.rewardList = ids; }
    void BattleReward();

    // ---- The ways out
    void battleWin();
    void battleLose();

    // ---- Replies
    void getBossRewardResponse02(const Value& reply); // after a victory
    void gotClanBattleResult(const Value& reply);

private:
    static constexpr int won = 0; // as the server is told

    void save(unsigned xp, unsigned gold) const;
    void noteBeatenBosses() const;
    void takeBossReward(const Value& reward) const;
    void showBossReward(const Value& reward);
    void membershipRemoved();
};

} // namespace legacy
