#include "platform/io/Voice.h"

#include <QDebug>

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <atomic>

namespace {

constexpr int sampleRate = 44100, effectChannels = 16;
constexpr int bufferSamples = 2048; // 46 ms; the mixer wakes once for each, even in silence

std::atomic<bool> isDeviceThere = false;
std::atomic<int> silentVoices = 0;

// It stays open until the process ends: to close it can take as long as the sound server likes. What is lost closes at
// once.
void openDevice()
{
    static bool hasBeenOpen = false, hasComplained = false;
    if (std::exchange(hasBeenOpen, false))
        Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);             // which would go on with the way that it found last time
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // or SDL would swallow the signals that end the game
    Mix_Init(MIX_INIT_MP3);
    hasBeenOpen = Mix_OpenAudio(sampleRate, AUDIO_S16SYS, 2, bufferSamples) == 0;
    if (hasBeenOpen)
        Mix_AllocateChannels(effectChannels);
    else if (!std::exchange(hasComplained, true))
        qWarning() << "There will be no sound:" << Mix_GetError();
    isDeviceThere = hasBeenOpen;
}

int mixerVolume(double volume)
{
    return qRound(volume * MIX_MAX_VOLUME);
}

SDL_RWops* streamOf(const QByteArray& file)
{
    return SDL_RWFromConstMem(file.constData(), int(file.size()));
}

class Silence : public Voice {
public:
    Silence() { ++silentVoices; }
    ~Silence() override { --silentVoices; }

private:
    void play(double, bool loops) override { endless = loops; }
    void pause() override {}
    void stop() override {}
    void setVolume(double) override {}
    bool hasEnded() const override { return !endless; }

    bool endless = false;
};

class Effect : public Voice {
public:
    explicit Effect(const QByteArray& file) : chunk(Mix_LoadWAV_RW(streamOf(file), true)) {}
    ~Effect() override { Mix_FreeChunk(chunk); }
    bool isDecoded() const { return chunk; }

    void play(double volume, bool loops) override
    {
        setVolume(volume);
        if (hasEnded())
            channel = Mix_PlayChannel(-1, chunk, loops ? -1 : 0);
        else
            Mix_Resume(channel);
    }

    void pause() override
    {
        if (!hasEnded())
            Mix_Pause(channel);
    }

    void stop() override
    {
        if (!hasEnded())
            Mix_HaltChannel(channel);
    }

    void setVolume(double volume) override { Mix_VolumeChunk(chunk, mixerVolume(volume)); }

    // Its channel may have gone to another effect since.
    bool hasEnded() const override { return channel < 0 || !Mix_Playing(channel) || Mix_GetChunk(channel) != chunk; }

private:
    Mix_Chunk* const chunk;
    int channel = -1;
};

// The mixer has one place for music, and forgets a piece that another replaces. So a paused one leaves that place, and
// keeps its position itself.
class Music : public Voice {
public:
    explicit Music(const QByteArray& bytes) : file(bytes), music(Mix_LoadMUS_RW(streamOf(file), true)) {}
    ~Music() override { Mix_FreeMusic(music); }
    bool isDecoded() const { return music; }

    void play(double volume, bool loops) override
    {
        isInPlace = true;
        setVolume(volume);
        Mix_FadeInMusicPos(music, loops ? -1 : 1, 0, seconds);
    }

    void pause() override
    {
        if (!isInPlace)
            return;
        Mix_PauseMusic();
        const double reached = std::max(Mix_GetMusicPosition(music), 0.0);
        stop();
        seconds = reached;
    }

    void stop() override
    {
        if (std::exchange(isInPlace, false))
            Mix_HaltMusic();
        seconds = 0;
    }

    void setVolume(double volume) override
    {
        if (isInPlace)
            Mix_VolumeMusic(mixerVolume(volume));
    }

    bool hasEnded() const override { return !isInPlace || !Mix_PlayingMusic(); }

private:
    const QByteArray file;
    Mix_Music* const music;
    bool isInPlace = false;
    double seconds = 0;
};

template <class Kind>
Result<std::shared_ptr<Voice>> make(const QByteArray& file)
{
    if (!isDeviceThere)
        openDevice();
    if (!isDeviceThere)
        return std::shared_ptr<Voice>(std::make_shared<Silence>());
    const auto voice = std::make_shared<Kind>(file);
    if (!voice->isDecoded())
        return Failure{Mix_GetError()};
    return std::shared_ptr<Voice>(voice);
}

} // namespace

bool Voice::allAreHeard()
{
    SDL_Event removed;
    while (SDL_PeepEvents(&removed, 1, SDL_GETEVENT, SDL_AUDIODEVICEREMOVED, SDL_AUDIODEVICEREMOVED) > 0)
        if (removed.adevice.which != 0) // which stands for one that nobody has open
            isDeviceThere = false;
    return isDeviceThere && silentVoices == 0;
}

Result<std::shared_ptr<Voice>> Voice::ofEffect(const QByteArray& file)
{
    return make<Effect>(file);
}

Result<std::shared_ptr<Voice>> Voice::ofMusic(const QByteArray& file)
{
    return make<Music>(file);
}
