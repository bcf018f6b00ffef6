/*
 * Keeps a cue and an end for each frame, and with every change hands the scope one action that
 * runs both in that order.
 */
#include "multiplayer/battle/FrameScript.h"

void FrameScript::at(const Value& index, Scope::Action cue)
{
    if (!index.isNone())
        set(index.toInt(), &Frame::cue, std::move(cue));
}

void FrameScript::atEnd(int index, Scope::Action end)
{
    set(index, &Frame::end, std::move(end));
}

void FrameScript::atEndOf(const QString& label, Scope::Action end)
{
    atEnd(clip.labelFrames(label).end - 1, std::move(end));
}

// The cue may destroy the script, and then the end stays silent.
void FrameScript::set(int index, Scope::Action Frame::*part, Scope::Action action)
{
    if (index < 0 || index >= clip.totalFrames())
        return;
    frames[index].*part = scope.guard(std::move(action));
    // The action owns a copy of the frame, because a cue that destroys the script destroys the map
    // as well.
    scope.atFrame(clip, frameOfIndex(index), [frame = frames[index]] {
        if (frame.cue)
            frame.cue();
        if (frame.end)
            frame.end();
    });
}
