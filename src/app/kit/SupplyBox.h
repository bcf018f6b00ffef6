#pragma once

#include "app/kit/Stepper.h"

// The box in which something that a screen uses up is bought for tokens: a rename badge, the seal of a reset. Its art
// is a `supply-box`. It pays, adds what was bought and tells of a failure; a MoneyRow shows how many the player has.
//
//     SupplyBox badges{*this, {.art = clip["buyMC"], .bought = [this](int amount, const Value&) { … }}};
class SupplyBox : public ScreenPart {
public:
    struct Setup {
        Clip art;
        QString item = "essential_01", method = "CharacterService.buyRenameBadge";
        std::function<void(int amount, const Value& reply)> bought; // the box is still open
        void (Main::*tell)(const QString&) = &Main::showMessage;    // of too few tokens
        FailureStyle failures{.errorScreen = false};                // of all else
        bool closesToBuy = false;
        bool tellsErrorCodes = false; // any status but 1 and 2 by its bare code, through `tell`
        bool goesDownToNone = false;
    };
    static constexpr int tokensEach = 200;

    SupplyBox(Screen& screen, Setup setup);

    // The amount stays as it was left, until `beginAgain`.
    void open() const { setup.art.show(); }
    void close() const { setup.art.hide(); }
    void beginAgain() { stepper.offer({"token", tokensEach}); }

    Main::Action dismissed; // by its own button

private:
    void buy();

    const Setup setup;
    Stepper stepper;
};
