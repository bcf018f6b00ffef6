#pragma once

#include "platform/time/Scope.h"

// The part "fullScreenEffect" of a skill's or a fighter's clip, for as long as it lies above the screens.
class FullScreenLayer {
public:
    ~FullScreenLayer() { remove(); }

    // At the origin and at that scale. Answers the layer, which is empty if the clip has none.
    static Clip place(const Clip& owner, int scale);

    // Lifts it on top within `screens`, in place of the last one, and sees to it that it plays.
    void add(const Clip& owner, const Clip& screens);
    void mirror(); // for one that was drawn to strike the side from which it now comes
    void remove();

private:
    void fsPlay();
    void restart();

    Clip layer;
    Scope watching;
};
