/*
 * Passes calls on to the menu bar's movie, which Umbravel holds, and stacks the hints that are due
 * over the map. A table says when each hint is due, what it shows and what a click on it opens.
 * updateMenu refreshes the bar and, if the game stands on the map, builds the hints anew from the
 * player's present state. The click handlers live in one Scope that is cleared with the old hints.
 */
#include "legacy/client/shell/MapMenu.h"

#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/data/Timeline.h"

namespace legacy {

namespace {

// Panel and menuPage exclude each other: the one left out stays null, and clickHint goes by that.
struct MapHint {
    const char* name;
    bool (*isDue)(Character& player);
    int icon; // its frame; 0 leaves it
    int text;
    const char *panel, *menuPage; // one of them opens
};

// The hints don't exclude one another, and their order here is their order in the stack, from the
// bottom up. A player of level 5 with 4 points invested and no items gets the first two at once.
constexpr MapHint mapHints[] = {
    {.name = "profileHint",
     .isDue = [](Character& player) { return player.apInvested() < player.getLevel(); },
     .icon = 2,
     .text = 208,
     .menuPage = Timeline::PROFILE},
    {.name = "itemHint",
     .isDue = [](Character& player) { return player.getInventory(InventoryData::TYPE_ITEM).isEmpty(); },
     .icon = 1,
     .text = 209,
     .panel = "shop_new"},
    {.name = "chuninExamHint",
     .isDue =
         [](Character& player) {
             return player.getData(DBCharacterData::RANK).toInt() == int(RankData::GENIN) && player.getLevel() == 20;
         },
     .icon = 1,
     .text = 210,
     .panel = "mission_2"},
    {.name = "firstMissionHint",
     .isDue =
         [](Character& player) {
             // Exactly one success counts: with none, or from the second on, the hint is gone.
             const auto missions = player.getInventory(InventoryData::TYPE_MISSION).fields();
             return std::ranges::count_if(missions, [](const auto& one) { return one.value["success"].toBool(); }) == 1;
         },
     .text = 697,
     .panel = "mission_2"},
};

constexpr double hintHeight = 30;

} // namespace

void MapMenu::gotoMap()
{
    the<Umbravel>().gotoMap();
}

std::shared_ptr<MapMenuMovie> MapMenu::mapMenu() const
{
    return codeOf<MapMenuMovie>(the<Umbravel>().mapMenuMc);
}

Clip MapMenu::clip() const
{
    // Before the bar is loaded there is no movie to ask, so an empty clip stands in.
    const auto& movie = the<Umbravel>().mapMenuMc;
    return movie ? movie->clip : Clip();
}

void MapMenu::updateMenu(bool flag)
{
    mapMenu()->update(flag);
    if (the<Movies>().checkGameStatus() == Timeline::MAP)
        showHints();
}

void MapMenu::showHints()
{
    // Old hints and their handlers go first, even if there is no player, so repeated updates
    // neither pile up clips nor leave clicks behind.
    const Clip holder = the<Shell>().getMainMc()["hintsMc"];
    holder.removeChildren();
    clicks.clear();
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    for (const MapHint& hint : mapHints) {
        // An empty clip stands both for a hint that isn't due and for a missing asset, and either
        // is skipped without leaving a gap.
        const Clip clip = hint.isDue(*player) ? the<Umbravel>().document->getAsset("Hint") : Clip();
        if (!clip)
            continue;
        clip.setName(hint.name);
        if (hint.icon > 0)
            clip["hintIcon.icon"].gotoAndStop(hint.icon);
        clip["txt"].setText(the<Shell>().text(hint.text).toString());
        // Keeping a reference to the hint is fine, as the table lasts as long as the program.
        clicks.on(clip, Event::Click, [this, &hint](Event&) { clickHint(hint.panel, hint.menuPage); });
        // Counted before this clip is added: the first hint is moved by 0, the second by 30
        // upwards, the third by 60.
        clip.setY(clip.y() - hintHeight * holder.childCount());
        holder.add(clip);
    }
}

void MapMenu::clickHint(const char* panel, const char* menuPage)
{
    if (panel)
        the<Panel>().show(panel);
    else
        mapMenu()->show(menuPage);
}

} // namespace legacy
