#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/lists/Tabs.h"
#include "features/social/RankingBoard.h"

// The rankings of the seasonal events, a tab each, and what their places will bring.
class Leaderboard : public Screen {
public:
    // It begins with the board of that event, which is named as in the game data.
    Leaderboard(Main& main, Clip content, const Value& event = {});

private:
    void getData(const Value& category);
    void showBoard(const Value& reply);
    void showFreeze(const Value& reply);
    void showTabs();
    int tabOfEvent() const; // -1 if the server names none for it
    void openRewards();
    void closeRewards();
    void showBand(int row, const QString& band);

    const QString event;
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
