#include "legacy/client/graphic/A_Sound.h"
#include "legacy/client/items/Asset.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/utils/Mixer.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

struct SilentChannel : SoundChannel {
    void stop() override {}
    double position() const override { return 0; }
    void setTransform(const SoundTransform&) override {}
    // Stays true even after stop, so the mixer has to forget the music by itself when it is told
    // to stop.
    bool isPlaying() const override { return true; }
};

struct Tune : SoundObject {
    double length() const override { return 1000; }
    SoundChannelPtr play(double, int, const SoundTransform&) override { return std::make_shared<SilentChannel>(); }
    // The mixer names the current music by this text.
    QString toString() const override { return "[object Tune]"; }
};

struct TuneMovie : LoadedMovie {
    MovieObjectPtr create(const QString& name) const override
    {
        // Any other name gives null, so A_Sound exists but has nothing to play.
        return name == "Tune" ? std::make_shared<Tune>() : nullptr;
    }
};

// Has one movie, at once.
struct OneMovie : Preloader {
    // Calls back before it returns; load relies on that.
    void dynamicLoad(const QString& path, const std::function<void(const LoadedMoviePtr&)>& done) override
    {
        done(path.endsWith("swf/sound/battle.swf") ? std::make_shared<TuneMovie>() : nullptr);
    }
};

struct LegacySounds : StageTest {
    LegacySounds()
    {
        Out::logger.clear();
        context.the<Outside>().preloader = std::make_shared<OneMovie>();
    }
    std::shared_ptr<A_Sound> load(const QString& movie, const QString& sound)
    {
        std::shared_ptr<A_Sound> loaded;
        // The callback writes to a local by reference, which is sound only because it runs before
        // load returns. A movie that fails leaves loaded null.
        context.the<Asset>().loadSound(movie, sound, [&](const std::shared_ptr<A_Sound>& one) { loaded = one; });
        return loaded;
    }

    Context context;
    Mixer& mixer = context.the<Mixer>();
};

TEST_F(LegacySounds, ALoadedSoundTakesThePlaceOfAllMusic)
{
    const auto tune = load("battle", "Tune");
    ASSERT_TRUE(tune);
    EXPECT_TRUE(tune->play());
    EXPECT_EQ(mixer.getCurrentMusicLinkageString(), "[object Tune]");
    // A second A_Sound for the same tune ends what the first one started, because the mixer keeps
    // the music and not the object that played it.
    load("battle", "Tune")->stop(); // whoever started it
    EXPECT_FALSE(mixer.isPlayingMusic());
    // The movie is there but the sound is not: the object is returned, and only play reports
    // failure.
    EXPECT_FALSE(load("battle", "Noise")->play());
}

TEST_F(LegacySounds, ASoundThatCannotBeLoadedSaysSo)
{
    EXPECT_FALSE(load("peace", "Tune"));
    // Only the end of the line is compared, which leaves open what comes before the file's name.
    EXPECT_THAT(Out::logger,
                ElementsAre(testing::ResultOf(
                    [](const QString& line) { return line.endsWith("peace.swf can't be loaded"); }, true)));
}

} // namespace
