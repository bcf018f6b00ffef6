#pragma once

#include "app/kit/MoneyRow.h"

// The camp in the pass, and the one monster that the server names. A fight costs energy.
class MonsterHunter : public Screen {
public:
    MonsterHunter(Main& main, Clip content);

private:
    void getEventData();
    void onEventData(const Value& reply);
    void startBattle();
    void onBattleStarted(const Value& reply);

    const Clip panelMC;
    const Main::Hold recruits;
    MoneyRow money;
    QString bossId;
};
