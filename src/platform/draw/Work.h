#pragma once

#include <QImage>

#include <functional>
#include <vector>

namespace draw {

// Tasks for all cores, in waves: those of one wave run side by side, once the wave before has finished.
class Work {
public:
    void add(size_t wave, std::function<void()> task);
    // A wave of at most `mostAlone` tasks is done by the calling thread.
    void run(size_t mostAlone = 1);

private:
    std::vector<std::vector<std::function<void()>>> waves;
};

// A part of an image as an image of its own, on the same memory, so that each thread can have its own painter.
QImage windowOn(const QImage& image, const QRect& part);

} // namespace draw
