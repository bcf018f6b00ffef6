#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// When all animations of an action have ended: another blow follows, the battle is decided, or the next turn comes.
class ActionFinish : BattlePart {
public:
    using BattlePart::BattlePart;

    void actionFinish_CB(); // does nothing while anybody still moves
    bool isAllActionFinish() const;
    bool isBattleWin() const;
    bool isBattleLose();

    // Players who have left, by their ids.
    void playerDisconnect(const QString& characterId);
    void checkLoadingQuit();

private:
    bool playExtraAttack();
    void confirmBattleLose();
    void getBossRewardResponse03(const Value& reply); // after a defeat
    void getBossRewardResponse04(const Value& reply); // after an escape
};

} // namespace legacy
