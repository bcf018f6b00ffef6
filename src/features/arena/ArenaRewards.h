// What a season pays, and for what.
#pragma once

#include "app/Screen.h"

// The stairs of the leagues. All that it says is in its art.
class ArenaLeague : public Screen {
public:
    ArenaLeague(Main& main, Clip content);
};

// The prize stall. Each key of the server's lists names a shelf of the art.
class ArenaRewards : public Screen {
public:
    ArenaRewards(Main& main, Clip content);

private:
    void getRewardData();
    void onLoaded(const Loaded& loaded);
    void loadRewardIcons(const Value& group, const QString& prefix);
    void loadLeagueRewards(const Value& leagues);
    void fillShelf(const Clip& shelf, const Value& rewards);
    void onDestroy() override;

    const Clip panelMC, leagueMC;
    LoadQueue queue{1};
    Main::Hold overlay;
};
