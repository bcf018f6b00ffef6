#pragma once

#include "app/kit/MoneyRow.h"

// The throwing booth, whose prizes are exchanged for the kunai of won challenges.
class Friendship_Shop : public Screen {
public:
    explicit Friendship_Shop(Main& main);

private:
    void showOffers(const Value& reply);
    void askToExchange(const Value& offer);
    void exchange(const Value& offerId);

    MoneyRow kunai;
};
