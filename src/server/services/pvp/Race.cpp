#include "server/services/pvp/Race.h"

#include <algorithm>

namespace server::judge {
namespace {

constexpr int barLength = 600, barDivider = 20;

} // namespace

void Race::setAgility(int id, int agility)
{
    for (Head& head : heads)
        if (head.id == id)
            head.agility = std::max(agility, 0);
}

Value Race::bar() const
{
    Value entries = Value::list();
    for (int index = 0; index < 2; ++index)
        entries.push(Value::record({{"i", heads[index].id},
                                    {"a", heads[index].agility},
                                    {"p", startOf(index)},
                                    {"s", heads[index].position}}));
    return entries;
}

int Race::run()
{
    const int fastest = std::max(heads[0].agility, heads[1].agility);
    if (fastest == 0)
        return heads[lastToAct = lastToAct == 0 ? 1 : 0].id;

    const int slowdown = fastest / barDivider;
    std::array<int, 2> reached{startOf(0), startOf(1)};
    int leader;
    do {
        for (int index = 0; index < 2; ++index)
            reached[index] += slowdown > 2 ? heads[index].agility / slowdown : heads[index].agility;
        leader = reached[1] > reached[0] ? 1 : 0;
    } while (reached[leader] < barLength);

    for (int index = 0; index < 2; ++index) {
        heads[index].position = std::min(reached[index], barLength);
        heads[index].surplus = reached[index] - heads[index].position;
    }
    return heads[lastToAct = lastToArrive = leader].id;
}

} // namespace server::judge
