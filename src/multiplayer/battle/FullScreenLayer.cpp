/*
 * Lifts one named part of a clip above the screens, restarts it if it doesn't move by itself, and
 * takes it away when another comes or the object dies.
 */
#include "multiplayer/battle/FullScreenLayer.h"

#include "platform/display/Stage.h"

namespace {

const QString layerName = "fullScreenEffect", stoppedMark = "fsStopped";
constexpr int lastFreshFrame = 3;

} // namespace

Clip FullScreenLayer::place(const Clip& owner, int scale)
{
    const Clip layer = owner.find(layerName);
    layer.setMatrix(QTransform::fromScale(scale, scale));
    return layer;
}

void FullScreenLayer::add(const Clip& owner, const Clip& screens)
{
    remove();
    layer = owner.find(layerName);
    if (!layer)
        return;
    layer.setPointerEnabled(false);
    screens.add(layer);
    fsPlay();
}

void FullScreenLayer::mirror()
{
    layer.setX(Stage::width);
    // Turning the sign keeps the size from place(): 2 becomes -2, drawn leftwards from the right
    // edge. A second call would turn it back but leave it at that edge.
    layer.setScaleX(-layer.scaleX());
}

void FullScreenLayer::remove()
{
    watching.clear();
    const Clip leaving = std::exchange(layer, {});
    leaving.stopAll();
    // fsPlay() reads this mark and restarts such a layer at once, without watching it first.
    leaving.setProperty(stoppedMark, true);
    leaving.removeFromParent();
}

// A fresh layer gets two frames to show that it plays by itself.
void FullScreenLayer::fsPlay()
{
    if (layer.property(stoppedMark).toBool() || layer.currentFrame() > lastFreshFrame)
        return restart();
    watching.eachFrame([this, noted = layer.currentFrame(), seen = 0]() mutable {
        if (++seen < 2)
            return;
        // A layer with a single frame can't move on, so standing still proves nothing there.
        if (layer.currentFrame() == noted && layer.totalFrames() > 1)
            restart();
        watching.clear();
    });
}

void FullScreenLayer::restart()
{
    layer.setProperty(stoppedMark, false);
    if (layer.totalFrames() > 1)
        layer.gotoAndPlay(1);
    layer.playAll();
}
