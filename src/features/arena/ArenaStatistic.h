#pragma once

#include "app/kit/lists/Tabs.h"

// The player's poster, with the figures of the newest season and of all; and the record book, which has the rest.
class ArenaStatistic : public Screen {
public:
    ArenaStatistic(Main& main, Clip content);

private:
    void onProfile(const Value& reply);
    void showPortrait();
    void showSummaries() const;

    void openDetail();
    void changeTab(int tab);
    void showSeason(int index);
    void searchSeason();
    void showOverall() const;

    const Clip panelMC, detailMC;
    Value overallStats, seasonalStats; // the second newest first
    int currentSeasonIndex = 0;
    Tabs tabs;
};
