/*
 * Checks that a deadline counts the machine's sleep while a delay on the same clock does not, and
 * that the seconds left round up and stop at zero.
 */
#include "platform/time/Deadline.h"

#include "platform/time/Scope.h"

#include <gtest/gtest.h>

TEST(Deadline, ComesNearerWhileTheMachineSleepsButADelayWaitsItOut)
{
    Clock& clock = Clock::instance();
    clock.reset();
    Scope scope;
    bool hasRun = false;
    scope.after(20'000, [&] { hasRun = true; });
    const Deadline end(130), past(-5), farthest(std::numeric_limits<qint64>::max());
    clock.advance(10'001);
    // 119,999 ms remain, which round up to 120.
    EXPECT_EQ(end.secondsLeft(), 120);
    clock.sleepThrough(119'000);
    EXPECT_EQ(end.secondsLeft(), 1);
    EXPECT_FALSE(hasRun);
    clock.sleepThrough(5000);
    EXPECT_EQ(end.secondsLeft(), 0);
    EXPECT_EQ(past.secondsLeft(), 0);
    EXPECT_GT(farthest.secondsLeft(), 0);
}
