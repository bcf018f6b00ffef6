#pragma once

#include "app/kit/ScreenPart.h"

// What the player has to pay with. It follows the HUD, and so every purchase, on this screen or on one above it.
class MoneyRow : public ScreenPart {
public:
    struct Balance {
        QString currency; // see Price.h
        Clip text;
        Clip topUp; // opens the top-up screen; may be left out
    };

    MoneyRow(Screen& screen, std::vector<Balance> balances);
    // Gold and tokens, by the names that a `money-row` has unless it is given others.
    static std::vector<Balance> goldAndTokens(const Clip& art);

    void refresh() const;

private:
    void onDestroy() override { following.reset(); }

    const std::vector<Balance> balances;
    Main::Hold following = main.followHud([this] { refresh(); });
};
