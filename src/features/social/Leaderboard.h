#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/lists/Tabs.h"
#include "features/social/RankingBoard.h"

// The rankings of the seasonal events, a tab each, and what their places will bring.
class Leaderboard : public Screen {
public:
    Leaderboard(Main& main, Clip content);

private:
    void getData(const Value& category);
    void showBoard(const Value& reply);
    void showFreeze(const Value& reply);
    void showTabs();
    void openRewards();
    void closeRewards();
    void showBand(int row, const QString& band);

    const Clip panelMC = clip["panelMC"], rewardMC = panelMC["rewardMC"];
    Tabs tabs;
    RankingBoard board{*this, {.art = panelMC, .scoreField = "kill", .scoreText = "killTxt"}};
    Countdown freeze{scope};
    Value categories; // pairs of key and label, from the first reply
    Value rewards;    // by band: "1", "4-10"
};

// Those who have the most trophies from live battles.
class PvpLeaderboard : public Screen {
public:
    PvpLeaderboard(Main& main, Clip content);

private:
    void leaderboardResponse(const Value& reply);

    const Clip panelMC = clip["panelMC"];
    RankingBoard board{*this, {.art = panelMC, .scoreField = "trophy", .scoreText = "trophiesTxt", .colorField = "id"}};
};
