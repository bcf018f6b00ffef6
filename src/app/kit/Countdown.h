#pragma once

#include "platform/display/Clip.h"
#include "platform/time/Deadline.h"
#include "platform/time/Scope.h"

// Counts a server's seconds down to 0, for a screen that shows them as days, hours and minutes. It ends with its scope.
class Countdown {
public:
    struct TimeLeft {
        qint64 days, hours, minutes;

        static TimeLeft of(qint64 seconds);
        QString text() const; // "21d 4h 59m"
    };
    using Show = std::function<void(const TimeLeft&)>;
    using Ended = std::function<void()>;

    explicit Countdown(Scope& scope) : scope(scope) {}

    // Shows the time at once and then every ten seconds, in place of what it was counting. With `ended` a screen can
    // ask what holds from then on. It runs once the time has been over for ten seconds, so that the server knows it,
    // too, but not for a time that was over from the start: else a server that always answers 0 would be asked for
    // ever.
    void start(const Deadline& end, Show show, Ended ended = {});
    void startSeason(const Clip& text, int season, qint64 secondsLeft, Ended ended); // shows `seasonText`
    void stop() const { nextTick.stop(); }

private:
    Scope& scope;
    Running nextTick;
};

// "Season 3 ends in 21d 4h"
QString seasonText(int number, const Countdown::TimeLeft& left);
