// Asks the mixer itself what is to be heard.
#include "platform/io/Sound.h"

#include "platform/io/Background.h"
#include "support/Checkout.h"
#include "support/Waiting.h"

#include <QLocalServer>
#include <QTemporaryDir>
#include <QThread>
#include <SDL2/SDL.h>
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

TEST_F(Sounds, MusicGoesOnAfterTheSoundServerHasBegunAnew)
{
    sound.play("village", 1, true);
    EXPECT_TRUE(awaitErrands());
    Mix_SetMusicPosition(60);
    SDL_Event loss{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = 2}};
    SDL_PushEvent(&loss);
    Clock::instance().advance(5'000);
    EXPECT_TRUE(awaitErrands());
    EXPECT_TRUE(Mix_PlayingMusic());
    EXPECT_LT(musicPosition(), 50);
}

// These have processes of their own, since they open other devices.
TEST_F(Sounds, AServerThatDoesNotAnswerKeepsNothingElseWaiting)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto canWork = [this] {
        const QTemporaryDir folder;
        QLocalServer deaf;
        deaf.listen(folder.filePath("deaf"));
        qputenv("SDL_AUDIODRIVER", "pulseaudio");
        qputenv("PULSE_SERVER", "unix:" + QFile::encodeName(deaf.fullServerName()));
        for (int each = 0; each <= QThread::idealThreadCount(); ++each) {
            const QString name = QString::number(each);
            sound.load(name, inCheckout("art/sounds/click.mp3"), Sound::Kind::Music);
            sound.play(name, 1, true);
        }
        handleEventsUntil([&] { return deaf.hasPendingConnections(); }, 5'000);
        bool isDone = false;
        const auto job = background::run([] { return true; }, [&](bool) { isDone = true; });
        return handleEventsUntil([&] { return isDone; }, 15'000);
    };
    EXPECT_EXIT(std::_Exit(canWork() ? 0 : 1), testing::ExitedWithCode(0), "");
}

TEST_F(Sounds, WithoutADeviceEverythingWorksInSilenceUntilAnySoundFindsOne)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto pausesAndIsHeard = [this] {
        qputenv("SDL_AUDIODRIVER", "none");
        sound.play("village", 1, true);
        EXPECT_TRUE(awaitErrands());
        sound.pauseAll();
        const bool isPaused = sound.isPaused("village");
        sound.resumeAll();

        qputenv("SDL_AUDIODRIVER", "dummy");
        sound.setEffectsEnabled(true);
        sound.play("click");
        EXPECT_TRUE(awaitErrands());
        Clock::instance().advance(5'000);
        EXPECT_TRUE(awaitErrands());
        return isPaused && Mix_PlayingMusic();
    };
    EXPECT_EXIT(std::_Exit(pausesAndIsHeard() ? 0 : 1), testing::ExitedWithCode(0), "no sound");
}

} // namespace
