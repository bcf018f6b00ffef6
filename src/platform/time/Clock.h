#pragma once

#include <QtGlobal>

#include <functional>
#include <memory>

// The game's one clock. The window turns it with the real time, a test by hand; nothing else knows which.
// Game code schedules through a Scope.
class Clock {
public:
    static Clock& instance();

    // Back to 0 ms and 40 frames a second, with nothing scheduled.
    void reset();

    qint64 now() const; // milliseconds
    double frameRate() const;
    void setFrameRate(double framesPerSecond); // held within 24 to 180; moves timelines only

    // Runs every delay, tween step and frame that falls due, each once and in the order of their times.
    void advance(qint64 milliseconds);
    qint64 untilNextDue() const;

    // Keeps something alive until the running event has ended.
    void releaseLater(std::shared_ptr<void> thing);
    // To be called by whoever delivers an event from outside, when it has been handled. `advance` does it itself.
    void finishEvent();

    // Held by a call or a load while it is under way, so that whoever turns the clock by hand can wait for it.
    using Errand = std::shared_ptr<void>;
    Errand beginErrand();
    int errandsUnderWay() const;
};
