#pragma once

#include "app/figures/OutfitManager.h"
#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// A little theatre, in which the character tries out battle poses, buys them and chooses one of each kind.
class Animation_Shop : public Screen {
public:
    explicit Animation_Shop(Main& main);

private:
    void showKind(int tab);
    void showPose(const PagedList::Row& row);
    void preview(const QString& label, bool repeats);
    void askToBuy(const PagedList::Row& row);
    void buyAnimation(const Value& pose);
    void useAnimation(const PagedList::Row& row);

    const Clip panelMC, actor;
    OutfitManager outfit;
    MoneyRow money;
    PagedList poses;
    Tabs tabs;
};
