#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// The battle client's verdict, with which every battle ends.
class BattleFinish : BattlePart {
public:
    using BattlePart::BattlePart;

    // {winnerIDs, currencyGainList, pointGainList, reward, score, disconnect}; all but the first and the last are
    // records by character id.
    void callBattleFinishHAV(const Value& result);

private:
    void saveNetworkBattle();
    void noteGains(const Value& result);
    bool isWon(const Value& result) const;
    bool beginRequest();
    void finishClanBattle(bool won);
    void finishBossBattle();
    void dismissParty();
};

} // namespace legacy
