/*
 * Declares the screen of the mysterious market. One reply of the server is kept in `offer`, and
 * the drawing and buying methods find their entry in it by index; the list of all packages has its
 * own clip and pages.
 */
#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/MoneyRow.h"
#include "app/kit/Price.h"
#include "app/kit/lists/PagedList.h"

// The mysterious market: a chain of up to four skills, of which each takes the place of the one before.
class LimitedStore : public Screen {
public:
    LimitedStore(Main& main, Clip content);

private:
    void getPackageData();
    void onPackageData(const Value& reply);
    void showOffer();
    void showEntry(const Clip& art, int index);
    void showTimeLeft(const Countdown::TimeLeft& left);
    // The index counts from 0 along the chain, in the order of the server's list.
    QString skillAt(int index) const { return offer["items"][index]["code"].toString(); }

    void askToBuy(int index, int priceIndex);
    void buyPackage(const QString& skill, const QString& predecessor, const Price& price);
    void askToRefresh();
    void refreshPackage(const Price& cost);

    void getAllPackages();
    void showAllPackages(const Value& reply);
    void showPackage(const PagedList::Row& row);
    void tellInAToast(const Value& reply);

    // Members are initialised in the order they stand in, so `panel` and `listMC` must stay above
    // the money row and the pages built on them.
    const Clip panel = clip["panelMC.panel"];
    const Clip listMC = panel["listMC"];
    MoneyRow money{*this, {{"token", panel["tokenTxt"], panel["getMoreBtn"]}}};
    PagedList packages{*this,
                       {.slots = numberedClips(listMC, "skill_", 15),
                        .controls = {.art = listMC, .previous = "btnPrevPage", .next = "btnNextPage"},
                        .show = std::bind_front(&LimitedStore::showPackage, this)}};
    Countdown countdown{scope};
    Value offer;
};
