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
    void reportHits(const Value& action) const;
    bool playExtraAttack();
    bool isFlight(const Value& action) const;
    void handOver();
    void finishLocal();
    void finishNetwork();
    bool hasFallenPartner();
};

} // namespace legacy
