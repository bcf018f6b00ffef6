/*
 * Declares the screen on which the chosen tab decides which dragon boss() answers with. Each HUD
 * notice redraws both the balls and the supplies, for as long as the screen holds its
 * subscription.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Stepper.h"
#include "app/kit/lists/Tabs.h"

// Five dragons. A set of seven dragon balls calls one, and a sealing scroll catches it.
class DragonHunt : public Screen {
public:
    DragonHunt(Main& main, Clip content);

private:
    void wireDetail();
    void wireResources();
    void leaveFor(const QString& panel);

    // Looked up from the current tab at each call, so no second record of the choice can fall
    // behind.
    Value boss() const { return bosses[dragons.current()]; }
    void showBalls();
    void openDetail();
    void showSupplies();

    void openShop(const QString& item, const QString& name);
    void buyMaterial();
    void onPurchaseAnswered(int amount, const Value& reply);

    void chooseMode(int mode);
    void startBattle();
    void onBattleStarted(const Value& reply);

    const Clip panelMC, detail, noScrollMc, shop, resources;
    const Value bosses;
    Tabs dragons;
    MoneyRow money;
    Stepper stepper;
    const Main::Hold following = main.followHud(scope.guard([this] {
        showBalls();
        showSupplies();
    }));
    int selectedMode = -1;
    QString selectedBuyMaterial;
    bool isBuying = false; // which has no overlay
};
