// The small popups in which a member or the clan spends something.
#pragma once

#include "app/kit/Price.h"
#include "features/clan/ClanScreen.h"

// The ramen counter: stamina is restored, or its maximum raised.
class ClanStamina : public ClanScreen {
public:
    explicit ClanStamina(Main& main);

private:
    void updateDisplay();
    void onRestoreStamina();
    void restoreStamina(bool withRoll);
    void onUpgradeMaxStamina();
    void upgradeMaxStamina();
    void purchase(const Request& request, const Price& price, void (ClanStamina::*question)());
    void refreshAndClose();
    void onDestroy() override { following.reset(); }

    Main::Hold following = main.followHud([this] { updateDisplay(); });
};

// The builder's plan for a building's next level. Once somebody has built that, it closes.
class ClanUpgrade : public ClanScreen {
public:
    ClanUpgrade(Main& main, const ClanBuilding& building);

private:
    void showLevel(const Clip& side, int level);
    void onUpgrade();
    void refreshAndClose();
    void onDestroy() override { following.reset(); }

    const ClanBuilding& building;
    const int level = building.level();
    Main::Hold following = main.followHud([this] {
        if (building.level() != level)
            destroy();
    });
};

// Room for more members.
class ClanIncreaseMembers : public ClanScreen {
public:
    explicit ClanIncreaseMembers(Main& main);

private:
    void updateDisplay();
    void onIncrease();
    void onIncreased(const Value& reply);
    void onDestroy() override { following.reset(); }

    Main::Hold following = main.followHud([this] { updateDisplay(); });
};

// The incense that raises prestige for a day.
class ClanPrestigeBooster : public ClanScreen {
public:
    ClanPrestigeBooster(Main& main, Main::Action restartClocks);

private:
    void onBoost();
    void onBoosted(const Value& reply);

    const Main::Action restartClocks;
};
