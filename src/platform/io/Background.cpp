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

// Not Qt's common pool, whose threads draw the stage. They end before the application does, whose plug-ins they use;
// who is stuck is left behind.
QThreadPool& pool(Hands hands)
{
    static QPointer<QThreadPool> many, apart;
    if (!many) {
        many = new QThreadPool;
        apart = new QThreadPool;
        apart->setMaxThreadCount(1);
        apart->setExpiryTimeout(-1);
        qAddPostRoutine([] {
            constexpr int moment = 1'000;
            many->clear();
            apart->clear();
            delete many;
            if (apart->waitForDone(moment))
                delete apart;
        });
    }
    return hands == Hands::Many ? *many : *apart;
}

void deliver(const std::weak_ptr<Waiting>& job)
{
    if (const auto held = job.lock()) {
        const Clock::Errand errand = std::move(held->errand);
        Clock::instance().runEvent(std::exchange(held->done, {}));
    }
}

} // namespace

Job runThen(Hands hands, std::function<void()> work, std::function<void()> done)
{
    const auto job = std::make_shared<Waiting>(Waiting{std::move(done)});
    pool(hands).start([work = std::move(work), job = std::weak_ptr(job), home = &pool(hands)] {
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
