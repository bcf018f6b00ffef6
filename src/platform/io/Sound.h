#pragma once

#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

#include <map>
#include <memory>

// Effects and music by name. Without a sound device everything works and nothing is heard.
// One piece of music plays at a time: starting another pauses it.
class Sound {
public:
    enum class Kind { Effect, Music };

    Sound();
    ~Sound();

    void load(const QString& name, const QString& path, Kind kind); // through a LoadQueue; once for a name
    bool has(const QString& name) const;                            // loaded, or on its way

    // From its start. Asked for while still loading, it starts when loaded.
    void play(const QString& name, double volume = 1, bool loops = false);
    void stop(const QString& name);
    void resume(const QString& name); // where it was paused
    void pauseAll();
    void resumeAll(); // the effects, and the music that played last
    bool isPlaying(const QString& name) const;
    bool isPaused(const QString& name) const;

    double volume() const; // of everything, 0 to 1
    void setVolume(double volume);
    bool effectsEnabled() const; // false at first
    void setEffectsEnabled(bool enabled);

private:
    struct Track;

    Track* find(const QString& name) const;
    void start(const QString& name);
    void startVoice(const QString& name);
    void giveUp(const QString& name, const QString& reason);
    void lookAfterDevice(int pause = 5'000); // until then, in milliseconds

    std::map<QString, std::unique_ptr<Track>> tracks;
    QString lastMusic;
    double masterVolume = 1;
    bool effectsOn = false;
    Running nextLook;
    LoadQueue queue;
    Scope scope;
};
