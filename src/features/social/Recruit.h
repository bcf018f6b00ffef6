#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// The parasols under which the village's people wait to be hired for one battle.
class Recruit : public Screen {
public:
    Recruit(Main& main, Clip content);

private:
    void onDestroy() override { main.refreshHud(); }
    void showGroup(int tab);
    void showOffer(const PagedList::Row& card);
    void recruit(const PagedList::Row& card);

    const Clip panelMC = clip["panelMC"];
    const Value npcs; // the groups of offers, a tab each
    Tabs tabs;
    PagedList cards;
    MoneyRow money{*this, MoneyRow::goldAndTokens(panelMC)};
};
