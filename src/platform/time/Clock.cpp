/*
 * Runs scheduled work in simulated time: advance goes from one due moment to the next, taking
 * delays from the agenda and frames from a count at the current rate, until the requested span is
 * used up. Tasks are held weakly, so one that its Scope has let go is passed over. Each step is an
 * event, and what was handed to releaseLater is freed when the outermost event ends.
 */
#include "platform/time/Clock.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double slowestFrameRate = 24, fastestFrameRate = 180;
constexpr int mostTasksAnInstant = 1000;

} // namespace

// Never destroyed: objects that live for the whole run still reach it when they go.
Clock& Clock::instance()
{
    static Clock* const clock = new Clock;
    return *clock;
}

void Clock::reset()
{
    finishEvent();
    // The agenda is emptied first, since stopping a task can free its captures, and their
    // destructors may use the clock.
    for (const auto& [due, task] : std::exchange(agenda, {}))
        timing::stop(task);
    for (const Task& task : std::exchange(frameTasks, {}))
        timing::stop(task);
    finishEvent();
    time = slept = rateSetAt = framesAtRate = tasksThisInstant = 0;
    rate = usualFrameRate;
    // Errands begun earlier no longer count.
    errands = std::make_shared<char>();
}

qint64 Clock::now() const
{
    return time;
}

qint64 Clock::worldTime() const
{
    return time + slept;
}

void Clock::sleepThrough(qint64 milliseconds)
{
    slept += milliseconds;
}

double Clock::frameRate() const
{
    return rate;
}

void Clock::setFrameRate(double framesPerSecond)
{
    const double wanted = std::clamp(framesPerSecond, slowestFrameRate, fastestFrameRate);
    // clamp lets NaN through, which would spoil every later frame time.
    if (std::isnan(wanted) || wanted == rate)
        return;
    rate = wanted;
    // Frames count from here: a change to 25 a second at 1010 ms puts the next one at 1050.
    rateSetAt = time;
    framesAtRate = 0;
}

// At the same instant, delays come before the frame.
void Clock::advance(qint64 milliseconds)
{
    const qint64 end = time + std::max<qint64>(milliseconds, 0);
    finishEvent();
    while (true) {
        // Asked anew each time round, as a task may have changed the rate.
        const qint64 frameTime = nextFrameTime();
        if (!agenda.empty() && agenda.begin()->first <= std::min(frameTime, end))
            runEvent([this] { runNextTask(); });
        else if (frameTime <= end)
            runEvent([this] { runFrame(); });
        else
            break;
    }
    moveTo(end);
}

qint64 Clock::untilNextDue() const
{
    return untilNextDelay(nextFrameTime() - time);
}

qint64 Clock::untilNextDelay(qint64 atMost) const
{
    for (auto entry = agenda.begin(); entry != agenda.end() && entry->first - time < atMost; ++entry) {
        if (!entry->second.expired())
            return entry->first - time;
    }
    return atMost;
}

void Clock::releaseLater(std::shared_ptr<void> thing)
{
    released.push_back(std::move(thing));
}

// What is freed may release more.
void Clock::finishEvent()
{
    // The list is swapped out before it is cleared, so destructors can add to a fresh one.
    while (runningEvents == 0 && !released.empty())
        std::exchange(released, {}).clear();
}

void Clock::runEvent(const std::function<void()>& handle)
{
    ++runningEvents;
    handle();
    --runningEvents;
    finishEvent();
}

Clock::Errand Clock::beginErrand()
{
    return errands;
}

int Clock::errandsUnderWay() const
{
    // Leaves out the clock's own pointer.
    return int(errands.use_count()) - 1;
}

void Clock::schedule(Task task, qint64 delay)
{
    // A delay of nothing that keeps asking for itself must not hold up time.
    const qint64 shortest = tasksThisInstant < mostTasksAnInstant ? 0 : 1;
    // Tasks for the same time stay in the order of scheduling; a negative delay counts as none.
    agenda.emplace(time + std::max(delay, shortest), std::move(task));

    if (agenda.size() > sweepAgendaAt) {
        // Stopped tasks linger as expired entries. If 100 remain, the next sweep waits for more
        // than 264, so sweeps stay rare.
        std::erase_if(agenda, [](const auto& entry) { return entry.second.expired(); });
        sweepAgendaAt = 2 * agenda.size() + 64;
    }
}

qint64 Clock::nextFrameTime() const
{
    // At 180 a second the frames fall at 6, 12 and 17 ms.
    return rateSetAt + qint64(std::ceil(double(framesAtRate + 1) * 1000 / rate));
}

void Clock::moveTo(qint64 later)
{
    time = std::max(time, later);
    tasksThisInstant = 0;
}

void Clock::runNextTask()
{
    const auto entry = agenda.extract(agenda.begin());
    // moveTo clears the count that schedule relies on, so it is called only if time really moves.
    if (entry.key() > time)
        moveTo(entry.key());
    ++tasksThisInstant;
    timing::run(entry.mapped());
}

// Tasks that are added during a frame wait for the next one.
void Clock::runFrame()
{
    moveTo(nextFrameTime());
    // Counted before any task runs, since one may change the rate and so restart the count.
    ++framesAtRate;
    std::erase_if(frameTasks, [](const Task& task) { return task.expired(); });
    const std::vector<Task> tasks = frameTasks;
    if (const auto step = stepTimelines)
        step();
    for (const Task& task : tasks)
        timing::run(task);
}
