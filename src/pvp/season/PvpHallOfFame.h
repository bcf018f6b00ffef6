#pragma once

#include "app/kit/lists/PagedList.h"

namespace pvp {

// A folding screen of gold leaf, before which the first three of a past season stand.
class PvpHallOfFame : public Screen {
public:
    PvpHallOfFame(Main& main, Clip content);

private:
    void showHall(const Value& reply);
    void showSeason(const PagedList::Row& row) const;

    PagedList seasons;
};

} // namespace pvp
