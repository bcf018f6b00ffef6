// The race on the bar that decides whose turn it is. Each client runs it as well, from the agilities that it is told,
// so every rounding here is the clients', too.
#pragma once

#include "platform/data/Value.h"

#include <array>

namespace server::judge {

class Race {
public:
    explicit Race(std::array<int, 2> ids) : heads{{{ids[0]}, {ids[1]}}} {} // the first wins a tie

    void setAgility(int id, int agility);

    // What the clients need for the run to come: [{i: id, a: agility, p, s}]. Both say where the head is: `p` to those
    // who see their first run, since it includes what the head has run past the end, and `s` to those who know that.
    Value bar() const;

    int run(); // answers who has reached the end; if nobody moves, they take turns

private:
    struct Head {
        int id;
        int agility = 0; // never below 0
        int position = 0;
        int surplus = 0; // past the end
    };

    int startOf(int index) const { return (index == lastToArrive ? 0 : heads[index].position) + heads[index].surplus; }

    std::array<Head, 2> heads;
    int lastToArrive = -1, lastToAct = -1;
};

} // namespace server::judge
