// One sound as the mixer plays it. This is all that knows SDL.
#pragma once

#include "platform/Result.h"

#include <memory>

class Voice {
public:
    // Slow, and meant for `background::runApart`: where there is no sound device yet, this opens it, which takes a
    // minute if the sound server doesn't answer. An effect is decoded whole, music while it plays. Without a device,
    // the voice is a silent one.
    static Result<std::shared_ptr<Voice>> ofEffect(const QByteArray& file);
    static Result<std::shared_ptr<Voice>> ofMusic(const QByteArray& file);

    // When the sound server goes, no voice is heard any more, and one that is made before it returns stays silent. Then
    // all must be let go before a new one opens the device again.
    static bool allAreHeard();

    virtual ~Voice() = default;

    virtual void play(double volume, bool loops) = 0; // from where it was paused, or else from its start
    virtual void pause() = 0;
    virtual void stop() = 0;
    virtual void setVolume(double volume) = 0;
    virtual bool hasEnded() const = 0; // since it was told to play
};
