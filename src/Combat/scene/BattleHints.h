#pragma once

#include "app/kit/ScreenPart.h"

class Battle;

// The small panels of special battles: when a boss can be captured, how much life it has, how much damage is done.
class BattleHints : ScreenPart {
public:
    explicit BattleHints(Battle& battle);

    void showDragonHuntHint();
    void hideDragonHuntHint() { dragonHunt.hide(); }
    void showPercentageHpOfEnemy();
    void showTotalDamageHint();

private:
    void onCloseSushiMc();

    Battle& battle;
    const Clip dragonHunt, readOut, totalDamage;
};
