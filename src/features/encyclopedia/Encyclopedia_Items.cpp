/*
 * Lists items by kind and tries the clicked one on the player's figure. A tab gathers ids for the
 * character's gender and gives them to the paged list, which calls back for the icon's path, the
 * slot's texts, the tooltip and the name to search in. A click on a row both dresses the figure
 * and counts towards the gesture that claims the item, and the claim goes to the server through
 * grantItemRequest.
 */
#include "features/encyclopedia/Encyclopedia_Items.h"

#include "Storage/Character.h"
#include "Storage/Library.h"

namespace {

// A tab, and the kinds of item that it lists.
const std::vector<std::pair<QString, QStringList>> itemChapters{
    {"mcWeapon", {"wpn"}},    {"mcHairstyle", {"hair"}},      {"mcSet", {"set"}},
    {"mcBackItem", {"back"}}, {"mcAccessory", {"accessory"}}, {"mcMaterials", {"item", "material"}},
    {"mcEssentials", {}},
};

// Built in the order of itemChapters, because changeCategory uses the tab's number as an index
// into that same table.
std::vector<Clip> itemChapterTabs(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const auto& [tab, kinds] : itemChapters)
        tabs.push_back(art[tab]);
    return tabs;
}

void showListedItem(const PagedList::Row& row)
{
    const Value item = Library.getItemInfo(row.entry.toString());
    placeIcon(row.movie, row.slot["iconHolder"]);
    row.slot["lvlTxt"].setText(item["item_level"].toString());
    row.slot["emblemMC"].setVisible(item["item_premium"].toBool());
}

QString listedItemTooltip(const Value& id)
{
    static const QHash<QString, QString> words{
        {"wpn", "Weapon"},           {"back", "Back Item"},        {"set", "Clothes"},
        {"hair", "Hairstyle"},       {"accessory", "Accessories"}, {"material", "Material"},
        {"essential", "Essentials"}, {"item", "Consumables"}};
    // The kind is what stands before the first underscore: "material_874" gives "material", shown
    // as "Material". A kind that is not in the table gets no tooltip.
    const QString kind = id.toString().section('_', 0, 0);
    if (!words.contains(kind))
        return {};
    const Value item = Library.getItemInfo(id.toString());
    QStringList lines{item["item_name"].toString(), "(" + words[kind] + ")", "",
                      "Level " + item["item_level"].toString()};
    if (kind == "wpn")
        lines << "<font color=\"#ff0000\">Damage: " + item["item_damage"].toString() + "</font>";
    // The empty string before the description makes a blank line, as the one after the kind does.
    return (lines << "" << item["item_description"].toString()).join('\n');
}

} // namespace

Encyclopedia_Items::Encyclopedia_Items(Main& main)
    : Screen(main, "Encyclopedia_Items"),
      items(*this,
            {.slots = numberedClips(clip, "item_", 12),
             .controls = {clip},
             .movie = [](const Value& id) { return moviePathOf(id.toString()); },
             .show = showListedItem,
             .tooltip = listedItemTooltip,
             .searchIn = [](const Value& id) { return Library.getItemInfo(id.toString())["item_name"].toString(); },
             .waiting = PagedList::Waiting::Search}),
      tabs(*this, {.tabs = itemChapterTabs(clip),
                   .chosen = std::bind_front(&Encyclopedia_Items::changeCategory, this),
                   .isBusy = [this] { return items.isFilling(); }})
{
    onClick(clip["btn_close"], &Encyclopedia_Items::destroy);
    items.onRowClick("", std::bind_front(&Encyclopedia_Items::loadItem, this));
    clip["char_name"].setText(Character.character_name);
    // Fills the first page by way of changeCategory, so the list and its row handler are set up
    // before it.
    tabs.choose(0);
}

void Encyclopedia_Items::changeCategory(int tab)
{
    QStringList ids;
    // The materials tab joins two kinds, consumables first and then materials. A tab without kinds
    // gives an empty list.
    for (const QString& kind : itemChapters[size_t(tab)].second)
        ids << Library.getItemIds(kind, Character.character_gender);
    items.show(ids);
}

void Encyclopedia_Items::loadItem(const PagedList::Row& row)
{
    gesture.count(row.entry.toString());
    doll.tryOn(row.entry.toString());
}

void Encyclopedia_Items::grantItemRequest(const QString& id)
{
    // The id is copied into the first handler, which adds the item to the character's own record
    // when the change is applied; the second only tells the outcome.
    change(
        "CharacterService.addItems", asPlayer(id), [id](const Value&) { Character.addRewards(id); },
        [this](const Value& reply) { tellGrant(main, reply); });
}
