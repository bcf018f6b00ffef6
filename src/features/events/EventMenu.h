#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// The notice board. It knows no event by name: each entry of the server's list names the screen that it opens.
class EventMenu : public Screen {
public:
    EventMenu(Main& main, Clip content);

private:
    PagedList::Setup listOf(const Clip& art, std::vector<Clip> slots, void (EventMenu::*show)(const PagedList::Row&));
    void selectTab(int tab, int page);
    void showSeason(const PagedList::Row& row);
    void showNotice(const PagedList::Row& row);
    void openEntry(const PagedList::Row& row);

    const Clip panelMC = clip["panelMC"];
    const Clip seasonMC = panelMC["seasonMC"];
    const Clip gridMC = panelMC["gridMC"];
    PagedList seasons{*this, listOf(seasonMC, {seasonMC["poster"]}, &EventMenu::showSeason)};
    PagedList notices{*this, listOf(gridMC, numberedClips(gridMC, "item_", 8), &EventMenu::showNotice)};
    Tabs tabs;
};
