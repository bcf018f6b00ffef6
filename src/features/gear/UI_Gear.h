#pragma once

#include "app/kit/ClosingSave.h"
#include "app/kit/ItemBuyConfirmation.h"
#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/gear/GearColors.h"
#include "features/gear/GearKinds.h"

Request equipSet();                      // tells the server what the character wears
bool isDressRefused(const Value& reply); // in the server's own words; any other failure of it has a code

// The courier's trunk: all that the character owns, and a mirror. What is put on is written into `Character` at once,
// and goes to the server when the trunk is closed.
class UI_Gear : public Screen {
public:
    explicit UI_Gear(Main& main);

private:
    using Row = PagedList::Row;

    void onDestroy() override;

    // The shelves.
    PagedList::Setup shelves();
    void changeCategory(int tab);
    void showList(int page = 1);
    void showItem(const Row& row);
    void handleSearchFilter();
    void selectSort(int chosen);
    void setSort(int chosen);

    // Dressing.
    void previewItem(const Row& row);
    void equipItem(const Row& row);
    void unEquipItem();
    void onPresetUsed();
    void closePanel();
    void endClosing();
    void onEquipFailed(const Value& reply);
    void onCutOff(const QString& message);
    void leaveUnsaved();

    // Selling and using (GearSelling.cpp).
    void toggleSellMode();
    void openSellConfirmation(const Row& row);
    void sellItemAmf(const Value& item, int quantity);
    void sellResponse(const QString& sold, const Value& reply);
    void onSaleFailed(const Value& reply);
    void useItem(const Row& row);
    void openScroll(const QString& id);
    void onUseItem(const Value& reply);
    void onUseFailed(const Value& reply);

    const QStringList wornAtFirst;
    const GearKind* kind = &gearKinds().front();
    int selectedSort = 0;
    bool isDescription = false;
    bool sellMode = false;
    bool isUsing = false;
    Main::Hold followingScroll;
    std::shared_ptr<ItemBuyConfirmation> sellPanel;
    Main::Hold closing; // the overlay
    Running closeWatchdog;

    ClosingSave save{*this, "your gear", [this] { closePanel(); }, [this] { leaveUnsaved(); }};
    MoneyRow money;
    TryOnFigure figure;
    GearColors colors;
    PagedList items;
    Tabs tabs;
};
