/*
 * Shows what the character owns on tabbed, searchable shelves beside a figure that wears it, and
 * saves the outfit on closing. A tab picks `kind` and a sort narrows it, and both lead to
 * `showList`, which starts again at page 1. Equipping writes through `kind->worn` into the shared
 * `Character`; the figure and the HUD don't follow by themselves and are told after each change.
 * `closePanel` sends the whole outfit with `equipSet`, and the answer, a failure or the watchdog
 * decides whether the trunk closes or stays open for another try.
 */
#include "features/gear/UI_Gear.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "features/gear/GearPresets.h"
#include "features/gear/GearShelves.h"
#include "net/AmfManager.h"

namespace {

// A tab's number is used as an index into `gearKinds()`, so the clips must come in that order. The
// dye tab has no kind and goes last, where its number is one past the last kind.
std::vector<Clip> gearTabs(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const GearKind& kind : gearKinds())
        tabs.push_back(art[kind.tab]);
    tabs.push_back(art["mcColor"]);
    return tabs;
}

// What the trunk can change about the character, in the order in which the server takes it.
constexpr QString PlayerState::*dressFields[]{&PlayerState::character_weapon,    &PlayerState::character_back_item,
                                              &PlayerState::character_set,       &PlayerState::character_accessory,
                                              &PlayerState::character_hair,      &PlayerState::character_color_hair,
                                              &PlayerState::character_color_skin};

// `leaveUnsaved` writes such a list back by the same indexes. A field added to `dressFields` is
// thus sent, remembered and restored together, but it also changes the arguments that the server
// gets.
QStringList currentDress()
{
    QStringList dress;
    for (const auto field : dressFields)
        dress << Character.*field;
    return dress;
}

} // namespace

Request equipSet()
{
    Value arguments = asPlayer();
    for (const QString& piece : currentDress())
        arguments.push(piece);
    return {"CharacterService.equipSet", arguments};
}

bool isDressRefused(const Value& reply)
{
    return (isRefusal(reply) && reply["result"].toBool()) || reply["error"].toInt() == 102;
}

UI_Gear::UI_Gear(Main& main)
    : Screen(main, "UI_Gear"), wornAtFirst(currentDress()), money(*this, {{"gold", clip["txt_gold"]}}),
      figure(*this, clip["char_mc"]),
      colors(*this, figure, Character.character_color_hair, Character.character_color_skin), items(*this, shelves()),
      tabs(*this, {.tabs = gearTabs(clip), .chosen = std::bind_front(&UI_Gear::changeCategory, this)})
{
    onClick(clip["btn_close"], &UI_Gear::closePanel);
    onClick(clip["btn_clear"], [this] { figure.clearPreview(); });
    onClick(clip["btn_unequip"], &UI_Gear::unEquipItem);
    onClick(clip["btn_sell_mode"], &UI_Gear::toggleSellMode);
    onClick(clip["btn_filter"], &UI_Gear::handleSearchFilter);
    onClick(clip["btn_preset"], [this] { showScreen<GearPresets>(clip, this->main, [this] { onPresetUsed(); }); });
    onClick(clip["sortMC.btn_sort"], [list = clip["sortMC.sort_list"]] { list.show(); });
    for (int sort = 0; sort < gearSorts.size(); ++sort)
        initButton(clip["sortMC.sort_list"].numbered("sort_", sort), &UI_Gear::selectSort, gearSorts[sort], sort);
    items.onRowClick("clickmask", std::bind_front(&UI_Gear::previewItem, this));
    items.onRowClick("btn_equip", std::bind_front(&UI_Gear::equipItem, this));
    items.onRowClick("btn_use", std::bind_front(&UI_Gear::useItem, this));
    items.onRowClick("btn_sell", std::bind_front(&UI_Gear::openSellConfirmation, this));
    reloadWith([this] {
        if (sellPanel) // it may offer what has been sold already
            sellPanel->destroy();
        // The page is passed on so that a reload leaves the player where they were; without it the
        // list would go back to page 1.
        showList(items.page());
    });

    icons.showDynamicTooltip(clip["btn_filter.filter_on"], "Search by description");
    icons.showDynamicTooltip(clip["btn_filter.filter_off"], "Search by name");
    clip["btn_filter.filter_on"].hide();
    clip["btn_sell_mode.tick"].hide();
    tabs.choose(0);
}

PagedList::Setup UI_Gear::shelves()
{
    // `isDescription` is read at each call, so the filter button changes what is searched without
    // a new setup.
    const auto searchIn = [this](const Value& entry) {
        return Library.getItemInfo(idInEntry(entry))[isDescription ? "item_description" : "item_name"].toString();
    };
    PagedList::Setup setup = gearShelves(clip, 10, std::bind_front(&UI_Gear::showItem, this));
    setup.searchIn = searchIn;
    return setup;
}

// The last tab lays the dye trays over the shelves, and leaves these as they are.
void UI_Gear::changeCategory(int tab)
{
    // With six kinds, for example, tabs 0 to 5 would be shelves and tab 6 the dyes.
    const bool isColorTab = tab == std::ssize(gearKinds());
    colors.setVisible(isColorTab);
    if (isColorTab)
        return;
    kind = &gearKinds()[size_t(tab)];
    clip["btn_unequip"].setVisible(kind->none);
    clip["sortMC"].setVisible(kind->hasCategories);
    // The sort of the last kind isn't carried over. This call also fills the list, so `kind` has
    // to be set before it.
    setSort(0);
}

