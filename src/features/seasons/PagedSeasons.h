#pragma once

#include "features/seasons/SeasonMenu.h"

// A season whose bosses are leafed through, one a page.
class PagedSeason : public SeasonMenu {
protected:
    PagedSeason(Main& main, Clip content, Season season);

    void openBossDetail();
    virtual void showStanding(const SeasonBoss& boss) = 0;

    const Clip bossDetailMc = panelMC["bossDetailMc"];
    int currentPage = 1;

private:
    void changePage(int by);
    void updateBossDetail();
};

// Five bosses, of which the last waits until the others have been beaten often enough.
class HalloweenMenu : public PagedSeason {
public:
    HalloweenMenu(Main& main, Clip content);

private:
    void initUI() override;
    void showStanding(const SeasonBoss& boss) override;
};

// Each boss is open or locked as the server says.
class SummerMenu : public PagedSeason {
public:
    SummerMenu(Main& main, Clip content);

private:
    void initUI() override;
    void showStanding(const SeasonBoss& boss) override;
};
