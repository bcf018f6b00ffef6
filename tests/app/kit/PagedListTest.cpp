#include "app/kit/lists/PagedList.h"

#include "app/Probe.h"
#include "app/kit/lists/Tabs.h"
#include "platform/io/Fetch.h"
#include "platform/movie/Swf.h"
#include "support/GameTest.h"

namespace {

// Three slots of the sampler, with its controls.
class PagedLists : public GameTest {
protected:
    void make(PagedList::Setup setup, bool loadsMovies = false)
    {
        startUp();
        probe = showScreen<Probe>(main().loader, main());
        art = probe->clip.add(main().create("SamplerStall"));
        art.setName("art");
        for (const char* cover : {"skillPreview", "petPreview"})
            art[cover].hide();
        setup.slots = numberedClips(art, "item_", 3);
        setup.controls = {art};
        setup.show = [](const PagedList::Row& row) {
            row.slot["lvlTxt"].setText(row.entry.toString());
            EXPECT_LE(row.movie.content.currentFrame(), 1); // 0 is none
        };
        setup.afterPage = [this] { ++pagesDone; };
        if (loadsMovies)
            setup.movie = [](const Value& number) { return moviePathOf("wpn_" + number.toString()); };
        list.emplace(*probe, setup);
    }
    // "a,b,- 1/2"
    QString seen()
    {
        QStringList slots;
        for (const Clip& slot : numberedClips(art, "item_", 3))
            slots << (slot.isVisible() ? slot["lvlTxt"].text() : "-");
        return slots.join(',') + ' ' + art["txt_page"].text();
    }
    void enter(const QString& field, const QString& words, const QString& button)
    {
        type("art." + field, words);
        click("art." + button);
    }

