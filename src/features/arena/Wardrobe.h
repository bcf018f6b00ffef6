#pragma once

#include "app/kit/ClosingSave.h"
#include "app/kit/TryOnFigure.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/arena/PresetData.h"

struct GearKind;

// Dresses one defender from what the player owns. It changes the working copy, never the character; closing saves.
class Wardrobe : public Screen {
public:
    Wardrobe(Main& main, std::shared_ptr<PresetData> data, Main::Action changedOnServer);

private:
    using Row = PagedList::Row;

    PagedList::Setup shelves();
    QString& worn(const GearKind& kind) const;
    void changeCategory(int tab);
    void showList();
    void showItem(const Row& row) const;
    void equipItem(const Row& row);
    void loadTabIconSwf();
    void loadPetIconAndBody();

    void savePreset(bool thenClose);
    void onSaveFailed(bool wasClosing, const Value& reply);
    void usePreset();
    void showWhatIsUsed(const Value& presets);

    const std::shared_ptr<PresetData> data;
    const Main::Action changedOnServer;
    const GearKind* kind; // of the list on show

    ClosingSave save{*this, "this preset", [this] { savePreset(true); }, [this] { destroy(); }};
    TryOnFigure figure;
    PagedList items;
    Tabs tabs;
};
