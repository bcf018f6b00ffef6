#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Price.h"

// What all draws share: buttons that buy so many draws for coins or tokens, the two balances, and one request at a
// time. The server picks the prizes.
class DrawScreen : public Screen {
public:
    struct Offer {
        QString button;
        bool isForTokens;
        int draws, price;
    };
    struct Stall {
        QString service, coin;
        std::vector<Offer> offers;
        bool keyFirst = false;
    };

protected:
    DrawScreen(Main& main, Clip content, Stall stall, QString background = "default");

    void gachaButtonHandler(bool enabled);
    // The buttons rest from the press until the reply to `sendAmf`.
    virtual void playGacha(const Offer& offer) { sendAmf(offer); }
    void sendAmf(const Offer& offer);
    virtual void reveal(const Offer& offer, const Value& rewards) = 0; // the player has them by now, in suspense

    void showCoins(const Value& reply) { panelMC["IconTxt"].setText(reply["coin"].toString()); }
    QString method(const QString& name) const { return stall.service + '.' + name; }

    const Stall stall;
    const QString background; // of the prizes
    const Clip panelMC = clip["panelMC"];

private:
    void onPressed(const Offer& offer);
    Price priceOf(const Offer& offer) const;
    void getGachaRewardsRes(const Offer& offer, const Value& reply);

    MoneyRow money{*this, {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}}};
};
