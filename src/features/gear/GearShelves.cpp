/*
 * Fits the general paged list to owned gear. Entries are strings of an id and perhaps a number;
 * gearShelves tells the list how to find the movie, tooltip and searchable name of each, and
 * showGearSlot fills one slot. The caller supplies the `show` handler, since only it knows what is
 * worn.
 */
#include "features/gear/GearShelves.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "app/kit/RewardSlot.h"
#include "features/gear/GearKinds.h"

QString idInEntry(const Value& entry)
{
    return lists::entryOf(entry.toString()).id;
}

PagedList::Setup gearShelves(const Clip& art, int slots, PagedList::Handler show)
{
    return {
        .slots = numberedClips(art, "item_", slots),
        .controls = {art},
        .movie = [](const Value& entry) { return moviePathOf(entry.toString()); },
        .show = std::move(show),
        .tooltip = [](const Value& entry) { return gearTooltip(idInEntry(entry)); },
        .searchIn = [](const Value& entry) { return Library.getItemInfo(idInEntry(entry))["item_name"].toString(); },
        .looks = {.selected = 0}};
}

void showGearSlot(const PagedList::Row& row, bool isWorn, bool mayEquip)
{
    const Clip& slot = row.slot;
    const lists::Entry entry = lists::entryOf(row.entry.toString());
    const Value item = Library.getItemInfo(entry.id);
    // An item of level 20 is open at level 20 and locked at 19.
    const bool isLocked = item["item_level"].toInt() > Character.level();

    placeIcon(row.movie, slot["iconMc.iconHolder"]);
    slot["lvlTxt"].setText(item["item_level"].toString());
    // "wpn_01:2" shows "x2"; without a positive number the tag is emptied, as the slot may still
    // hold another row's text.
    setTagText(slot["amtTxt"], entry.number > 0 ? "x" + QString::number(entry.number) : "");
    slot["emblemMC"].setVisible(item["item_premium"].toBool());
    slot["lockMc"].setVisible(isLocked);
    slot["txt_equipped"].setVisible(isWorn);
    slot["btn_equip"].setVisible(mayEquip && !isLocked && !isWorn);
}
