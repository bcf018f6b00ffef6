#include "platform/draw/Work.h"

#include <QSemaphore>
#include <QThreadPool>

#include <atomic>

namespace draw {
namespace {

// Outlives the call: nobody waits for a thread that wakes only when all is done.
struct Shared {
    // Answers how many tasks this thread did.
    int takePart()
    {
        int done = 0;
        for (size_t at = next++; at < count; at = next++, ++done)
            task(at);
        return done;
    }

    const size_t count;
    const std::function<void(size_t)>& task;
    std::atomic<size_t> next = 0;
    QSemaphore doneByOthers{0};
};

} // namespace

void share(size_t count, size_t mostThreads, const std::function<void(size_t)>& task)
{
    // Qt cuts a large fill into parts for its own pool, but not on a thread of that pool, and a gradient's last bit
    // depends on where a part begins. So none of these threads may be of that pool: a picture comes out the same
    // whoever paints what.
    static QThreadPool pool;
    const std::shared_ptr<Shared> shared(new Shared{count, task});
    const size_t threads = std::min({count, mostThreads, size_t(pool.maxThreadCount())});
    for (size_t thread = 1; thread < threads; ++thread)
        pool.tryStart([shared] { shared->doneByOthers.release(shared->takePart()); });
    shared->doneByOthers.acquire(int(count) - shared->takePart());
}

void Work::add(size_t wave, std::function<void()> task)
{
    if (waves.size() <= wave)
        waves.resize(wave + 1);
    waves[wave].push_back(std::move(task));
}

void Work::run()
{
    for (const auto& tasks : std::exchange(waves, {}))
        share(tasks.size(), tasks.size(), [&](size_t at) { tasks[at](); });
}

QImage windowOn(const QImage& image, const QRect& part)
{
    uchar* first = const_cast<uchar*>(image.constScanLine(part.top())) + part.left() * sizeof(QRgb);
    return {first, part.width(), part.height(), image.bytesPerLine(), image.format()};
}

} // namespace draw
