#include "platform/io/Sound.h"

#include "platform/io/Background.h"
#include "platform/io/Voice.h"

#include <QDebug>

// Its state is what the game has asked for. The voice follows as soon as there is one: the file must have arrived, and
// is decoded only when it is first played.
struct Sound::Track {
    enum State { Stopped, Playing, Paused };

    Kind kind;
    State state = Stopped;
    double volume = 1;
    bool loops = false;
    std::optional<QByteArray> file;
    background::Job decoding;
    std::shared_ptr<Voice> voice;

    bool isPlaying() const { return state == Playing && !(voice && voice->hasEnded()); }

    void stop()
    {
        state = Stopped;
        if (voice)
            voice->stop();
    }

    void loseVoice()
    {
        if (!loops && state == Playing)
            state = Stopped;
        voice.reset();
    }

    void pause()
    {
        if (state == Paused)
            return;
        if (!isPlaying())
            return stop();
        state = Paused;
        if (voice)
            voice->pause();
    }
};

Sound::Sound() = default;
Sound::~Sound() = default;

Sound::Track* Sound::find(const QString& name) const
{
    const auto found = tracks.find(name);
    return found == tracks.end() ? nullptr : found->second.get();
}

void Sound::load(const QString& name, const QString& path, Kind kind)
{
    if (has(name))
        return;
    tracks[name] = std::make_unique<Track>(Track{kind});
    queue.add({path, LoadRequest::Bytes}, [this, name](const Loaded& loaded) {
        if (!loaded.ok())
            return giveUp(name, loaded.error);
        tracks.at(name)->file = loaded.bytes;
        startVoice(name);
    });
}

void Sound::giveUp(const QString& name, const QString& reason)
{
    qWarning().noquote() << "The sound" << name << "can't be played:" << reason;
    tracks.erase(name);
}

bool Sound::has(const QString& name) const
{
    return find(name);
}

void Sound::play(const QString& name, double volume, bool loops)
{
    Track* track = find(name);
    if (!track || (track->kind == Kind::Effect && !effectsOn))
        return;
    track->stop();
    track->volume = std::clamp(volume, 0.0, 1.0);
    track->loops = loops;
    start(name);
}

void Sound::start(const QString& name)
{
    Track& track = *tracks.at(name);
    if (track.kind == Kind::Music)
        if (Track* former = find(std::exchange(lastMusic, name)))
            former->pause();
    track.state = Track::Playing;
    startVoice(name);
}

void Sound::startVoice(const QString& name)
{
    Track& track = *tracks.at(name);
    if (track.state != Track::Playing || !track.file)
        return;
    if (track.voice)
        return track.voice->play(track.volume * masterVolume, track.loops);
    if (track.decoding)
        return;
    const auto decode = track.kind == Kind::Music ? Voice::ofMusic : Voice::ofEffect;
    track.decoding = background::runApart([decode, file = *track.file] { return decode(file); },
                                          [this, name](const Result<std::shared_ptr<Voice>>& voice) {
                                              if (!voice)
                                                  return giveUp(name, voice.error());
                                              tracks.at(name)->decoding.reset();
                                              tracks.at(name)->voice = *voice;
                                              startVoice(name);
                                          });
    if (!nextLook.isActive())
        lookAfterDevice();
}

// Where it has gone, or couldn't be opened, what goes on for ever tries again, more and more seldom.
void Sound::lookAfterDevice(int pause)
{
    nextLook = scope.after(pause, [this, pause] {
        const bool isBusy = std::ranges::any_of(tracks, [](const auto& track) { return bool(track.second->decoding); });
        if (isBusy || Voice::allAreHeard())
            return lookAfterDevice();
        for (const auto& [name, track] : tracks)
            track->loseVoice();
        lookAfterDevice(2 * pause);
        for (const auto& [name, track] : tracks)
            startVoice(name);
    });
}

void Sound::stop(const QString& name)
{
    if (Track* track = find(name))
        track->stop();
}

void Sound::resume(const QString& name)
{
    if (isPaused(name))
        start(name);
}

void Sound::pauseAll()
{
    for (const auto& [name, track] : tracks)
        track->pause();
}

void Sound::resumeAll()
{
    for (const auto& [name, track] : tracks)
        if (track->kind == Kind::Effect || name == lastMusic)
            resume(name);
}

bool Sound::isPlaying(const QString& name) const
{
    const Track* track = find(name);
    return track && track->isPlaying();
}

bool Sound::isPaused(const QString& name) const
{
    const Track* track = find(name);
    return track && track->state == Track::Paused;
}

double Sound::volume() const
{
    return masterVolume;
}

void Sound::setVolume(double volume)
{
    masterVolume = std::isnan(volume) ? 0 : std::clamp(volume, 0.0, 1.0);
    for (const auto& [name, track] : tracks)
        if (track->voice)
            track->voice->setVolume(track->volume * masterVolume);
}

bool Sound::effectsEnabled() const
{
    return effectsOn;
}

void Sound::setEffectsEnabled(bool enabled)
{
    effectsOn = enabled;
    for (const auto& [name, track] : tracks)
        if (track->kind == Kind::Effect && !enabled)
            track->stop();
}