    std::shared_ptr<Probe> probe;
    Clip art;
    std::optional<PagedList> list;
    int pagesDone = 0;
};

TEST_F(PagedLists, TurnsAndJumpsOnlyToPagesThatExist)
{
    make({});
    list->show({"a", "b", "c", "d", "e", "f", "g"});
    click("art.btn_prev");
    for (const char* noPage : {"", "0", "4", "x"})
        enter("txt_goToPage", noPage, "btn_to_page");
    EXPECT_EQ(seen(), "a,b,c 1/3");
    EXPECT_EQ(pagesDone, 1);

    enter("txt_goToPage", "003", "btn_to_page");
    click("art.btn_next");
    EXPECT_EQ(seen(), "g,-,- 3/3");

    click("art.btn_prev");
    QString clicked;
    list->onRowClick({},
                     [&](const PagedList::Row& row) { clicked = row.entry.toString() + QString::number(row.index); });
    click("art.item_1");
    EXPECT_EQ(clicked, "e4");

    list->show({"a", "b", "c", "d"}, 3); // the last page has been sold
    EXPECT_EQ(seen(), "d,-,- 2/2");
}

TEST_F(PagedLists, ATapThatWasOnItsWayMeansNoRowThatHasChangedButOneThatHasComeSince)
{
    make({});
    QStringList tapped;
    list->onRowClick({}, [&](const PagedList::Row& row) { tapped << row.entry.toString(); });
    list->show({"a"});
    click("art.item_0");
    list->show({"b"});
    click("art.item_0");
    list->show(Value::list());
    wait(800);
    list->show({"c"});
    click("art.item_0");
    EXPECT_EQ(tapped, (QStringList{"a", "c"}));
}

TEST_F(PagedLists, AScreensListenerThatTheListsWouldSilenceIsAnError)
{
    make({});
    probe->on(art["item_0"], Event::RollOver, [] {});
    EXPECT_THAT(takeErrors().join('\n').toStdString(), testing::HasSubstr("item_0 has a listener"));
}

TEST_F(PagedLists, SearchesTheWholeListInAnyCase)
{
    make({.emptyHasNoPages = true});
    list->show({"Fan", "Kunai", "Bow", "Iron fan"}, 2);
    const std::pair<const char*, const char*> searches[]{
        {"FAN", "Fan,Iron fan,- 1/1"}, {"bow", "Bow,-,- 1/1"}, {"", "Bow,-,- 1/1"}, {"axe", "-,-,- 1/0"}};
    for (const auto& [words, expected] : searches) {
        enter("txt_search", words, "btn_search");
        EXPECT_EQ(seen(), expected) << words;
    }
    click("art.btn_clearSearch");
    EXPECT_EQ(seen(), "Fan,Kunai,Bow 1/2");
    EXPECT_EQ(text("art.txt_search"), "");
}

TEST_F(PagedLists, EnterDoesWhatTheButtonBesideTheTextDoes)
{
    make({});
    list->show({"Fan", "Kunai", "Bow", "Iron fan"});
    type("art.txt_goToPage", "2");
    press(Qt::Key_Return);
    EXPECT_EQ(seen(), "Iron fan,-,- 2/2");
    type("art.txt_search", "fan");
    press(Qt::Key_Return);
    EXPECT_EQ(seen(), "Fan,Iron fan,- 1/1");
    art["btn_search"].hide();
    type("art.txt_search", "bow");
    press(Qt::Key_Return);
    EXPECT_EQ(seen(), "Fan,Iron fan,- 1/1");
}

TEST_F(PagedLists, AMovieThatFailsOrNeverComesLeavesAGap)
{
    make({}, true);
    list->show({"01", "99999", "03", "04", "05", "06"});
    settle();
    EXPECT_EQ(seen(), "01,-,03 1/2");
    EXPECT_FALSE(list->rowAt(1));

    server.silent("/assets/items/wpn_04.swf");
    click("art.btn_next");
    wait(19'000);
    EXPECT_EQ(seen(), "-,-,- 2/2");
    wait(1500);
    EXPECT_EQ(seen(), "-,05,06 2/2");
    EXPECT_EQ(pagesDone, 2);
}

// From a far server, one after the other would take a second for a page.
TEST_F(PagedLists, TheMoviesOfAPageTravelTogetherAndAppearInOrder)
{
    Fetch::takeTurns(false); // as in play
    make({}, true);
    const movie::Movie playing{.root = std::make_shared<movie::Sprite>(movie::Sprite{.frames = 100})};
    server.answer("/assets/items/wpn_02.swf", Value::bytes(swf::write(playing)));
    server.silent("/assets/items/wpn_01.swf");
    list->show({"01", "02", "03", "04"});
    wait(1000);
    EXPECT_EQ(server.calls("/assets/items/wpn_*").size(), 3);
    EXPECT_EQ(seen(), "-,-,- 1/2");
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(seen(), "01,02,03 1/2");
}

// They share a slow line, so one that still travels isn't late.
TEST_F(PagedLists, AMovieIsWaitedForWhileOthersCome)
{
    Fetch::takeTurns(false);
    make({}, true);
    server.silent("/assets/items/wpn_0*");
    list->show({"02"});
    settle();
    list->show({"01", "02"});
    wait(15'000);
    server.releaseHeldCall(LocalServer::Arrival::Whole); // the older, of 02
    wait(10'000);
    EXPECT_EQ(seen(), "-,-,- 1/1");
    wait(11'000);
    EXPECT_EQ(seen(), "-,02,- 1/1");
}

TEST_F(PagedLists, WhileItFillsSomeControlsWaitAndTheOthersDropTheFill)
{
    make({.waiting = PagedList::Waiting::Arrows}, true);
    server.silent("/assets/items/wpn_02.swf");
    list->show({"01", "02", "03", "04"});
    settle();
    click("art.btn_next");
    EXPECT_EQ(seen(), "01,-,- 1/2");

    enter("txt_goToPage", "2", "btn_to_page");
    server.releaseHeldCalls();
    wait(100);
    EXPECT_EQ(seen(), "04,-,- 2/2");
    EXPECT_EQ(pagesDone, 1);
}

TEST_F(PagedLists, AFillEndsWithItsScreen)
{
    make({}, true);
    list->show({"01", "02"});
    probe->destroy();
    wait(100);
    EXPECT_EQ(pagesDone, 0);
}

TEST_F(PagedLists, TabsKeepTheChosenOneWhateverTheOrderOfTheirFrames)
{
    make({});
    std::vector<Clip> bare;
    for (const double x : {0, 200}) {
        bare.push_back(probe->clip.add(Clip::of(std::make_shared<const movie::Sprite>(movie::Sprite{3}))));
        bare.back().drawRect({x, 0, 100, 40}, Qt::red);
        bare.back().setName(QString("bare%1").arg(x));
    }
    bool isBusy = false;
    Tabs tabs(*probe,
              {.tabs = bare, .isBusy = [&] { return isBusy; }, .looks = {.normal = 2, .over = 3, .selected = 1}});
    const auto frames = [&] { return std::pair(bare[0].currentFrame(), bare[1].currentFrame()); };

    click("bare0");
    hover("bare0");
    EXPECT_EQ(frames(), std::pair(1, 2));
    hover("bare200");
    EXPECT_EQ(frames(), std::pair(1, 3));
    isBusy = true;
    click("bare200");
    EXPECT_EQ(frames(), std::pair(1, 2));
    EXPECT_EQ(tabs.current(), 0);
}

} // namespace
