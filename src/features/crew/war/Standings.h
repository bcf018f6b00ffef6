// The views of the war that only show: who leads at a castle, and what this season and the last one pay.
#pragma once

#include "app/kit/lists/PagedList.h"
#include "features/groups/GroupScreen.h"

class CastleRanking : public GroupScreen {
public:
    CastleRanking(Main& main, int castleNumber);

private:
    PagedList ranking;
};

class SeasonRewardList : public Screen {
public:
    explicit SeasonRewardList(Main& main);
};

class LastSeason : public Screen {
public:
    LastSeason(Main& main, const Value& season);

private:
    void showPrize(const Clip& slot, const Value& reward);
};
