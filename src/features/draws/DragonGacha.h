#pragma once

#include "features/draws/DrawLists.h"
#include "features/draws/DrawScreen.h"

// The dragon's hoard: the draw of the dragon hunt, which is always open.
class DragonGacha : public DrawScreen {
public:
    DragonGacha(Main& main, Clip content);

private:
    void getEventData();
    void reveal(const Offer& offer, const Value& rewards) override;
    void closeGetReward() const;
    void openHistory();

    const Clip popUpGetReward = panelMC["popUpGetReward"];
    PrizeList prizes{*this, panelMC["popupPrizeListMC"], {"rank%1PrevBtn", "rank%1NextBtn", 1}};
    DrawHistory history{*this, panelMC["popupWorldHistoryMC"], "item_"};
};
