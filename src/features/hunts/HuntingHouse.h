#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Stepper.h"
#include "features/hunts/SkipBattle.h"

// Burr's map of five zones, each with one boss or two. A hunt costs badges.
class HuntingHouse : public Screen {
public:
    HuntingHouse(Main& main, Clip content);

private:
    void getData();
    void onData(const Value& reply);
    void showZone(int zone);
    void showBadges(const Value& count);

    void openDetail(int zone, bool isHard);
    void showBoss(const Clip& poster, const QString& id);
    void refreshDetail();
    void closeDetail();
    int zoneCost() const;
    SkipBattle::Fee skipFee() const;

    void claimDaily();
    void onDailyAnswered(const Value& reply);
    void openShop();
    void buyBadges();
    void onPurchaseAnswered(int amount, const Value& reply);

    void startHunt();
    void onHuntStarted(const Value& reply);

    const Clip panelMC, bossDetailMc, detail, dailyMc, popupBuyItemMc;
    const Main::Hold recruits;
    MoneyRow money;
    Stepper stepper;
    SkipBattle skip;
    Value response;
    int currentZone = 1; // as the server counts
    QStringList currentBoss;
    bool isHardZone = false;
    bool isClaiming = false, isBuying = false; // neither has the overlay
};
