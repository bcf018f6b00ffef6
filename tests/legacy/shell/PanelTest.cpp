/*
 * Follows a panel from show() to its opening, with the loading held back so that the steps in
 * between can be checked. show() moves the document to the panel frame, reachPanelFrame() does
 * what that frame would do, and bringMovies() delivers the movies that are waiting. Once the panel
 * frame is reached, another show() needs no second reachPanelFrame(). The other tests cover
 * refusals, failed loads and the caches of friends.
 */
#include "legacy/client/shell/Panel.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/data/Timeline.h"
#include "legacy/support/ClientTest.h"

namespace {

using legacy::Panel;
using legacy::Timeline;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyPanels : ClientTest {
    struct PanelClip : legacy::PanelMovie {
        // section('/', -1) keeps what follows the last slash, so swf/panels/shop.swf is told as
        // shop.swf.
        PanelClip(ClientTest& test, const QString& path) : PanelMovie(art()), test(test), name(path.section('/', -1)) {}
        static movie::MoviePtr art()
        {
            return std::make_shared<movie::Movie>(
                movie::Movie{.root = sketch::sprite({.labels = {{Timeline::IDLE, 1}}})});
        }
        void show(const QString& frame) override { test.tell(name, {frame.isNull() ? "opens" : "opens at " + frame}); }
        void stopTrainingTimer() override { test.tell(name, {"stops its timer"}); }
        ClientTest& test;
        const QString name;
    };
    // Movies come when a test says so.
    struct Loads : legacy::Preloader {
        void loadSwf(const QStringList& paths, const Done& done, const QString&) override
        {
            // Copies done and paths, because both are references that may be gone before the test
            // calls this. A null movie becomes an empty result, which is how a failed load is
            // told.
            waiting.push_back([=](const legacy::LoadedMoviePtr& movie) {
                done(movie ? legacy::LoadedMovies{{paths.first(), movie}} : legacy::LoadedMovies());
            });
            path = paths.first();
        }
        QString path;
        std::vector<std::function<void(const legacy::LoadedMoviePtr&)>> waiting;
    };

    LegacyPanels()
    {
        the<legacy::Outside>().preloader = loads;
        the<legacy::Shell>().setMainMc(document);
        document.gotoAndStop(Timeline::MAP);
        heard();
    }

    static movie::SpritePtr screens()
    {
        // The holder spans the three frames, so it is there under each label.
        return sketch::sprite({.frames = 3,
                               .tracks = {sketch::track("panelHolder", sketch::sprite({}), 1, 3)},
                               .labels = {{Timeline::MAP, 1}, {Timeline::BATTLE, 2}, {Timeline::PANEL, 3}}});
    }

    // As the document's frame does when it comes.
    void reachPanelFrame()
    {
        EXPECT_EQ(document.currentLabel(), Timeline::PANEL);
        the<legacy::Screens>().showPanel();
    }
    void bringMovies()
    {
        // Emptied before the calls, so a load that starts during one of them waits for the next
        // round. The movies take their name from the latest path, so loads of different panels
        // must not wait together.
        for (const auto& done : std::exchange(loads->waiting, {}))
            done(std::make_shared<PanelClip>(*this, loads->path));
    }
    int shownPanels() const { return document["panelHolder"].childCount(); }

    const Clip document = show(screens());
    const std::shared_ptr<Loads> loads = std::make_shared<Loads>();
    Panel& panels = the<Panel>();
};

TEST_F(LegacyPanels, OneTakesThePlaceOfAnother)
{
    panels.show("academy");
    reachPanelFrame();
    EXPECT_EQ(loads->path, "swf/panels/academy.swf");
    EXPECT_FALSE(panels.curPanel());
    bringMovies();
    ASSERT_TRUE(panels.curPanel());

    panels.show("shop", "sell");
    panels.show("shop", "sell"); // a double click
    // The old panel is gone before the new movie has come.
    EXPECT_EQ(shownPanels(), 0);
    // Answers whatever the two clicks left waiting; still one panel opens and is told once.
    bringMovies();
    EXPECT_EQ(shownPanels(), 1);
    EXPECT_THAT(heard(), ElementsAre("academy.swf opens", "academy.swf stops its timer", "shop.swf opens at sell"));

    panels.hide(panels.curPanel()->clip);
    EXPECT_EQ(shownPanels(), 0);
    EXPECT_EQ(document.currentLabel(), Timeline::MAP);
    EXPECT_EQ(panels.getCurPanelName(), "shop");
}

TEST_F(LegacyPanels, NoneOpensInABattleOrOnAMission)
{
    document.gotoAndStop(Timeline::BATTLE);
    panels.show("shop");
    // Back on the map, so the second refusal, 608, comes from the mission alone; 607 was for the
    // battle.
    document.gotoAndStop(Timeline::MAP);
    const auto mission = std::make_shared<legacy::MissionClip>();
    mission->type = legacy::Mission::TYPE_NORMAL;
    the<legacy::Mission>().curMission = mission;
    panels.show("shop");
    EXPECT_THAT(heard(), ElementsAre("showInfo text 607", "showInfo text 608"));
    EXPECT_EQ(panels.getCurPanelName(), "");
}

TEST_F(LegacyPanels, AFailedLoadLeadsBackToTheMap)
{
    panels.show("shop");
    reachPanelFrame();
    loads->waiting.at(0)(nullptr);
    EXPECT_EQ(document.currentLabel(), Timeline::MAP);
    EXPECT_TRUE(the<legacy::Requests>().errorCode().isNull());
}

TEST_F(LegacyPanels, AMovieThatIsNoPanelEndsTheRun)
{
    panels.show("shop");
    reachPanelFrame();
    // Not a PanelMovie: a load that succeeds but can't serve as a panel is fatal, unlike the null
    // movie above.
    loads->waiting.at(0)(std::make_shared<legacy::LoadedMovie>());
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "302");
}

TEST_F(LegacyPanels, AFriendThatIsKnownStaysAsItWas)
{
    panels.addRecruitCharCache(Value::record({{"15", "Ren"}, {"27", "Yuna"}}));
    // Key 15 is taken, so Ren stays; neither this call nor updateRecruitCharCache() replaces a
    // known name.
    panels.addRecruitCharCache(Value::record({{"15", "Kai"}}));
    panels.updateRecruitCharCache("27", "Kai");
    panels.updateChallengeCharCache("friend", {"Mio"});
    EXPECT_EQ(panels.recruitCharCache(), Value::record({{"15", "Ren"}, {"27", "Yuna"}}));
    panels.emptyRecruitCharCache();
    EXPECT_TRUE(panels.recruitCharCache().isEmpty());
    EXPECT_EQ(panels.challengeCharCache()["friend"], Value({"Mio"}));
}

} // namespace
