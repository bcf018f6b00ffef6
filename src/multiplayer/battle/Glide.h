#pragma once

#include "platform/display/Clip.h"

#include <cmath>

// A figure that steps up is at its goal at once. What the player sees of it follows it there within a few frames.
class Glide {
public:
    // To be called with each frame: `stands` is where the figure is within the layers that show it.
    void follow(QPointF stands, std::initializer_list<Clip> layers)
    {
        lag = (lag + std::exchange(stood, stands) - stands) * 0.45;
        if (lag.manhattanLength() < 1)
            lag = {};
        for (const Clip& layer : layers)
            if (lag != layer.position())
                layer.moveTo(lag.x(), lag.y());
    }

private:
    QPointF stood, lag;
};
