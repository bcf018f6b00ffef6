// The arena's two rankings. A tap on a player opens their profile, without their skills.
#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// One squad's players. It lives as long as the arena, mostly hidden.
class SquadBoard : public Screen {
public:
    SquadBoard(Main& main, Clip art, Main::Action refused);

    void openSquadInfo(int squad, const QString& header);

private:
    const Main::Action refused;
    PagedList players;
};

// The five squads in their order, and everybody.
class ArenaLeaderboard : public Screen {
public:
    ArenaLeaderboard(Main& main, Clip content);

private:
    void leaderboardResponse(const Value& reply);
    void updateEffectData(int position);

    const Clip panelMC;
    Value squads;
    Tabs squadPictures;
    PagedList players;
};
