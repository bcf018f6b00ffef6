/*
 * Plays a list of tracks on one music channel, and short effects beside it, through the shared
 * sound output. `playMusic` takes the list and starts its first track; the end of a track played
 * once leads to `playNextMusic`, until the last one is started again with a huge repeat count.
 * Music and effects share one transform, so the sides an effect sets also hold for music started
 * later.
 */
#include "legacy/client/utils/Mixer.h"

#include "legacy/Copy.h"
#include "legacy/utils/Out.h"

namespace legacy {

bool Mixer::fail(const char* operation, const char* reason)
{
    Out::error("Mixer", QString("Mixer::%1 error: %2").arg(operation, reason));
    return false;
}

// ---- Music

SoundObjectPtr Mixer::track(size_t index) const
{
    return bgMusic && index < bgMusic->size() ? (*bgMusic)[index] : nullptr;
}

// True means that the track exists, even if the output gave no channel for it. Only a track played
// once gets a follow-up.
bool Mixer::playTrack(size_t index, int times)
{
    const SoundObjectPtr sound = track(index);
    musicChannel = sound ? the<SoundOutput>().play(*sound, 0, times, soundTransform) : nullptr;
    if (musicChannel && times == once)
        musicChannel->onComplete = scope.guard([this] { playNextMusic(); });
    return bool(sound);
}

bool Mixer::playMusic(const std::optional<Tracks>& tracks)
{
    const auto given = tracks; // maybe the very list that is about to be forgotten
    stopMusic();
    bgMusic = given;
    soundTransform.volume = volume;
    if (!music)
        return true;
    currentMusic = 0;
    if ((!bgMusic || bgMusic->empty()) && the<Copy>().playsNoTracks)
        return true;
    // A single track repeats from the start; with two or more, the first plays once so that its
    // end brings the second.
    return playTrack(0, bgMusic && bgMusic->size() > 1 ? once : endless) ||
           fail("playMusic", "there is no first track");
}

bool Mixer::playNextMusic()
{
    ++currentMusic;
    musicChannelPosition = 0;
    if (!music)
        return true;
    // With three tracks, `currentMusic` goes 0, 1, 2 and then 3, which is past the end, so track 2
    // is started again, this time endlessly.
    const bool isInList = bgMusic && currentMusic < bgMusic->size();
    return (isInList ? playTrack(currentMusic, once) : playTrack(currentMusic - 1, endless)) ||
           fail("playNextMusic", "there is no such track");
}

void Mixer::stopMusic()
{
    if (music && musicChannel)
        musicChannel->stop();
    // An empty list, not an absent one: `isPlayingMusic` then answers false without reporting a
    // failure.
    bgMusic = Tracks();
    musicChannelPosition = 0;
}

bool Mixer::toggleMusic()
{
    music = !music;
    if (music)
        return playMusic(bgMusic) || fail("toggleMusic", "the music can't be played");
    // `stopMusic` won't do here, since it would forget the list that switching on again needs.
    if (musicChannel)
        musicChannel->stop();
    return true;
}

void Mixer::musicPlayerToggleMusic()
{
    music = !music;
    music ? resumeSound() : pauseSound();
}

void Mixer::pauseSound()
{
    if (!musicChannel)
        return;
    musicChannelPosition = musicChannel->position();
    musicChannel->stop();
}

// It is the first track, whichever was paused.
void Mixer::resumeSound()
{
    const SoundObjectPtr first = track(0);
    if (!first)
        return;
    soundTransform.volume = volume;
    // No `onComplete` is set on this channel, so no other track follows it.
    musicChannel = the<SoundOutput>().play(*first, musicChannelPosition, endless, soundTransform);
}

bool Mixer::isPlayingMusic() const
{
    if (music && !bgMusic)
        return fail("playMusic", "there is no list");
    // The list exists here: with music on, its absence has already returned above, and with music
    // off it isn't looked at.
    return music && !bgMusic->empty();
}

SoundObjectPtr Mixer::getCurrentMusic() const
{
    const size_t count = bgMusic ? bgMusic->size() : 0;
    // During the endless repeat `currentMusic` is one too high: 3 for three tracks, which becomes
    // 2.
    return count > 0 ? track(std::min(currentMusic, count - 1)) : nullptr; // the last one goes on and on
}

QString Mixer::getCurrentMusicLinkageString() const
{
    const SoundObjectPtr first = track(0);
    return first ? first->toString() : QString();
}

// ---- Effects

bool Mixer::playSound(const SoundObjectPtr& sound)
{
    return playEffect(sound, soundTransform.leftToLeft, soundTransform.rightToRight, "playSound");
}

bool Mixer::playSoundOnLeft(const SoundObjectPtr& sound)
{
    return playEffect(sound, 1, 0.5, "playSoundOnLeft");
}

bool Mixer::playSoundOnRight(const SoundObjectPtr& sound)
{
    return playEffect(sound, 0.5, 1, "playSoundOnRight");
}

bool Mixer::playEffect(const SoundObjectPtr& sound, double left, double right, const char* operation)
{
    // Set before the switch is tested, so the sides change even while effects are off.
    soundTransform = {volume, left, right};
    if (!sfx)
        return true;
    if (!sound)
        return fail(operation, "there is no sound");
    // The channel isn't kept, so `stopSfx` can't reach this sound, but `muteAll` can.
    the<SoundOutput>().play(*sound, 0, once, soundTransform);
    return true;
}

bool Mixer::playSfx(const SoundObjectPtr& sound, const QString& channelId)
{
    if (!sound)
        return fail("playSound", "there is no sound");
    SfxChannel& slot = sfxChannels[latestSfxChannel];
    // Slot 9 is followed by (9 + 1) % 10 = 0.
    latestSfxChannel = (latestSfxChannel + 1) % sfxChannelAmount;
    if (slot.sfxChannel)
        slot.sfxChannel->stop();
    slot = {channelId, the<SoundOutput>().play(*sound, 0, once, soundTransform)};
    return true;
}

bool Mixer::stopSfx(const QString& channelId)
{
    // If several slots bear the name, the lowest is taken. An effect that ended by itself still
    // counts as found until its slot is used again.
    const auto slot = std::ranges::find(sfxChannels, channelId, &SfxChannel::channelId);
    if (slot == sfxChannels.end() || !slot->sfxChannel)
        return false;
    slot->channelId = "";
    slot->sfxChannel->stop();
    return true;
}

// ---- All of it

void Mixer::setVolume(double newVolume)
{
    // `volume` is what later sounds start from; the transform is what the music channel gets now.
    // Effects already playing keep theirs.
    volume = soundTransform.volume = newVolume;
    the<SoundOutput>().setTransform(musicChannel, soundTransform);
}

void Mixer::muteAll()
{
    the<SoundOutput>().stopAll();
}

} // namespace legacy
