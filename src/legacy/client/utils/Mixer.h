#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/utils/Sounds.h"
#include "platform/time/Scope.h"

#include <array>
#include <optional>

namespace legacy {

// What the mixer keeps, and what it starts with.
struct MixerState {
    using Tracks = std::vector<SoundObjectPtr>;
    static constexpr int sfxChannelAmount = 10;
    struct SfxChannel {
        QString channelId;
        SoundChannelPtr sfxChannel;
    };

    SoundTransform soundTransform;
    double volume = 1;
    bool sfx = true, music = true;
    SoundChannelPtr musicChannel;
    std::optional<Tracks> bgMusic = Tracks();
    size_t currentMusic = 0;
    double musicChannelPosition = 0;
    std::array<SfxChannel, sfxChannelAmount> sfxChannels;
    int latestSfxChannel = 0;
};

// Music from a list of tracks, and short effects, under one volume and a switch for each. An operation that answers
// false has failed, and the log says why.
class Mixer : Member, MixerState {
public:
    using MixerState::Tracks;

    explicit Mixer(Context& context) : Member(context) {}

    // Each track once, and the last one without end. While music is off, the list is only kept.
    bool playMusic(const std::optional<Tracks>& tracks = {});
    bool playNextMusic();          // when a track has ended
    void stopMusic();              // and forgets the list
    bool toggleMusic();            // on again, the list begins anew
    void musicPlayerToggleMusic(); // on again, its first track goes on
    void pauseSound();
    void resumeSound();
    void setMusic(bool on) { music = on; } // starts and stops nothing
    bool getMusic() const { return music; }
    bool isPlayingMusic() const; // or would, but for `muteAll`
    bool checkMusicByVolume() const { return music && soundTransform.volume > 0; }
    const SoundChannelPtr& getMusicChannel() const { return musicChannel; }
    SoundObjectPtr getCurrentMusic() const;       // null if there is none
    QString getCurrentMusicLinkageString() const; // of the first track

    bool playSound(const SoundObjectPtr& sound);
    bool playSoundOnLeft(const SoundObjectPtr& sound); // later sounds lean that way, too
    bool playSoundOnRight(const SoundObjectPtr& sound);
    // In one of ten slots, in turn: an eleventh effect cuts off the first. It heeds no switch.
    bool playSfx(const SoundObjectPtr& sound, const QString& channelId);
    bool stopSfx(const QString& channelId); // false if there is none of that name
    void toggleSfx() { sfx = !sfx; }
    bool getSfx() const { return sfx; }

    void setVolume(double volume);
    double getVolume() const { return soundTransform.volume; }
    void muteAll();                                            // everything that sounds in the client
    void initSound() { static_cast<MixerState&>(*this) = {}; } // all as it started; what sounds goes on

private:
    static constexpr int once = 1, endless = 999'999'999;

    SoundObjectPtr track(size_t index) const;
    bool playTrack(size_t index, int times);
    bool playEffect(const SoundObjectPtr& sound, double left, double right, const char* operation);
    static bool fail(const char* operation, const char* reason);

    Scope scope;
};

} // namespace legacy
