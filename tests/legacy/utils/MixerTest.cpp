/*
 * Plays music and effects through a mixer whose sounds are fakes, and reads back what was started,
 * how loud and from where. A fake tune writes a line to the test's log and opens a channel; the
 * channel only remembers whether it sounds and its volume. Tests end a track by hand, which lets
 * the mixer go on to the next. Reading the log with heard() also empties it, so an expectation
 * covers only what came since the last reading.
 */
#include "legacy/client/utils/Mixer.h"
#include "legacy/Copy.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using legacy::Mixer;
using legacy::SoundTransform;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyMixer : StageTest {
    struct Channel : legacy::SoundChannel {
        void stop() override { sounds = false; }
        // A fixed place, so that music resumed after a pause can be told from music begun anew at
        // 0.
        double position() const override { return 700; }
        void setTransform(const SoundTransform& transform) override { volume = transform.volume; }
        bool isPlaying() const override { return sounds; }
        bool sounds = true;
        double volume = 1;
    };
    // Notes how it is played: "drum 1 times from 0 at 1/0.5".
    struct Tune : legacy::SoundObject {
        Tune(LegacyMixer& test, const QString& name) : test(test), name(name) {}
        double length() const override { return 1000; }
        QString toString() const override { return name; }
        legacy::SoundChannelPtr play(double from, int times, const SoundTransform& transform) override
        {
            const QString often = times > 1 ? "on and on" : "once";
            // The two loudnesses are the side's share times the volume: shares of 1 and 0.5 at
            // volume 0.5 read "0.5/0.25".
            test.log.push_back(QString("%1 %2 from %3 at %4/%5")
                                   .arg(name, often)
                                   .arg(from)
                                   .arg(transform.leftToLeft * transform.volume)
                                   .arg(transform.rightToRight * transform.volume)
                                   .toStdString());
            // Stopped channels stay in the list, so an index is the order of playing and back() is
            // the newest.
            test.channels.push_back(std::make_shared<Channel>());
            return test.channels.back();
        }
        LegacyMixer& test;
        const QString name;
    };

    // The logger is shared by the whole program, and one test compares it entire.
    LegacyMixer() { legacy::Out::logger.clear(); }
    legacy::SoundObjectPtr tune(const QString& name) { return std::make_shared<Tune>(*this, name); }
    int sounding() const { return int(std::ranges::count_if(channels, &Channel::isPlaying)); }
    void endTrack()
    {
        channels.back()->sounds = false;
        // The handler is taken out before it runs, because it may start the next track and so add
        // to channels while it is still at work.
        std::exchange(channels.back()->onComplete, {})();
    }

    legacy::Context context;
    Mixer& mixer = context.the<Mixer>();
    std::vector<std::shared_ptr<Channel>> channels;
};

TEST_F(LegacyMixer, PlaysItsTracksInOrderAndTheLastWithoutEnd)
{
    // Two tracks make three plays: the last is played once in its turn, and only when it ends does
    // it start again without end. A list of one skips that and repeats at once.
    mixer.playMusic(Mixer::Tracks{tune("dawn"), tune("noon")});
    endTrack();
    endTrack();
    EXPECT_THAT(heard(),
                ElementsAre("dawn once from 0 at 1/1", "noon once from 0 at 1/1", "noon on and on from 0 at 1/1"));
    EXPECT_EQ(mixer.getCurrentMusic()->toString(), "noon");

    mixer.playMusic(Mixer::Tracks{tune("night")});
    EXPECT_THAT(heard(), ElementsAre("night on and on from 0 at 1/1"));
    EXPECT_EQ(sounding(), 1);
    mixer.stopMusic();
    EXPECT_EQ(sounding(), 0);
    EXPECT_FALSE(mixer.isPlayingMusic());
}

