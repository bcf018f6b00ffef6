// Asks the mixer itself what is to be heard.
#include "platform/io/Sound.h"

#include "support/Checkout.h"
#include "support/Waiting.h"

#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>

namespace {

class Sounds : public testing::Test {
protected:
    Sounds()
    {
        for (const QString name : {"village", "battle"})
            sound.load(name, inCheckout("art/sounds/" + name + ".mp3"), Sound::Kind::Music);
        sound.load("click", inCheckout("art/sounds/click.mp3"), Sound::Kind::Effect);
    }

    static double musicPosition() { return Mix_GetMusicPosition(nullptr); }

    Sound sound;
};

TEST_F(Sounds, TheDeviceIsOpenedOnlyForSomethingToBeHeard)
{
    const auto isOpen = [] { return Mix_QuerySpec(nullptr, nullptr, nullptr) != 0; };
    if (isOpen())
        GTEST_SKIP() << "an earlier test of this process has opened it";
    sound.play("click"); // effects are off at first
    sound.play("village");
    sound.stop("village");
    EXPECT_TRUE(awaitErrands());
    EXPECT_FALSE(isOpen());
    sound.play("village");
    EXPECT_TRUE(awaitErrands());
    EXPECT_TRUE(isOpen());
}

TEST_F(Sounds, MusicAskedForEarlyStartsWhenLoadedAndGoesOnWhereItWasPaused)
{
    sound.play("village", 0.5, true);
    EXPECT_TRUE(sound.isPlaying("village"));
    EXPECT_TRUE(awaitErrands());
    sound.setVolume(0.5);
    EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME / 4);
    Mix_SetMusicPosition(60);

    sound.pauseAll();
    EXPECT_FALSE(Mix_PlayingMusic());
    sound.play("battle", 1, true);
    EXPECT_TRUE(awaitErrands());
    EXPECT_LT(musicPosition(), 50);

    sound.resume("village");
    EXPECT_TRUE(sound.isPaused("battle"));
    EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME / 4);
    const double resumedAt = musicPosition();
    EXPECT_GT(resumedAt, 59);
    EXPECT_TRUE(handleEventsUntil([&] { return musicPosition() > resumedAt; }));

    sound.pauseAll();
    sound.resumeAll();
    EXPECT_TRUE(sound.isPlaying("village") && sound.isPaused("battle"));
    sound.play("village");
    EXPECT_LT(musicPosition(), 50);
}

TEST_F(Sounds, EffectsEndLoopPauseAndObeyTheirSwitch)
{
    sound.setEffectsEnabled(true);
    sound.play("click");
    EXPECT_TRUE(handleEventsUntil([&] { return !sound.isPlaying("click"); }));

    sound.play("click", 1, true);
    sound.pauseAll();
    EXPECT_TRUE(sound.isPaused("click") && Mix_Paused(0));
    sound.resumeAll();
    EXPECT_TRUE(Mix_Playing(0) && !Mix_Paused(0));
    sound.setEffectsEnabled(false);
    EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(Sounds, WhatIsMissingOrNoSoundIsForgotten)
{
    for (const QString file : {"art/sounds/missing.mp3", "CMakeLists.txt"}) {
        sound.load("broken", inCheckout(file), Sound::Kind::Music);
        sound.play("broken", 1, true);
        EXPECT_TRUE(sound.has("broken"));
        EXPECT_TRUE(awaitErrands());
        EXPECT_FALSE(sound.has("broken") || sound.isPlaying("broken"));
    }
}

// In a process of its own, since a process opens the device once.
TEST_F(Sounds, WithoutADeviceEverythingWorksInSilence)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto playsAndPauses = [this] {
        qputenv("SDL_AUDIODRIVER", "none");
        sound.play("village", 1, true);
        EXPECT_TRUE(awaitErrands());
        sound.pauseAll();
        return sound.isPaused("village");
    };
    EXPECT_EXIT(std::_Exit(playsAndPauses() ? 0 : 1), testing::ExitedWithCode(0), "no sound");
}

} // namespace
