// How the frames of a clip run through a motion that has a length of its own.
#pragma once

#include <QString>

#include <map>

namespace moviec {

// "linear", "in", "out" or "inout", as the art's tables name them.
double easedAs(const QString& ease, double share);

// Between two pinned frames the motion runs evenly; before the first and after the last, at its own speed.
class Timing {
public:
    Timing(int frame, double time) { pin(frame, time); }

    void pin(int frame, double time) { pins[frame] = time; }
    double at(int frame) const;

private:
    std::map<int, double> pins;
};

} // namespace moviec
