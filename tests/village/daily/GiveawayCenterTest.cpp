/*
 * Checks the giveaway screen: joining, the winners, the countdown, the prizes, the history and
 * what happens on failures. Lists come either from the test server, whose clock a test can move,
 * or from numbered(), whose records carry their own number so that a title or an id tells which
 * record is on show. The helpers read the screen back as short strings, such as "<3>" for a middle
 * page, so that rows and page buttons are checked together. Countdowns are driven by waiting, and
 * the replies for the moment when time runs out have to be scripted before that wait.
 */
#include "support/GameTest.h"
#include "tour/Books.h"

using testing::ElementsAre;

namespace {

// Records that have their number, from 1, as `id`, `name` and `title`.
Value numbered(int count)
{
    Value list = Value::list();
    // The name carries a bit of markup on purpose: the winners' list must show it letter for
    // letter.
    for (int number = 1; number <= count; ++number)
        list.push(Value::record({{"id", number}, {"name", "<b>Wren"}, {"title", number}}));
    return list;
}

class GiveawayCenterTest : public GameTest {
protected:
    GiveawayCenterTest() { enterVillage(); }

    void openWith(const Value& giveaways)
    {
        answer("GiveawayService.get", Value::record({{"status", 1}, {"giveaways", giveaways}}));
        open("GiveawayCenter");
    }

    // Paths are given from panelMC on, here and in tap. The screen is looked up anew on each call,
    // so this also works after it was opened again.
    Clip part(const QString& path) { return screen("GiveawayCenter").find("panelMC." + path); }
    void tap(const QString& path) { click("panelMC." + path); }

    // Such as "<3>": how many of the rows show, between the page buttons that show.
    QString page(const QString& within, const QString& row)
    {
        // Counting stops at the first row that is hidden or absent, so a gap in the rows would
        // give a smaller number.
        int rows = 0;
        while (part(within + row + QString::number(rows)).isShown())
            ++rows;
        return (part(within + "btnPrev").isShown() ? "<" : "") + QString::number(rows) +
               (part(within + "btnNext").isShown() ? ">" : "");
    }

