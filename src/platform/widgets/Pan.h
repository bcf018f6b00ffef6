#pragma once

#include "platform/time/Scope.h"

#include <deque>

// Recognises a drag over a clip, and lets it glide on if the pointer is released in motion. Neither such a drag nor
// the press that halts a glide ends in a click.
class Pan {
public:
    // `moved` gets the way since its last call, in the space of the area's parent.
    Pan(const Clip& area, std::function<void(QPointF)> moved);

    void stopGlide() const { glide.stop(); }

private:
    struct Sample {
        qint64 time;
        QPointF point;
    };

    void press(QPointF point);
    void move(QPointF point);
    void release(QPointF point);
    void remember(QPointF point);
    void report(QPointF wayOnStage) const;

    const Clip area;
    const std::function<void(QPointF)> moved;
    bool isPanning = false;
    QPointF reported;
    std::deque<Sample> recent;
    Running glide;
    Scope scope, whilePressed;
};
