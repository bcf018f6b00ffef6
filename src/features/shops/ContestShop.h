/*
 * Declares a screen that pages through contest entries by tab and sells them for gold or tokens.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Price.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// The entries of the design contest, at the prices of their records.
class ContestShop : public Screen {
public:
    ContestShop(Main& main, Clip content);

    // Tab 0 gives the weapons, any other number the back items.
    static QStringList waresOf(int tab); // weapons, back items

private:
    void showEntry(const PagedList::Row& row);
    void askToBuy(const PagedList::Row& row);
    void buy(const QString& id, const Price& price);
    void onBought(const QString& id, const Value& reply);

    // Stays ahead of the members below, whose initialisers look up their clips in it.
    const Clip panelMC = clip["panelMC"];
    MoneyRow money{*this, {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}, {"gold", panelMC["goldTxt"]}}};
    PagedList entries{*this,
                      {.slots = numberedClips(panelMC, "item_", 5),
                       .controls = {panelMC},
                       .show = std::bind_front(&ContestShop::showEntry, this)}};
    // Declared after entries, because choosing a tab fills that list.
    Tabs tabs{*this, {.tabs = namedClips(panelMC, {"mcWeapon", "mcBackItem"}), .chosen = [this](int tab) {
                          entries.show(waresOf(tab));
                      }}};
};
