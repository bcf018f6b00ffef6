#pragma once

#include "app/kit/Price.h"
#include "app/kit/ScreenPart.h"

// How many the player wants, and what they cost together. The amount that it answers is always the one that it shows.
class Stepper : public ScreenPart {
public:
    // The names are those of a `price-stepper`. The art may lack the tens, the total and the currency's picture.
    struct Setup {
        Clip art;
        QString less = "btn_less", more = "btn_more", tenLess = "btn_less_10", tenMore = "btn_more_10";
        QString amount = "txt_amount", total = "txt_total", currency = "currencyIcon";
        int step = 1;
        bool goesDownToNone = false; // or else the step is the least
        Main::Action changed;
    };
    static constexpr int unlimited = 1'000'000;

    Stepper(Screen& screen, Setup setup);

    // Begins again at one step.
    void offer(const Price& each, int most = unlimited);

    int amount() const { return count; }
    Price total() const { return price * count; }

private:
    void setAmount(int amount);

    const Setup setup;
    Price price;
    int count = setup.step;
    int limit = unlimited;
};
