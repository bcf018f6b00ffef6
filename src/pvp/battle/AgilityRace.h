#pragma once

#include <array>
#include <vector>

namespace pvp {

// The race to the next turn, as every client of a live battle works it out from the same agilities.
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

private:
    int runOneStep(std::vector<Runner>& runners, const std::vector<int>& advances);

    // What a head ran past the end, and who was there last: by their places in the list, whoever stands there next.
    std::array<int, 6> carryOver{};
    int lastAmbush = -1;
};

} // namespace pvp
