#pragma once

#include "features/hunts/BossBoard.h"
#include "features/hunts/SkipBattle.h"

// The walled garden, whose bosses are those of the game data's "eudemon".
class EudemonGarden : public BossBoard {
public:
    EudemonGarden(Main& main, Clip content);

private:
    int priceOfTries() const override;
    void onTries() override { skip.loadStatus(); }
    void onSelected() override;
    bool mayStart() override;
    void onStarted(const Value& reply) override;
    SkipBattle::Fee skipFee() const;

    SkipBattle skip;
};