TEST_F(LegacyMixer, TheMusicSwitchKeepsTheList)
{
    // Switched off first: playMusic then starts nothing but keeps the list, and switching on
    // begins it with dawn.
    mixer.toggleMusic();
    mixer.playMusic(Mixer::Tracks{tune("dawn"), tune("noon")});
    EXPECT_FALSE(mixer.isPlayingMusic());
    EXPECT_THAT(heard(), IsEmpty());
    mixer.toggleMusic();
    endTrack();
    EXPECT_THAT(heard(), ElementsAre("dawn once from 0 at 1/1", "noon once from 0 at 1/1"));

    mixer.musicPlayerToggleMusic();
    EXPECT_EQ(sounding(), 0);
    // The pause came during noon. Going on takes the stopped channel's position, 700, but the
    // first track of the list, now repeating.
    mixer.musicPlayerToggleMusic();
    EXPECT_THAT(heard(), ElementsAre("dawn on and on from 700 at 1/1"));
}

TEST_F(LegacyMixer, WithoutATrackItFailsInAllCopiesButOne)
{
    EXPECT_FALSE(mixer.playMusic());
    EXPECT_FALSE(mixer.isPlayingMusic());
    mixer.toggleMusic();
    // Switching on fails for want of a track, yet the switch itself stays on, as getMusic shows.
    EXPECT_FALSE(mixer.toggleMusic());
    EXPECT_TRUE(mixer.getMusic());
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Mixer :: Mixer::playMusic error: there is no first track",
                            "Out :: Error :: Mixer :: Mixer::playMusic error: there is no list",
                            "Out :: Error :: Mixer :: Mixer::playMusic error: there is no first track",
                            "Out :: Error :: Mixer :: Mixer::toggleMusic error: the music can't be played"));
    // The mixer exists already, so it must heed the copy at the time of the call; with this one,
    // the same empty mixer reports success.
    context.the<legacy::Copy>() = legacy::copies::tutorChapter;
    EXPECT_TRUE(mixer.playMusic());
}

TEST_F(LegacyMixer, AnEleventhEffectCutsOffTheFirst)
{
    // The names run from "0" to "9" and then "0" again. Stopping "0" therefore reaches the
    // eleventh channel, and a second try finds nothing.
    for (int index = 0; index < 11; ++index)
        mixer.playSfx(tune("drum"), QString::number(index % 10));
    EXPECT_FALSE(channels[0]->sounds);
    EXPECT_EQ(sounding(), 10);
    EXPECT_TRUE(mixer.stopSfx("0"));
    EXPECT_FALSE(channels[10]->sounds);
    EXPECT_FALSE(mixer.stopSfx("0"));
    EXPECT_EQ(sounding(), 9);
    mixer.muteAll();
    EXPECT_EQ(sounding(), 0);
}

TEST_F(LegacyMixer, AllSoundsShareOneTransform)
{
    mixer.setVolume(0.5);
    mixer.playSoundOnLeft(tune("left"));
    mixer.playSound(tune("then"));
    // The output's volume multiplies the mixer's: 0.5 * 0.5 = 0.25, which the right side gets
    // whole and the left by half, as "0.125/0.25". The balance outlasts its sound: "then" still
    // leans left, and the music later leans right.
    context.the<legacy::SoundOutput>().setVolume(0.5);
    mixer.playSoundOnRight(tune("right"));
    mixer.toggleSfx();
    mixer.playSound(tune("never"));
    EXPECT_THAT(heard(), ElementsAre("left once from 0 at 0.5/0.25", "then once from 0 at 0.5/0.25",
                                     "right once from 0 at 0.125/0.25"));
    mixer.playMusic(Mixer::Tracks{tune("dawn")});
    // Reaches the channel already sounding: 0.2 * 0.5 = 0.1.
    mixer.setVolume(0.2);
    EXPECT_DOUBLE_EQ(channels.back()->volume, 0.1);

    // Resets volume, balance and the effects switch, and ends the music; the output's own 0.5
    // remains, hence "0.5/0.5".
    mixer.initSound();
    mixer.playSound(tune("anew"));
    EXPECT_THAT(heard(), ElementsAre("dawn on and on from 0 at 0.125/0.25", "anew once from 0 at 0.5/0.5"));
    EXPECT_FALSE(mixer.isPlayingMusic());
}

} // namespace
