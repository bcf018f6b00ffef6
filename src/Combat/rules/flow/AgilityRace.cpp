/*
 * Moves the runners along a bar of 600 in steps sized by agility until one reaches the end, and
 * returns its index. A run sends the last winner back to the start and takes at least one step;
 * what was gained beyond the end is kept by list place.
 */
#include "Combat/rules/flow/AgilityRace.h"

#include <algorithm>
#include <utility>

namespace combat {
namespace {

constexpr int ACTION_BAR_DIVIDER = 20;

// Where nobody would get anywhere, all go alike.
std::vector<int> advancesOf(const std::vector<AgilityRace::Runner>& runners)
{
    int largest = 0;
    for (const auto& runner : runners)
        largest = std::max(largest, runner.agility);
    const int divisor = largest / ACTION_BAR_DIVIDER;
    std::vector<int> advances;
    for (const auto& runner : runners) {
        // With no agility above 0, a step of 1 for everyone keeps the loop in run from going on
        // forever.
        const int agility = largest > 0 ? std::max(runner.agility, 0) : 1;
        // From 60 up, agilities are scaled down: 100 gives a divisor of 5 and a step of 20, while
        // 59 gives 2 and moves the full 59.
        advances.push_back(divisor > 2 ? agility / divisor : agility);
    }
    return advances;
}

} // namespace

int AgilityRace::run(std::vector<Runner>& runners)
{
    if (runners.empty() || runners.size() > carryOver.size())
        return -1;
    for (size_t place = 0; place < runners.size(); ++place)
        runners[place].from = runners[place].x;
    // The excess is taken out here, so that runOneStep does not add it a second time: one who
    // reached 612 sets out from 12.
    if (lastAmbush >= 0 && lastAmbush < std::ssize(runners))
        runners[lastAmbush].from = runners[lastAmbush].x = std::exchange(carryOver[lastAmbush], 0);
    lastAmbush = -1;

    const std::vector<int> advances = advancesOf(runners);
    int leader = runOneStep(runners, advances);
    while (runners[leader].x < ACTION_BAR_WIDTH)
        leader = runOneStep(runners, advances);
    return lastAmbush = leader;
}

int AgilityRace::runOneStep(std::vector<Runner>& runners, const std::vector<int>& advances)
{
    int leader = 0, farthest = -1;
    for (size_t place = 0; place < runners.size(); ++place) {
        const int reached = runners[place].x + advances[place] + std::exchange(carryOver[place], 0);
        if (reached > farthest) {
            farthest = reached;
            leader = int(place);
        }
        runners[place].x = std::min(reached, ACTION_BAR_WIDTH);
        carryOver[place] = reached - runners[place].x;
    }
    return leader;
}

} // namespace combat
