/*
 * Drives the scheduler with a clock that is advanced by hand and notes the ticks at which states
 * run. A state gets a place in the cycle when it is added and runs when the counter is a multiple
 * of that place, zero included. The later tests change the schedule while it runs and check the
 * clan's timer.
 */
#include "legacy/client/shell/MainProcess.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using legacy::MainProcess;
using testing::ElementsAre;

struct LegacyScheduler : StageTest {
    LegacyScheduler() { process.start(); }

    int tick() const { return int(clock.now() / 500); }
    // Takes an absolute tick, which must not lie before the present one.
    void untilTick(int end) { clock.advance(500 * (end - tick())); }

    legacy::Context context;
    MainProcess& process = context.the<MainProcess>();
};

struct Period {
    const char* what;
    int addedAt, period;
    bool once;
    std::vector<int> runs; // the ticks up to 2500; a cycle has 1200
};

struct LegacySchedulerPeriods : LegacyScheduler, testing::WithParamInterface<Period> {};

TEST_P(LegacySchedulerPeriods, ComeWhenTheCounterIsAMultiple)
{
    std::vector<int> runs;
    const MainProcess::State state([&] { runs.push_back(tick()); });
    untilTick(GetParam().addedAt);
    process.addState(state, GetParam().period, GetParam().once);
    untilTick(2500);
    EXPECT_EQ(runs, GetParam().runs);
}

// 30'000 ms are 60 ticks: 37 + 60 = 97. From 1150 the sum 1210 passes 1200 by 10, and the run
// comes at 1200 - 10 = 1190. From 1199 it passes by 59, which would give 1141, but the counter's
// zero at tick 1200 comes first. 300'000 ms are 600 ticks: 500 + 600 = 1100, then zero at 1200,
// and the same a cycle later. 499 ms make no full tick.
INSTANTIATE_TEST_SUITE_P(Legacy, LegacySchedulerPeriods,
                         testing::Values(Period{"AFullPeriodLater", 37, 30'000, true, {97}},
                                         Period{"SoonerNearTheEnd", 1150, 30'000, true, {1190}},
                                         Period{"AllIsDueAtZero", 1199, 30'000, true, {1200}},
                                         Period{"AgainAndAgain", 500, 300'000, false, {1100, 1200, 2300, 2400}},
                                         Period{"NeverWithoutAPeriod", 3, 0, false, {}},
                                         Period{"NeverBelowATick", 3, 499, false, {}}),
                         [](const auto& info) { return info.param.what; });

TEST_F(LegacyScheduler, TheScheduleMayChangeWhileItRuns)
{
    const auto at = [this](const char* what) { log.push_back(what + (" " + std::to_string(tick()))); };
    std::optional<MainProcess::State> again, last, late, leaving;
    again.emplace([&] {
        at("again");
        // Added again during its own run it keeps place 97, so its next turn is 194, not 157.
        process.addState(*again, 30'000, true);
    });
    const MainProcess::State broken([&] {
        at("broken");
        throw std::runtime_error("it broke");
    });
    const MainProcess::State remover([&] {
        process.removeState(remover);
        // last is due in this same tick, after remover, and must already be left out.
        process.removeState(*last);
        at("remover");
    });
    last.emplace([&] { at("last"); });
    late.emplace([&] { at("late"); });
    leaving.emplace([&] { at("leaving"); });

    untilTick(37);
    process.addState(*again, 30'000, true);
    // The braces copy the states, yet removeState() gets the originals, so a copy has to count as
    // the same state.
    for (const MainProcess::State& state : {broken, remover, *last, *late, *leaving})
        process.addState(state, 30'000);
    // The schedule doesn't keep a state alive, so leaving is not heard at 97.
    leaving.reset(); // its owner is gone
    untilTick(40);
    // 28'500 ms are 57 ticks, and 40 + 57 = 97 again.
    process.addState(*again, 28'500, true); // in its old place: first
    legacy::Out::logger.clear();
    untilTick(194);
    EXPECT_THAT(heard(), ElementsAre("again 97", "broken 97", "remover 97", "late 97", "again 194", "late 194"));
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: MainProcess :: updateStateMachine :: err >> it broke"));
}

TEST_F(LegacyScheduler, TheClanHearsEveryFifteenSeconds)
{
    std::vector<int> heard;
    untilTick(40);
    // Set at tick 40 but first called at 60: the 30 ticks count from the cycle's start, not from
    // this moment.
    process.updateClanTimer = [&] { heard.push_back(tick()); };
    untilTick(130);
    EXPECT_THAT(heard, ElementsAre(60, 90, 120));
}

} // namespace
