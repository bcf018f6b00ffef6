#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"

// The fighters' gate, in which the offered opponents stand one at a time. It lives as long as the arena, mostly hidden.
class ArenaOpponents : public Screen {
public:
    ArenaOpponents(Main& main, Clip art, Main::Action battleBegun);

    void getBattleData(int page = 1); // opens it

private:
    void openBattlePopup(int page, const Value& reply);
    void showPlayer() const;
    void showEnergy() const;
    void showOpponent(const PagedList::Row& row);
    void showNobody();
    void catchUpWithServer();

    void refreshEnemy();
    void refillEnergy();
    void startBattle();
    void onBattleStarted(const Value& opponent, const Value& reply);

    const Main::Action battleBegun;
    const Clip opponentMC;
    MoneyRow tokens{*this, {{"token", clip["txt_token"]}}};
    PagedList enemies;
};