void UI_Gear::showList(int page)
{
    items.show(ownedGear(*kind, gearSorts[selectedSort]), page);
}

void UI_Gear::showItem(const Row& row)
{
    const Clip& slot = row.slot;
    const QString id = idInEntry(row.entry);
    const Value item = Library.getItemInfo(id);
    // `worn` is null for a kind that isn't put on, which makes the last argument false for it, as
    // sell mode does for every kind.
    showGearSlot(row, isGearWorn(id), !sellMode && kind->worn);
    slot["btn_use"].setVisible(!sellMode && item["item_usable"].toBool());
    slot["btn_sell"].setVisible(sellMode);
    slot["btn_sell.txt_price"].setText(item["item_sell_price"].toString());
}

// Only the mode and its icon change here; the list on show isn't searched again.
void UI_Gear::handleSearchFilter()
{
    isDescription = !isDescription;
    clip["btn_filter.filter_on"].setVisible(isDescription);
    clip["btn_filter.filter_off"].setVisible(!isDescription);
}

void UI_Gear::selectSort(int chosen)
{
    // Choosing the same sort again just closes the menu, and the player keeps the page they were
    // on.
    if (chosen == selectedSort)
        clip["sortMC.sort_list"].hide();
    else
        setSort(chosen);
}

void UI_Gear::setSort(int chosen)
{
    selectedSort = chosen;
    clip["sortMC.sort_list"].hide();
    clip["sortMC.btn_sort.txt"].setText(gearSorts[chosen]);
    icons.showDynamicTooltip(clip["sortMC.btn_sort"],
                             "Showing " + (chosen == 0 ? "all" : gearSorts[chosen].toLower()) + " items");
    showList();
}

void UI_Gear::previewItem(const Row& row)
{
    // Only the figure changes. `Character` stays as it is, so a preview is never part of what
    // `equipSet` sends.
    if (const QString id = idInEntry(row.entry); isWearable(id, row.movie.content))
        figure.tryOn(id);
}

void UI_Gear::equipItem(const Row& row)
{
    const QString id = idInEntry(row.entry);
    if (!isWearable(id, row.movie.content))
        return;
    // The pointer is followed without a test, so `kind->worn` must be set for any row whose equip
    // button can be clicked.
    Character.*kind->worn = id;
    figure.wear(id);
    main.refreshHud();
    showList();
}

// What was taken off stays where it is in the list.
void UI_Gear::unEquipItem()
{
    // `none` is what the field holds when nothing is worn. The button is hidden for kinds without
    // it, so there is a value to write here.
    Character.*kind->worn = kind->none;
    figure.wear(kind->none);
    main.refreshHud();
    items.goTo(1);
}

void UI_Gear::onPresetUsed()
{
    // A preset may have changed several pieces at once, so the figure is dressed anew with each
    // kind that can be worn.
    for (const GearKind& each : gearKinds())
        if (each.worn)
            figure.wear(Character.*each.worn);
    main.refreshHud();
    tabs.choose(0);
}

// The overlay goes when patience ends, so that the player can try again; an answer that comes after that still counts.
void UI_Gear::closePanel()
{
    // A held overlay means that a save is under way, and further clicks are ignored until
    // `endClosing` lets go of it.
    if (closing)
        return;
    constexpr int patience = 25'000;
    closing = main.holdLoading();
    closeWatchdog = after(patience, [this] {
        endClosing();
        onCutOff("Server tidak merespons, tekan Close sekali lagi.");
    });
    // The request brings no overlay of its own, because `closing` already holds one that the
    // watchdog can take away.
    ask(equipSet(), [this] { save.finish(); }).withoutOverlay().otherwise(&UI_Gear::onEquipFailed);
}

// The overlay and its watchdog end together. A watchdog left running after a failure would report
// a second one, and `onDestroy` calls this too, so that neither outlives the screen.
void UI_Gear::endClosing()
{
    closing.reset();
    closeWatchdog.stop();
}

void UI_Gear::onEquipFailed(const Value& reply)
{
    endClosing();
    // The order matters: a reply that isn't a record has no fields to read, so it is sorted out
    // first. A refusal then leaves the trunk open for another choice, while any other error closes
    // it.
    if (!reply.isRecord() || AmfManager::isConnectionLost(reply))
        return onCutOff("Koneksi ke server terputus, silakan coba lagi.");
    if (isDressRefused(reply))
        return main.showMessage(reply["result"].toString());
    main.getError(reply["error"].toString());
    destroy();
}

void UI_Gear::onCutOff(const QString& message)
{
    main.showMessage(message);
    save.offerToLeave();
}

// Only the answer may have been lost, so the server hears what is worn after all.
void UI_Gear::leaveUnsaved()
{
    // `equipSet` reads from `Character`, so the old outfit must be back before the request is
    // built; the other way round would save the new one.
    for (int index = 0; index < wornAtFirst.size(); ++index)
        Character.*dressFields[index] = wornAtFirst[index];
    main.service(equipSet());
    destroy();
}

void UI_Gear::onDestroy()
{
    endClosing();
    main.refreshHud();
}
