#include "app/kit/lists/Looks.h"

namespace {

// The frames of this very clip.
Looks framesOf(const Clip& clip, const Looks& unlabelled)
{
    if (!clip.hasLabel("normal"))
        return unlabelled;
    return {clip.labelFrames("normal").start, clip.labelFrames("over").start, clip.labelFrames("selected").start};
}

void showLook(const Clip& clip, int frame)
{
    if (frame >= 1 && frame <= clip.totalFrames())
        clip.gotoAndStop(frame);
}

} // namespace

void Looks::show(const Clip& clip, bool isSelected) const
{
    const Looks frames = framesOf(clip, *this);
    showLook(clip, isSelected ? frames.selected : frames.normal);
}

void Looks::followPointer(const Clip& clip, Scope& scope) const
{
    const Looks frames = framesOf(clip, *this);
    const auto change = [](int from, int to) {
        return [=](Event& event) {
            if (event.current.currentFrame() == from)
                showLook(event.current, to);
        };
    };
    scope.on(clip, Event::RollOver, change(frames.normal, frames.over));
    scope.on(clip, Event::RollOut, change(frames.over, frames.normal));
}

std::vector<Clip> numberedClips(const Clip& art, const QString& prefix, int count, int first)
{
    std::vector<Clip> clips;
    for (int number = first; number < first + count; ++number)
        clips.push_back(art.numbered(prefix, number));
    return clips;
}

std::vector<Clip> namedClips(const Clip& art, const QStringList& names)
{
    std::vector<Clip> clips;
    for (const QString& name : names)
        clips.push_back(art[name]);
    return clips;
}
