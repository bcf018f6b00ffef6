/*
 * Remembers the playing channels with the transform each was given, and multiplies the master
 * volume in only on the way to the channel. Changes of the master volume therefore don't pile up:
 * 0.5 under a master of 0.5 is heard at 0.25, and at 0.5 again once the master is back at 1.
 */
#include "legacy/client/utils/Sounds.h"

namespace legacy {

SoundChannelPtr SoundOutput::play(SoundObject& sound, double from, int times, const SoundTransform& transform)
{
    // Ended channels are dropped at each new sound, which keeps the list from growing without end.
    std::erase_if(playing, [](const Playing& each) { return !each.channel->isPlaying(); });
    const SoundChannelPtr channel = sound.play(from, times, scaled(transform));
    if (channel)
        playing.push_back({channel, transform});
    return channel;
}

void SoundOutput::setTransform(const SoundChannelPtr& channel, const SoundTransform& transform)
{
    for (Playing& each : playing) {
        if (each.channel != channel)
            continue;
        each.transform = transform;
        apply(each);
    }
}

void SoundOutput::stopAll()
{
    // The list is emptied before the first stop, so a change to it during the loop can't disturb
    // the loop.
    for (const Playing& each : std::exchange(playing, {}))
        each.channel->stop();
}

void SoundOutput::setVolume(double volume)
{
    masterVolume = volume;
    for (const Playing& each : playing)
        apply(each);
}

void SoundOutput::apply(const Playing& sound) const
{
    sound.channel->setTransform(scaled(sound.transform));
}

SoundTransform SoundOutput::scaled(SoundTransform transform) const
{
    transform.volume *= masterVolume;
    return transform;
}

} // namespace legacy
