// A Scope's dealings with the clock. Those with clips are in display/ScopeOnClips.cpp.
#include "platform/time/Scope.h"

#include "platform/time/Clock.h"

#include <cmath>

using TaskPtr = std::shared_ptr<timing::Task>;

namespace {

// Ends a task whose last step has run; that step may have stopped it, and then it says no more.
void complete(const TaskPtr& task, const Scope::Action& done)
{
    if (!task->isActive())
        return;
    // Stopped first, so the task is already inactive when `done` runs. The caller's pointer keeps
    // it, and `done` within it, alive until then.
    task->stop();
    if (done)
        done();
}

} // namespace

void Running::stop() const
{
    timing::stop(callback);
}

bool Running::isActive() const
{
    // A callback that was stopped during its own call still exists, so existence alone is not
    // enough.
    const auto held = callback.lock();
    return held && held->isActive();
}

Scope::Scope() : life(std::make_shared<char>()) {}

Scope::~Scope()
{
    // Guarded functions fall silent before any captures are freed.
    life.reset();
    // Freeing captures may add new callbacks to this Scope, hence the loop.
    while (!callbacks.empty())
        timing::Callback::stopAll(callbacks);
}

void Scope::clear()
{
    // Guards made earlier watch the old object and expire with it; new ones watch this.
    life = std::make_shared<char>();
    timing::Callback::stopAll(callbacks);
}

Running Scope::after(int milliseconds, Action action)
{
    const TaskPtr task = keep([action = std::move(action)](const TaskPtr& self) { complete(self, action); });
    Clock::instance().schedule(task, milliseconds);
    return Running(task);
}

Running Scope::every(int milliseconds, Action tick, int count, Action done)
{
    const int period = std::max(milliseconds, 1);
    const TaskPtr task =
        keep([period, left = count, tick = std::move(tick), done = std::move(done)](const TaskPtr& self) mutable {
            // A count of 3 goes 2, 1, 0 and ends on the third tick; 0 never gets past the first
            // test.
            const bool isLast = left > 0 && --left == 0;
            // Scheduled before the tick, so the next run precedes whatever the tick schedules for
            // the same time.
            if (!isLast)
                Clock::instance().schedule(self, period);
            if (tick)
                tick();
            if (isLast)
                complete(self, done);
        });
    Clock::instance().schedule(task, period);
    return Running(task);
}

Running Scope::eachFrame(Action action)
{
    const TaskPtr task = keep([action = std::move(action)](const TaskPtr&) { action(); });
    Clock::instance().frameTasks.push_back(task);
    return Running(task);
}

Running Scope::tween(double from, double to, int milliseconds, Ease ease, std::function<void(double)> apply,
                     Action done)
{
    Clock& clock = Clock::instance();
    const TaskPtr task = keep([=, start = clock.now(), done = std::move(done)](const TaskPtr& self) {
        const qint64 passed = Clock::instance().now() - start;
        // A duration of 0 or less fails this test at once, so nothing is divided by it.
        if (passed < milliseconds)
            return apply(std::lerp(from, to, eased(ease, double(passed) / milliseconds)));
        apply(to);
        complete(self, done);
    });
    clock.frameTasks.push_back(task);
    // The frames do the steps and this delay the end, which may fall between two frames. At 40
    // frames a second, 100 ms from 0 gives steps at 25, 50 and 75; at 100 the delay comes first
    // and the frame finds the task stopped.
    clock.schedule(task, milliseconds);
    apply(from);
    return Running(task);
}

TaskPtr Scope::keep(timing::Task::Work work)
{
    auto task = std::make_shared<timing::Task>(std::move(work));
    // The list holds the only lasting strong pointer; the clock and the handles get weak ones.
    timing::Callback::keep(task, callbacks);
    return task;
}
