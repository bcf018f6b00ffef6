#pragma once

#include "app/kit/lists/PagedList.h"

namespace pvp {

// The scroll in which the server writes down who has fought whom. It lives as long as the PvP screen, mostly hidden.
class BattleHistory : public Screen {
public:
    BattleHistory(Main& main, Clip art);

    void open();

private:
    void showMatch(const PagedList::Row& row) const;
    void showDetail(const Value& match);
    void showFighter(const QString& side, const Value& fighter);
    void fillSlots(const QString& prefix, int count, const QStringList& ids);

    const Clip battleDetailMC = clip["battleDetailMC"];
    PagedList matches;
};

} // namespace pvp
