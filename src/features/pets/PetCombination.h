/*
 * Declares the combination screen, which keeps the two chosen parents and derives its price and
 * buttons from them.
 */
#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/MoneyRow.h"
#include "features/pets/ParentList.h"

// Two mature pets in their baskets, and between them the egg that may hatch.
class PetCombination : public Screen {
public:
    PetCombination(Main& main, Clip content);

private:
    // In tokens; the same constant is displayed and charged.
    static constexpr int BOOST_PRICE = 500;

    void getData();
    void onGetEventData(const Value& reply);
    void updateTimeLeft(const Value& boost);

    void getPetList(int side);
    void choose(int side, const Value& pet);
    void showChoices();
    void clearCombine();
    qint64 combineGold() const;

    void openCombineConfirmation();
    void combineAMF();
    void combineAMFResponse(const Value& reply);
    void openBoostConfirmation();
    void boostAMF();
    void openRewards();

    // Must stay ahead of money and parentList: members are initialised in the order of
    // declaration, and both are built from panelMC.
    const Clip panelMC, popupFailed, popupSuccess;
    MoneyRow money;
    ParentList parentList;
    Countdown countdown{scope};
    // The index is the side number used in the clip names; a none value is an empty basket.
    std::array<Value, 2> parents; // left and right
};
