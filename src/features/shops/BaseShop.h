#pragma once

#include "app/kit/ItemBuyConfirmation.h"
#include "app/kit/MoneyRow.h"
#include "app/kit/TryOnFigure.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// Every catalogue shop: shelves by category, a figure for trying things on, and the purchase.
class BaseShop : public Screen {
public:
    // How one shop differs from the others.
    struct Kind {
        QString className;
        QString shopType; // its catalogue in the game data
        QString currency; // shown beside the gold; a ware's own price says what it is paid in
        QString getMore;  // where that currency is earned, for LinkMenu; else the top-up panel opens
        QStringList hiddenTabs;
        double tabScale = 1;
        int itemPerPage = 15;
        bool refreshesMerit = false;
    };

    BaseShop(Main& main, Kind kind);

private:
    void onDestroy() override { onCloseConfItem(); }
    void repositionTabs();
    void getMore();
    void refreshMerit();

    void changeCategory(int tab);
    void showWare(const PagedList::Row& row);

    void openBuyConfirmation(const QString& id);
    void buyItemAmf(const Value& ware, int quantity);
    void buyResponse(const QString& bought, const Value& reply);
    void onBuyFailed(const Value& reply);
    void onCloseConfItem();
    void restock();

    const Kind kind;
    PagedList wares;
    Tabs tabs;
    MoneyRow money;
    TryOnFigure doll;
    std::shared_ptr<ItemBuyConfirmation> buyPanel;
};
