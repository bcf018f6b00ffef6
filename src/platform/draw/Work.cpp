#include "platform/draw/Work.h"

#include <QtConcurrentMap>

namespace draw {

void Work::add(size_t wave, std::function<void()> task)
{
    if (waves.size() <= wave)
        waves.resize(wave + 1);
    waves[wave].push_back(std::move(task));
}

void Work::run(size_t mostAlone)
{
    for (auto& tasks : std::exchange(waves, {})) {
        if (tasks.size() <= mostAlone)
            for (const auto& task : tasks)
                task();
        else
            QtConcurrent::blockingMap(tasks, [](const std::function<void()>& task) { task(); });
    }
}

QImage windowOn(const QImage& image, const QRect& part)
{
    uchar* first = const_cast<uchar*>(image.constScanLine(part.top())) + part.left() * sizeof(QRgb);
    return {first, part.width(), part.height(), image.bytesPerLine(), image.format()};
}

} // namespace draw
