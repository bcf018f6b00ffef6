#pragma once

#include "platform/time/Scope.h"

// A thumb that slides along a track. The art stands upright and has the children `track` and `thumb`; turned, it
// serves as a level bar. Positions run from 0 at the top to 1 at the bottom.
class ScrollBar {
public:
    // `pulled` is told where the player wants the thumb; it moves only when it is shown there.
    ScrollBar(const Clip& art, std::function<void(double)> pulled);

    const Clip clip;

    void setLength(double length) const; // stretches the track; the thumb keeps its size
    void show(double position) const;

private:
    void press(Event& event);
    void pullTo(QPointF stagePoint) const;
    double travel() const;

    const Clip track, thumb;
    const std::function<void(double)> pulled;
    double grip = 0; // from the thumb's top to the pointer
    Scope scope, whilePressed;
};
