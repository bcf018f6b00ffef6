// The sprites that the Stage steps with each frame: those that play, and those that have yet to begin.
#pragma once

#include <QtGlobal>

#include <memory>
#include <vector>

namespace display {

class Sprite;

class Timelines {
public:
    Timelines();
    ~Timelines();

    // Both do nothing on a thread that has no Stage.
    static void enrol(Sprite& sprite);
    static void excuse(Sprite& sprite); // it has jumped, which is its step if a round is under way

    void step();

private:
    const quint64 serial;
    quint64 round = 1;
    std::vector<std::weak_ptr<Sprite>> enrolled;
};

} // namespace display
