#pragma once

#include <QString>

#include <memory>

// Effects and music by name. Without a sound device everything works and nothing is heard.
class Sound {
public:
    enum class Kind { Effect, Music };

    Sound();
    ~Sound();

    void load(const QString& name, const QString& path, Kind kind); // through a LoadQueue
    bool has(const QString& name) const;                            // loaded, or on its way

    // From its start. Asked for while still loading, it starts when loaded.
    void play(const QString& name, double volume = 1, bool loops = false);
    void stop(const QString& name);
    void resume(const QString& name); // where it was paused
    void pauseAll();
    void resumeAll();
    bool isPlaying(const QString& name) const;
    bool isPaused(const QString& name) const;

    double volume() const; // of everything, 0 to 1
    void setVolume(double volume);
    bool effectsEnabled() const; // false at first
    void setEffectsEnabled(bool enabled);
};
