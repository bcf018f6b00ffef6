/*
 * Keeps one runner for each id, at the same position in both lists, and describes the heads so
 * that clients can run the same race.
 */
#include "server/services/pvp/judge/Race.h"

namespace server::judge {

void Race::setAgility(int id, int agility)
{
    // The id must be one of ids, as its position there picks the runner.
    runners[std::ranges::find(ids, id) - ids.begin()].agility = std::max(agility, 0);
}

Value Race::bar() const
{
    Value heads = Value::list();
    for (int place = 0; place < std::ssize(ids); ++place) {
        const auto& [agility, x, from] = runners[place];
        const int start = std::min(race.startOf(place, x), combat::AgilityRace::ACTION_BAR_WIDTH);
        heads.push(Value::record({{"i", ids[place]}, {"a", agility}, {"p", start}, {"s", x}}));
    }
    return heads;
}

} // namespace server::judge
