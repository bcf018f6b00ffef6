#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/Tabs.h"

// Talent points or sage scrolls for tokens, in four packs. It stays open after a purchase, with the pack still chosen.
class PointPacks : public Screen {
public:
    struct Pack {
        int points, tokens;
        QString caption;
    };
    struct Kind {
        QString art, method;
        QString points; // see Price.h
        std::vector<Pack> packs;
        QString priceText;
        QString question;   // of the points and the tokens
        QString chooseText; // told to whoever buys before choosing; without it the button is dim until then
        void (*apply)(const Pack& pack, const Value& reply);
        QString (*thanks)(const Value& reply);
    };

    PointPacks(Main& main, const Kind& kind);

private:
    void askToBuy();
    void buy(int index);

    const Kind& kind;
    const Clip panelMC = clip["panelMC"], convertBtn = panelMC["convertBtn"];
    MoneyRow money{*this, {{"token", panelMC["yourTokenTxt"], {}}, {kind.points, panelMC["pointsTxt"], {}}}};
    Tabs cards{*this, {.tabs = numberedClips(panelMC, "p", int(kind.packs.size())), .chosen = [this](int) {
                           enableButton(convertBtn);
                       }}};
};
