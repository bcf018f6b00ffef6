/*
 * Shows a hub of three tabs, whose entries are read from EventHubState. Choosing a tab fills one
 * of two paged lists: the seasonal tab shows a single poster at a time, the other two share a grid
 * of eight buttons. The chosen tab and page are written back to EventHubState, so a menu built
 * anew opens where the last one was left. Pressing an entry closes the menu and loads the panel
 * that the entry names.
 */
#include "features/events/EventMenu.h"

#include "app/kit/Frames.h"
#include "app/tasks/EventHubState.h"
#include "platform/movie/Swf.h"

namespace {

constexpr struct HubTab {
    // Serves twice: as the key of the tab's entries in event_data and as what event_current_tab
    // remembers.
    const char* id;
    const char* title;
} hubTabs[]{{"seasonal", "Seasonal Events"}, {"event:permanent", "Main Events"}, {"features", "Main Features"}};
// Positions in hubTabs. Its order must stay that of the three button clips given to tabs, since
// one index serves both.
constexpr int seasonalTab = 0, mainEventsTab = 1;
constexpr QSizeF posterSize(1178, 790);

Value entriesOfTab(int tab)
{
    const Value entries = EventHubState.event_data[hubTabs[tab].id];
    // A tab without a list counts as empty, so callers needn't check the type.
    return entries.isList() ? entries : Value::list();
}

int rememberedTab()
{
    const auto isIt = [](const HubTab& tab) { return EventHubState.event_current_tab == tab.id; };
    const auto found = std::ranges::find_if(hubTabs, isIt);
    // An id that no tab has leads to the seasonal tab.
    return found == std::end(hubTabs) ? seasonalTab : int(found - hubTabs);
}

// Nothing, if its download has failed.
Clip posterOf(const Value& event)
{
    if (!event.has("image"))
        return {};
    const auto picture = swf::readPicture(event["image"].toBytes(), event["img"].toString());
    return picture ? Clip::of(*picture) : Clip();
}

} // namespace

EventMenu::EventMenu(Main& main, Clip content)
    : Screen(main, std::move(content)),
      tabs(*this, {.tabs = namedClips(panelMC, {"btn_seasonal", "btn_mainevent", "btn_mainfeature"}),
                   .chosen = [this](int tab) { selectTab(tab, 1); }})
{
    onClick(panelMC["btn_close"], &EventMenu::destroy);
    seasons.onRowClick("btn_start", std::bind_front(&EventMenu::openEntry, this));
    notices.onRowClick("", std::bind_front(&EventMenu::openEntry, this));
    for (int tab = 0; tab < int(std::size(hubTabs)); ++tab)
        tabs[tab]["txt"].setText(hubTabs[tab].title);

    // Only the opening skips an empty seasonal tab; pressed by hand, it shows emptyMC.
    if (rememberedTab() == seasonalTab && entriesOfTab(seasonalTab).isEmpty())
        selectTab(mainEventsTab, 1);
    else
        selectTab(rememberedTab(), EventHubState.event_current_page);
}

PagedList::Setup EventMenu::listOf(const Clip& art, std::vector<Clip> slots,
                                   void (EventMenu::*show)(const PagedList::Row&))
{
    // Runs when a page has been shown, not here: listOf is called while the lists themselves are
    // still being built.
    const auto rememberPage = [this, art] {
        EventHubState.event_current_page = (art == seasonMC ? seasons : notices).page();
    };
    return {.slots = std::move(slots),
            .controls = {art},
            .show = std::bind_front(show, this),
            .afterPage = rememberPage,
            .looks = {.over = 0, .selected = 0}};
}

// The grid lies over the season's poster, which needn't hide for it.
void EventMenu::selectTab(int tab, int page)
{
    const bool isSeasonal = tab == seasonalTab;
    const Value entries = entriesOfTab(tab);
    EventHubState.event_current_tab = hubTabs[tab].id;
    tabs.mark(tab);
    panelMC["txt_title"].setText(hubTabs[tab].title);
    panelMC["emptyMC"].setVisible(entries.isEmpty());
    gridMC.setVisible(!isSeasonal);
    seasonMC.setVisible(!isSeasonal || !entries.isEmpty());
    (isSeasonal ? seasons : notices).show(entries, page);
}

void EventMenu::showSeason(const PagedList::Row& row)
{
    row.slot["txt_name"].setText(row.entry["name"].toString());
    row.slot["txt_desc"].setText(row.entry["desc"].toString());
    row.slot["txt_date"].setText(row.entry["date"].toString());
    // The slot is used again for each page, so the previous poster has to go even if this entry
    // has none.
    row.slot["imageHolder"].removeChildren();
    if (const Clip poster = posterOf(row.entry)) {
        poster.setWidth(posterSize.width());
        poster.setHeight(posterSize.height());
        row.slot["imageHolder"].add(poster);
    }
}

void EventMenu::showNotice(const PagedList::Row& row)
{
    initButton(row.slot, nullptr, row.entry["name"].toString());
    // An icon without a frame of its own falls back to the first.
    if (!gotoFrame(row.slot["iconMC"], row.entry["icon"]))
        row.slot["iconMC"].gotoAndStop(1);
}

void EventMenu::openEntry(const PagedList::Row& row)
{
    const QString panel = row.entry["panel"].toString();
    destroy();
    if (row.entry["inside"].toBool())
        main.loadPanel("Panels." + panel);
    else
        main.loadExternalSwfPanel(panel, panel);
}
