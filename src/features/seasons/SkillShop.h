#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Price.h"

// The skills of one season, for tokens. A second skill takes the place of the first.
class SkillShop : public Screen {
public:
    struct Season {
        QString record, service, background;
        int purchasable = 2; // with only one, the request names no row
        bool secondCountsForFirst = false;
        QString question = "Confirm buying %1 for %2 tokens?";
    };

    SkillShop(Main& main, Clip content, Season season);

private:
    QString skillAt(int row) const { return training[row]["id"].toString(); }
    Price priceOf(int row) const;
    void showOffers();
    void showPrices(const Clip& art, int row);
    void askToBuy(int row);
    void buySkill(int row, const Price& price);

    const Season season;
    const Value training;
    const Clip panelMC = clip["panelMC"];
    MoneyRow money{*this, {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}}};
    Main::Hold following = main.followHud(scope.guard([this] { showOffers(); })); // a purchase, or the emblem
};
