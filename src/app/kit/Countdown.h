#pragma once

#include "platform/time/Deadline.h"
#include "platform/time/Scope.h"

// Counts a server's seconds down to 0, for a screen that shows them as days, hours and minutes. It ends with its scope.
class Countdown {
public:
    struct TimeLeft {
        qint64 days, hours, minutes;

        static TimeLeft of(qint64 seconds);
    };
    using Show = std::function<void(const TimeLeft&)>;
    using Ended = std::function<void()>;

    explicit Countdown(Scope& scope) : scope(scope) {}

    // Shows the time at once and then every ten seconds, in place of what it was counting. With `ended`, which runs
    // when the time is over, a screen can ask what holds from then on.
    void start(const Deadline& end, Show show, Ended ended = {});
    void stop() const { nextTick.stop(); }

private:
    Scope& scope;
    Running nextTick;
};
