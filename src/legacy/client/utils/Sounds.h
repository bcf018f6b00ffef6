#pragma once

#include "legacy/client/LoadedMovie.h"

namespace legacy {

struct SoundTransform {
    double volume = 1;
    double leftToLeft = 1, rightToRight = 1; // how much of each side is heard there
};

// A sound that is being played.
class SoundChannel {
public:
    virtual ~SoundChannel() = default;
    virtual void stop() = 0;             // `onComplete` won't come
    virtual double position() const = 0; // milliseconds
    virtual void setTransform(const SoundTransform& transform) = 0;
    virtual bool isPlaying() const = 0;

    std::function<void()> onComplete; // it has played as often as it should
};
using SoundChannelPtr = std::shared_ptr<SoundChannel>;

// A sound that a movie brought: what `LoadedMovie::create` answers for its class.
class SoundObject : public MovieObject {
public:
    virtual double length() const = 0; // milliseconds
    virtual QString toString() const = 0;

protected:
    friend class SoundOutput;
    // Each time from that position; 0 times are one.
    virtual SoundChannelPtr play(double from, int times, const SoundTransform& transform) = 0;
};
using SoundObjectPtr = std::shared_ptr<SoundObject>;

// All that sounds in the client.
class SoundOutput {
public:
    SoundChannelPtr play(SoundObject& sound, double from, int times, const SoundTransform& transform);
    void setTransform(const SoundChannelPtr& channel, const SoundTransform& transform);
    void stopAll();

    double volume() const { return masterVolume; }
    void setVolume(double volume); // of all sounds, on top of their own

private:
    struct Playing {
        SoundChannelPtr channel;
        SoundTransform transform;
    };
    void apply(const Playing& sound) const;
    SoundTransform scaled(SoundTransform transform) const;

    std::vector<Playing> playing;
    double masterVolume = 1;
};

} // namespace legacy
