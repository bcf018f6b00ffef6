#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/lists/PagedList.h"

// The watchtower. What the tide has brought in this week stands before the wall, and the whole village wears it down;
// on the roll hangs who has taken how much of its life.
class WorldBoss : public Screen {
public:
    WorldBoss(Main& main, Clip content);

private:
    void getData();
    void onData(const Value& reply);
    void showBoss(const Value& reply);
    void placeBoss(const Loaded& movie, bool hasFallen) const;
    void showTries(const Value& reply);
    void showPrize(const Value& reply);
    void showName(const PagedList::Row& row) const;
    void askForFight();
    void startBattle();
    void onBattleStarted(const Value& reply);

    LoadQueue creature{1};
    Countdown countdown{scope};
    PagedList roll;
    QString bossId;
    double life = 1;
};
