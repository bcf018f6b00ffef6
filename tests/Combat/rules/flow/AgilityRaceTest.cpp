#include "Combat/rules/flow/AgilityRace.h"

#include <gmock/gmock.h>

namespace {

// "0: 600 480, 1: 160 600": who wins each run, and where both stand then.
std::string runsOf(int first, int second, int count)
{
    combat::AgilityRace race;
    std::vector<combat::AgilityRace::Runner> runners{{.agility = first}, {.agility = second}};
    std::string runs;
    for (int run = 0; run < count; ++run) {
        const int winner = race.run(runners);
        runs += (run ? ", " : "") + std::to_string(winner) + ": " + std::to_string(runners[0].x) + ' ' +
                std::to_string(runners[1].x);
    }
    return runs;
}

TEST(AgilityRace, WhatIsRunPastTheEndCountsInTheNextRun)
{
    EXPECT_EQ(runsOf(100, 80, 3), "0: 600 480, 1: 160 600, 0: 600 360");
    EXPECT_EQ(runsOf(100, 100, 4), "0: 600 600, 1: 20 600, 0: 600 600, 1: 20 600");
    EXPECT_EQ(runsOf(59, 30, 1), "0: 600 330") << "the slow go by their agility itself";
    EXPECT_EQ(runsOf(60, 31, 1), "0: 600 300");
    EXPECT_EQ(runsOf(0, -5, 2), "0: 600 600, 1: 1 600") << "where nobody would move, they take turns";
    EXPECT_EQ(runsOf(2'000'000'000, 1, 1), "0: 600 0");
}

} // namespace
