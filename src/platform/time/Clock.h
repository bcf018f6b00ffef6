#pragma once

#include "platform/time/Callback.h"

#include <QtGlobal>

#include <map>
#include <vector>

// The game's one clock. The window turns it with the real time, a test by hand; nothing else knows which.
// Game code schedules through a Scope.
class Clock {
public:
    static Clock& instance();

    // Back to 0 ms and 40 frames a second, with nothing scheduled.
    void reset();

    qint64 now() const; // milliseconds
    // The same, and what the machine has slept through: no delay or frame makes up for that, but the world has gone on.
    qint64 worldTime() const;
    double frameRate() const;
    void setFrameRate(double framesPerSecond); // held within 24 to 180; moves timelines only

    // Runs every delay, tween step and frame that falls due, each once and in the order of their times.
    void advance(qint64 milliseconds);
    void sleepThrough(qint64 milliseconds);
    qint64 untilNextDue() const; // never longer than to the next frame
    qint64 untilNextDelay(qint64 atMost) const;

    // Keeps something alive until the running event has ended.
    void releaseLater(std::shared_ptr<void> thing);
    // To be called by whoever delivers an event from outside, when it has been handled. `advance` does it itself.
    void finishEvent();
    // Handles an event and finishes it. One that is delivered within another ends with the outer one.
    void runEvent(const std::function<void()>& handle);

    // Held by a call or a load while it is under way, so that whoever turns the clock by hand can wait for it.
    using Errand = std::shared_ptr<void>;
    Errand beginErrand();
    int errandsUnderWay() const;

private:
    friend class Scope;
    friend class Stage;
    using Task = std::weak_ptr<timing::Task>;
    static constexpr double usualFrameRate = 40;

    Clock() = default;
    void schedule(Task task, qint64 delay);
    qint64 nextFrameTime() const;
    void moveTo(qint64 later);
    void runNextTask();
    void runFrame();

    qint64 time = 0, slept = 0;
    double rate = usualFrameRate;
    qint64 rateSetAt = 0, framesAtRate = 0; // frame times are counted, not summed, so that they don't drift
    std::multimap<qint64, Task> agenda;
    size_t sweepAgendaAt = 0;
    int tasksThisInstant = 0;
    std::function<void()> stepTimelines;
    std::vector<Task> frameTasks;
    int runningEvents = 0;
    std::vector<std::shared_ptr<void>> released;
    Errand errands = std::make_shared<char>();
};
