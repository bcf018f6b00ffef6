// The race on the bar that decides whose turn it is. Each client runs it as well, from what it is told here.
#pragma once

#include "Combat/rules/flow/AgilityRace.h"
#include "platform/data/Value.h"

namespace server::judge {

class Race {
public:
    explicit Race(std::vector<int> ids) : ids(std::move(ids)), runners(this->ids.size()) {} // the earlier wins a tie

    void setAgility(int id, int agility);

    // What the clients need for the run to come: [{i: id, a: agility, p, s}]. Both say where the head is: `p` to those
    // who see their first run, since it includes what the head has run past the end, and `s` to those who know that.
    Value bar() const;

    int run() { return ids[race.run(runners)]; } // answers who has reached the end

private:
    const std::vector<int> ids;
    std::vector<combat::AgilityRace::Runner> runners;
    combat::AgilityRace race;
};

} // namespace server::judge
