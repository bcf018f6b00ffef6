#include "platform/io/Background.h"

#include "platform/data/Bytes.h"
#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QPointer>
#include <QThreadPool>

namespace background {
namespace {

struct Waiting {
    std::function<void()> done;
    Clock::Errand errand = Clock::instance().beginErrand();
};

// Not Qt's common pool, whose threads draw the stage. It ends before the application does, whose plug-ins it uses.
QThreadPool& pool()
{
    static QPointer<QThreadPool> threads;
    if (!threads) {
        threads = new QThreadPool;
        qAddPostRoutine([] {
            threads->clear();
            delete threads;
        });
    }
    return *threads;
}

void deliver(const std::weak_ptr<Waiting>& job)
{
    if (const auto held = job.lock()) {
        const Clock::Errand errand = std::move(held->errand);
        Clock::instance().runEvent(std::exchange(held->done, {}));
    }
}

} // namespace

Job runThen(std::function<void()> work, std::function<void()> done)
{
    const auto job = std::make_shared<Waiting>(Waiting{std::move(done)});
    pool().start([work = std::move(work), job = std::weak_ptr(job), home = &pool()] {
        if (job.expired())
            return;
        work();
        bytes::releaseThread();
        QMetaObject::invokeMethod(
            home, [job] { deliver(job); }, Qt::QueuedConnection);
    });
    return job;
}

} // namespace background
