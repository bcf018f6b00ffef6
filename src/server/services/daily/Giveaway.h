#pragma once

#include "server/Call.h"

namespace server {

// One round of a series in world/rules/giveaways.json. A series begins again as soon as it ends, so some giveaway is
// always running, and an id says both which series and which round it is.
class Giveaway {
public:
    Giveaway(Call& call, int id); // from 1

    static std::vector<Giveaway> running(Call& call);
    // Draws those that have ended, and hands the winners their prizes.
    static void drawEnded(Call& call);

    std::optional<Giveaway> previous() const;
    QDateTime end() const;
    Value entrants() const { return state()["entrants"]; } // character ids
    Value winners() const { return state()["winners"]; }   // {id, name}
    void enter(const Player& player);

    int id;
    Value series;

private:
    Value state() const { return call->shared(QString("giveaway/%1").arg(id)); }
    void draw();

    Call* call;
};

} // namespace server
