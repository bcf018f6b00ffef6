/*
 * Turns a clip at frame 1 of its own timeline; a random number of 0 gives -140, and 0.5 gives -50.
 */
#include "app/clips/RandomTiltClip.h"

#include "Storage/NumberUtil.h"

RandomTiltClip::RandomTiltClip(Clip decoration) : clip(std::move(decoration))
{
    scope.atFrame(clip, 1, [this] { clip.setRotation(NumberUtil::getRandom() * 180 - 140); });
}
