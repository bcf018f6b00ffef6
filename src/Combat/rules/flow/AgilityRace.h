#pragma once

#include <array>
#include <vector>

namespace combat {

// The race to the next turn of a live battle, as its server and every client work it out from the same agilities.
class AgilityRace {
public:
    static constexpr int ACTION_BAR_WIDTH = 600;

    struct Runner {
        int agility = 0;
        int x = 0;    // 0 to the width
        int from = 0; // where it sets out in this run: the last winner begins anew
    };

    // Runs until one is at the end, and answers its index. Of two that are equally far, the earlier wins.
    int run(std::vector<Runner>& runners);

    // Where a runner that stands at `x` sets out in the next run, with what it has run past the end.
    int startOf(int place, int x) const { return (place == lastAmbush ? 0 : x) + carryOver[place]; }

private:
    int runOneStep(std::vector<Runner>& runners, const std::vector<int>& advances);

    // What a head ran past the end, and who was there last: by their places in the list, whoever stands there next.
    std::array<int, 6> carryOver{};
    int lastAmbush = -1;
};

} // namespace combat
