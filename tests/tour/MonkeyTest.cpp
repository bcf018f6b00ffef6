/*
 * Lets the monkey take 20 random steps from each of six views and expects an empty list of faults.
 * The seed belongs to the parameter, so a walk that fails can be repeated.
 */
#include "tour/monkey/Monkey.h"

#include "support/Checkout.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace {

struct Start {
    const char* view;
    quint32 seed;
};

// GoogleTest finds this by its name and argument, and names the view and seed of a failing test
// with it.
void PrintTo(const Start& start, std::ostream* out)
{
    *out << start.view << " with seed " << start.seed;
}

class MonkeyTest : public testing::TestWithParam<Start> {};

// `./play --monkey 100000` goes everywhere; `--only VIEW --seed N` tells each step of one of these.
TEST_P(MonkeyTest, FindsNoFaultAndTheWayHome)
{
    const auto [view, seed] = GetParam();
    EXPECT_THAT(goOut({.contentFolder = inContent(""), .view = view, .seed = seed, .steps = 20}).faults,
                testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(All, MonkeyTest,
                         testing::Values(Start{"Panels.HUD", 1}, Start{"Panels.Shop", 2}, Start{"Combat.Battle", 3},
                                         Start{"CrewVillage", 4}, Start{"DailyGacha", 5},
                                         Start{"Managers.LoginManager", 6}));

} // namespace