    QString timeLeft()
    {
        // The parts are joined as the screen has them, without leading zeros: a day, an hour and a
        // minute give "1:1:1".
        return part("timestamp.dayTxt").text() + ":" + part("timestamp.hourTxt").text() + ":" +
               part("timestamp.minTxt").text();
    }
};

TEST_F(GiveawayCenterTest, JoiningAndWinning)
{
    open("GiveawayCenter");
    EXPECT_EQ(page("", "tab"), "3");
    tap("tab1");
    EXPECT_EQ(part("task_1.taskRequirement").text(), "1/3");
    EXPECT_TRUE(part("task_0.tick").isShown());
    EXPECT_FALSE(part("task_1.tick").isShown());
    EXPECT_FALSE(part("task_2").isShown());
    tap("btn_join");
    EXPECT_THAT(told(), ElementsAre("Still to do: Visit the village on 3 days"));
    EXPECT_TRUE(part("btn_join").isShown());

    // The message about the open task needs time to go before the other tab is used.
    wait(5000);
    tap("tab0");
    // Joining must hold in three ways: right after the reply, when the tab is drawn again, and
    // when the list is fetched anew.
    for (const char* button : {"btn_join", "tab0", "btn_refresh"}) {
        tap(button);
        EXPECT_FALSE(part("btn_join").isShown());
        EXPECT_TRUE(part("joinedTxt").isShown());
    }
    EXPECT_EQ(part("participantsTxt").text(), "Participants: 1");

    // Two days later the joined giveaway is over. After the refresh it is the first tab of the
    // second page, with its winner in place of the tasks, the clock and the join button.
    server.setTime(server.time().addDays(2));
    tap("btn_refresh");
    tap("btnNext");
    tap("tab0");
    EXPECT_EQ(part("winnerMC.winner0.txt").text(), "[1] Heron");
    EXPECT_TRUE(part("endedTxt").isShown());
    for (const char* gone : {"btn_join", "task_0", "timestamp"})
        EXPECT_FALSE(part(gone).isShown()) << gone;

    // The letter tells the game what the draw has brought.
    const qint64 gold = Character.gold();
    open("Panels.Mailbox");
    click("listMC.mail_0");
    EXPECT_GT(Character.gold(), gold);
    EXPECT_THAT(books::differences(*this), testing::IsEmpty());
}

TEST_F(GiveawayCenterTest, TabsAndWinnersHavePages)
{
    const Value giveaways = numbered(7);
    // The list is const, yet set reaches the record inside it. Index 3 is giveaway 4, the first
    // tab of the second page, as there are three tabs to a page.
    giveaways[3].set("winners", numbered(25));
    openWith(giveaways);
    EXPECT_EQ(page("", "tab"), "3>");
    EXPECT_FALSE(part("participantsTxt").isShown());
    tap("btnNext");
    EXPECT_EQ(page("", "tab"), "<3>");
    // Turning the page selects nothing: the new first tab stays "normal" until it is tapped.
    EXPECT_EQ(part("tab0").currentLabel(), "normal");
    tap("tab0");
    EXPECT_EQ(part("tab0").currentLabel(), "selected");
    EXPECT_EQ(part("tab0.txt").text(), "Giveaway #4");

    // 25 winners at ten a page make pages of 10, 10 and 5. The fifth row of the last page is
    // therefore number 20 + 5 = 25.
    for (const char* expected : {"10>", "<10>"}) {
        EXPECT_EQ(page("winnerMC.", "winner"), expected);
        tap("winnerMC.btnNext");
    }
    EXPECT_EQ(page("winnerMC.", "winner"), "<5");
    EXPECT_EQ(part("winnerMC.winner4.txt").text(), "[25] <b>Wren");

    Value profile;
    client().registry.standIn("Panels.UI_Friend_Profile", {[&](Main& main, const Clip&, const Value& arguments) {
                                  profile = arguments;
                                  return makeScreen<Screen>(main, Clip::container());
                              }});
    tap("winnerMC.winner1");
    EXPECT_EQ(profile, Value::record({{"id", 22}, {"is_sw", true}}));

    tap("btnNext");
    EXPECT_EQ(page("", "tab"), "<1");
    // A refresh goes back to the first page and to the first giveaway.
    tap("btn_refresh");
    EXPECT_EQ(page("", "tab"), "3>");
    EXPECT_EQ(part("giveawayTitleTxt").text(), "1");
}

TEST_F(GiveawayCenterTest, TheTimeOfEachTabRunsOnAndAtItsEndComeTheNext)
{
    const Value giveaways = numbered(2);
    // 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second. After 10 seconds the minute is
    // gone, giving 1:1:0; after 70 seconds 89,991 are left, which is 1:0:59.
    giveaways[0].set("timestamp", 90'061);
    giveaways[1].set("timestamp", 290);
    openWith(giveaways);
    EXPECT_EQ(timeLeft(), "1:1:1");
    wait(10'000);
    EXPECT_EQ(timeLeft(), "1:1:0");
    tap("tab1");
    wait(60'000);
    // The second giveaway had 290 seconds and loses 70 although its tab was not open for the first
    // 10. The 220 left show as 3 minutes, as seconds are dropped.
    EXPECT_EQ(timeLeft(), "0:0:3");
    tap("tab0");
    EXPECT_EQ(timeLeft(), "1:0:59");

    tap("tab1");
    // The next list must be ready before the 220 seconds run out, because the screen fetches it by
    // itself at that moment.
    answer("GiveawayService.get", Value::record({{"status", 1}, {"giveaways", numbered(1)}}));
    wait(240'000);
    EXPECT_EQ(page("", "tab"), "1");
}

TEST_F(GiveawayCenterTest, WhoReadsOnWhileOneEndsIsLeftInPeace)
{
    const Value giveaways = numbered(4);
    giveaways[3].set("timestamp", 15);
    openWith(giveaways);
    for (const char* button : {"btnNext", "tab0", "btn_history"})
        tap(button);
    // The server goes on saying that no time is left. The two calls are the opening and one fetch
    // at the end of the 15 seconds; asking again at each zero would never stop.
    giveaways[3].set("timestamp", 0);
    answer("GiveawayService.get", Value::record({{"status", 1}, {"giveaways", giveaways}}));
    wait(300'000);
    EXPECT_EQ(server.calls("GiveawayService.get").size(), 2) << "a server may say for ever that no time is left";
    // The fetch may not disturb the reader: the history stays open and giveaway 4 stays selected,
    // although a refresh by button goes back to the first.
    EXPECT_TRUE(part("historyMC").isShown());
    EXPECT_EQ(part("giveawayTitleTxt").text(), "4");

    giveaways[3].set("timestamp", 15);
    openWith(giveaways);
    // When the fetch at the end of the countdown fails, the screen stays. A refresh that the
    // player asked for closes it on failure.
    server.breakConnection("GiveawayService.get");
    wait(60'000);
    EXPECT_TRUE(screen("GiveawayCenter"));
}

TEST_F(GiveawayCenterTest, APrizeShowsItsCountOrThatItIsOwned)
{
    // wpn_35 is owned, but with a count of 2 it shows "x2" instead. wpn_60 is neither owned nor
    // counted and shows nothing. As both texts are joined, a slot that showed the two together
    // would fail.
    openWith(Value::list({numbered(1)[0].set("prizes", {"wpn_35", "wpn_35:2", "skill_01", "wpn_60"})}));
    QStringList labels;
    for (int place = 0; place < 4; ++place) {
        const Clip slot = part("rewardMC").numbered("iconMC", place);
        labels << slot["amountTxt"].text() + slot["ownedTxt"].text();
    }
    EXPECT_THAT(labels, ElementsAre("Owned", "x2", "Owned", ""));
}

TEST_F(GiveawayCenterTest, TheHistoryOpensEvenWithoutGiveaways)
{
    openWith(Value::list());
    for (const char* gone : {"tab0", "btn_join", "rewardMC", "joinedTxt"})
        EXPECT_FALSE(part(gone).isShown()) << gone;

    // Nine entries at four a page make 3 pages of 4, 4 and 1. Both buttons show on each page, and
    // at either end a tap on them changes nothing.
    answer("GiveawayService.history", Value::record({{"status", 1}, {"giveaway", numbered(9)}}));
    tap("btn_history");
    const std::pair<const char*, const char*> turns[]{
        {"btnPrev", "1/3<4>"}, {"btnNext", "2/3<4>"}, {"btnNext", "3/3<1>"}, {"btnNext", "3/3<1>"}};
    for (const auto& [button, expected] : turns) {
        tap(QString("historyMC.") + button);
        EXPECT_EQ(part("historyMC.pageTxt").text() + page("historyMC.", "history"), expected);
    }
    EXPECT_EQ(part("historyMC.history0.titleTxt").text(), "9");
    tap("historyMC.btnClose");
    tap("btn_close");
    EXPECT_FALSE(screen("GiveawayCenter"));
}

TEST_F(GiveawayCenterTest, EveryFailureIsAToastAndAFailedListCloses)
{
    open("GiveawayCenter");
    // The failing replies come after the opening, so the screen has a good list to start from. A
    // failed history leaves that list open, while a failed refresh closes the screen.
    answer("GiveawayService.*", Value::record({{"status", 0}, {"error", 110}}));
    tap("btn_history");
    EXPECT_THAT(told(), ElementsAre("Unknown Error"));
    EXPECT_FALSE(part("historyMC").isShown());

    wait(5000);
    tap("btn_refresh");
    EXPECT_THAT(told(), ElementsAre("Unknown Error"));
    EXPECT_FALSE(screen("GiveawayCenter"));
}

} // namespace
