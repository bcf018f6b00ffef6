/*
 * Declares the screen for choosing a stage and buying ramen, whose fields carry a choice from the
 * click that opens a popup to the click that confirms it.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Stepper.h"

// A map of grade S: its five stages, the energy that they cost, and the ramen that brings it back.
class SMissionMap : public Screen {
public:
    // Public because the table of bowls in the source file stands outside the class and names this
    // type.
    struct Ramen;

    SMissionMap(Main& main, Clip content);

private:
    std::vector<MoneyRow::Balance> balances() const;
    void onData(const Value& reply);
    void showEnergy(const Value& energy);
    void showRamen(const Value& materials);

    Value missionOf(int stage) const;
    int requiredLevel(const Value& mission) const;
    void openStage(int stage);
    void startStage();

    void useRamen(const Ramen* ramen);
    void onRamenUsed(const Value& reply);
    void openPurchase(const Ramen* ramen);
    void closePurchase();
    void buyRamen();
    void onRamenBought(int amount, const Value& reply);

    const Clip panelMC, popupTreasure, energyBuyPopup, getHeartPopup;
    // The last reply to onData; the replies about ramen don't replace it.
    Value response;
    int selectedStage = 0; // from 0
    const Ramen* buyType = nullptr;

    // balances() reads `panelMC` and `energyBuyPopup`, and members are built in the order of
    // declaration, so this has to stay below the clips. The same goes for `bowls`.
    MoneyRow money{*this, balances()};
    Stepper bowls{*this,
                  {.art = getHeartPopup["panel"],
                   .less = "btnPrevPage",
                   .more = "btnNextPage",
                   .amount = "amountTxt",
                   .total = "tokenTxt"}};
};
