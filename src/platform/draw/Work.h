#pragma once

#include <QImage>

#include <functional>
#include <vector>

namespace draw {

// Does `task(0)` to `task(count - 1)` on at most `mostThreads` threads, of which the calling one is the first.
void share(size_t count, size_t mostThreads, const std::function<void(size_t)>& task);

// Tasks for all cores, in waves: those of one wave run side by side, once the wave before has finished.
class Work {
public:
    void add(size_t wave, std::function<void()> task);
    void run();

private:
    std::vector<std::vector<std::function<void()>>> waves;
};

// A part of an image as an image of its own, on the same memory, so that each thread can have its own painter.
QImage windowOn(const QImage& image, const QRect& part);

} // namespace draw
