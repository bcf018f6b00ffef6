#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/lists/PagedList.h"

namespace pvp {

// The pagoda behind the ring: a storey for each league, with a light in those that the player has reached. On the
// ladder beside it stand the next above and below.
class PvpLeague : public Screen {
public:
    PvpLeague(Main& main, Clip content);

private:
    void showLeague(const Value& reply);
    void showStorey(int storey, const Value& reply);
    void showPrize(const Value& rewards);
    void showRung(const PagedList::Row& row) const;

    PagedList ladder;
    Countdown seasonsEnd{scope};
};

} // namespace pvp
