/*
 * Drives timers, frame callbacks, tweens and guards with a clock that is moved by hand, and checks
 * what ran and when. Callbacks are registered on a scope and come due inside clock.advance(). The
 * clock is one shared instance, so the fixture resets it before each test. Many expectations are a
 * log of name@time entries, in which the order counts too.
 */
#include "platform/time/Scope.h"
#include "platform/time/Clock.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Time : testing::Test {
    Time() { clock.reset(); }

    Scope::Action note(const std::string& what)
    {
        return [this, what] { log.push_back(what + "@" + std::to_string(clock.now())); };
    }

    Clock& clock = Clock::instance();
    Scope scope;
    std::vector<std::string> log;
};

} // namespace

TEST_F(Time, WhatFallsDueRunsInOrderAtItsOwnTime)
{
    scope.after(60, note("late"));
    scope.every(20, note("tick"), 2, note("done"));
    scope.eachFrame(note("frame"));
    scope.after(10, [&] { scope.after(15, note("nested")); });
    clock.advance(60);
    // Frames come 25 ms apart here, and the nested delay is due at 10 + 15 = 25 as well; it goes
    // before the frame.
    EXPECT_THAT(log, ElementsAre("tick@20", "nested@25", "frame@25", "tick@40", "done@40", "frame@50", "late@60"));
}

TEST_F(Time, FrameRateIsBoundedAndLeavesDelaysAlone)
{
    // Over ten simulated seconds 600 frames are 60 a second, 240 are 24 and 1800 are 180, so the
    // rate is held between 24 and 180.
    for (const auto& [asked, frames] : {std::pair{60, 600}, {1, 240}, {999, 1800}}) {
        clock.reset();
        clock.setFrameRate(asked);
        int stepped = 0, ticks = 0;
        scope.eachFrame([&] { ++stepped; });
        scope.every(100, [&] { ++ticks; });
        for (int turn = 0; turn < 1000; ++turn)
            clock.advance(10);
        EXPECT_EQ(stepped, frames) << asked;
        EXPECT_EQ(ticks, 100) << asked;
    }
}

TEST_F(Time, TweenEndsExactlyOnTime)
{
    std::vector<double> values;
    const Running tween = scope.tween(
        100, 160, 60, Ease::Linear, [&](double value) { values.push_back(std::round(value)); }, note("done"));
    clock.advance(500);
    // Steps fall on the frames at 25 and 50, where 100 + 60 * 25 / 60 = 125, and the last at 60
    // itself instead of the next frame at 75.
    EXPECT_THAT(values, ElementsAre(100, 125, 150, 160));
    EXPECT_THAT(log, ElementsAre("done@60"));
    EXPECT_FALSE(tween.isActive());
}

TEST_F(Time, StoppingInTheLastStepSilencesTheCompletion)
{
    Running timer, tween;
    timer = scope.every(
        10, [&] { timer.stop(); }, 1, note("timer"));
    tween = scope.tween(
        0, 1, 10, Ease::Linear, [&](double) { tween.stop(); }, note("tween"));
    clock.advance(100);
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(Time, CallbackMayDestroyItsScope)
{
    auto doomed = std::make_unique<Scope>();
    // The closure destroys the scope it was registered on and then still uses its own capture, so
    // a running callback has to be kept alive until it returns.
    doomed->every(10, [&doomed, last = note("last")] {
        doomed.reset();
        last();
    });
    doomed->after(10, note("too late"));
    clock.advance(100);
    EXPECT_THAT(log, ElementsAre("last@10"));
}

TEST_F(Time, ClearedScopeSilencesTheOldAndServesTheNew)
{
    const auto old = scope.guard(note("old reply"));
    // The second argument is what the guarded function returns once its scope has been cleared.
    const auto answer = scope.guard([](int number) { return number; }, 0);
    EXPECT_EQ(answer(7), 7);
    scope.after(5, note("old delay"));
    scope.clear();
    scope.after(5, note("new delay"));
    old();
    EXPECT_EQ(answer(7), 0);
    scope.guard(note("new reply"))();
    clock.advance(5);
    EXPECT_THAT(log, ElementsAre("new reply@0", "new delay@5"));
}

TEST_F(Time, FinishedCallbacksLetGoOfWhatTheyCaptured)
{
    const auto token = std::make_shared<int>();
    scope.after(10, [token] {});
    scope.every(
        10, [token] {}, 2);
    scope.tween(0, 1, 30, Ease::Linear, [token](double) {});
    scope.after(99999, [token] {}).stop();
    clock.advance(30);
    // Four ways to end are covered: run once, counted out at 20, finished at 30 and stopped early.
    EXPECT_EQ(token.use_count(), 1);
}

TEST_F(Time, EndlessChainOfEmptyDelaysLetsTimePass)
{
    // Each run books the next for the same moment, so an advance that first emptied everything due
    // now would never get to 3.
    Scope::Action again = [&] { scope.after(0, again); };
    again();
    scope.after(3, note("reached"));
    clock.advance(3);
    EXPECT_THAT(log, ElementsAre("reached@3"));
}

TEST_F(Time, NextDueIsTheEarliestLivingDelayOrTheFrame)
{
    scope.after(3, {}).stop();
    scope.after(10, {});
    EXPECT_EQ(clock.untilNextDue(), 10);
    clock.advance(12);
    // The delay ran at 10, so the frame at 25 is next, 13 away from 12.
    EXPECT_EQ(clock.untilNextDue(), 13);
}

TEST_F(Time, ReleasedThingsOutliveTheOutermostEvent)
{
    std::weak_ptr<int> watched;
    scope.after(1, [&] {
        auto thing = std::make_shared<int>();
        watched = thing;
        clock.runEvent([&] { clock.releaseLater(std::move(thing)); });
        EXPECT_FALSE(watched.expired());
    });
    clock.advance(1);
    EXPECT_TRUE(watched.expired());
}

TEST_F(Time, ErrandsFromBeforeAResetDontCount)
{
    const Clock::Errand stale = clock.beginErrand();
    clock.reset();
    Clock::Errand errand = clock.beginErrand();
    // The stale errand is still held here and yet doesn't count.
    EXPECT_EQ(clock.errandsUnderWay(), 1);
    errand.reset();
    EXPECT_EQ(clock.errandsUnderWay(), 0);
}

TEST(Ease, CurvesRunFromNothingToAllThroughTheirKnownPoints)
{
    // Each case is a curve, a time and the way covered by then. The Back curves leave the range:
    // BackIn dips 0.1 below the start at 0.42, and BackOut mirrors it at 1 - 0.42 = 0.58.
    const std::tuple<Ease, double, double> cases[] = {
        {Ease::Linear, 0.25, 0.25},     {Ease::QuadIn, 0.5, 0.25},        {Ease::QuadOut, 0.5, 0.75},
        {Ease::QuadInOut, 0.75, 0.875}, {Ease::CubicIn, 0.5, 0.125},      {Ease::CubicOut, 0.5, 0.875},
        {Ease::BackIn, 0.42, -0.1},     {Ease::CubicInOut, 0.25, 0.0625}, {Ease::BackOut, 0.58, 1.1},
        {Ease::BackInOut, 0.79, 1.05},
    };
    for (const auto& [ease, time, way] : cases) {
        EXPECT_EQ(eased(ease, 0), 0) << int(ease);
        EXPECT_NEAR(eased(ease, time), way, 0.001) << int(ease);
        EXPECT_EQ(eased(ease, 1), 1) << int(ease);
    }
}
