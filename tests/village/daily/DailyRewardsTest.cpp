/*
 * Tests the daily gifts: tokens, two kinds of experience gift that share one choice a day, and a
 * scroll from level 80. The character is prepared on the server before the village is entered, and
 * the panel is opened after that. Claims are checked on the screen, in Character and in the
 * server's records, which must agree. Further tests cover midnight, the countdown of doubled
 * experience, and refusals.
 */
#include "server/World.h"
#include "support/GameTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class DailyRewardsTest : public GameTest {
protected:
    // The server's record has to be set before the village is entered, so that the client starts
    // with this level and experience.
    void openAtLevel(int level, qint64 xp = 0)
    {
        server.setCharacter(Value::record({{"level", level}, {"xp", xp}}));
        enterVillage();
        open("Panels.DailyRewards");
    }

    QStringList offers()
    {
        // The order is that of this list, not of the screen, so the comparisons tell which buttons
        // show and not where they stand.
        QStringList buttons{"claim_0", "claim_1", "claim_3", "claim_2"};
        buttons.removeIf([this](const QString& button) { return !shown(button); });
        return buttons;
    }
};

TEST_F(DailyRewardsTest, EachGiftIsClaimedOnceAndArrives)
{
    openAtLevel(80);
    EXPECT_THAT(offers(), ElementsAre("claim_0", "claim_1", "claim_3", "claim_2"));
    EXPECT_FALSE(shown("txt_2"));
    const int tokens = Character.account_tokens, scrolls = Character.getEssentialAmount("essential_10");

    click("claim_0");
    wait(1000);
    EXPECT_THAT(offers(), ElementsAre("claim_1", "claim_3", "claim_2"));
    // claim_3 is not clicked, yet it must vanish along with claim_1: taking one experience gift
    // uses up the other.
    for (const char* button : {"claim_2", "btn_confirm", "claim_1", "btn_confirm"})
        click(button);
    EXPECT_THAT(offers(), IsEmpty());
    // A second look after a while, as a late reply must not bring a button back.
    wait(1000);
    EXPECT_THAT(offers(), IsEmpty());
    EXPECT_EQ(text("txt_0"), "Come back tomorrow!");
    EXPECT_EQ(text("txt_1"), "Come back tomorrow!");

    EXPECT_EQ(Character.account_tokens, tokens + server::World(inContent("server")).rules("daily")["tokens"].toInt());
    EXPECT_EQ(Character.getEssentialAmount("essential_10"), scrolls + 1);
    EXPECT_GT(Character.xp(), 0);
    EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
    EXPECT_EQ(server.character()["inventory"]["essential_10"], scrolls + 1);
    EXPECT_EQ(server.character()["xp"], Character.xp());
    click("btnClose");
    EXPECT_FALSE(screen("Panels.DailyRewards"));
}

TEST_F(DailyRewardsTest, MidnightBringsNewGiftsAndSeasonsToWhoStaysUp)
{
    const QDate lastDay(2026, 3, 31);
    // Half a minute before midnight, so the panel expects the new day 30 seconds after it was
    // opened.
    server.setTime(QDateTime(lastDay, {23, 59, 30}, utc));
    openAtLevel(40);
    click("claim_0");
    wait(1000);
    EXPECT_THAT(offers(), ElementsAre("claim_1", "claim_3"));
    const QString season = text("seasonCrewTxt");

    // The server's clock is already past midnight, but the panel goes by its own. After 1 + 20
    // seconds it still shows the old day, after 1 + 40 it has passed the 30 and shows the new
    // gifts.
    server.setTime(QDateTime(lastDay.addDays(1), {0, 0, 30}, utc));
    wait(20'000);
    EXPECT_THAT(offers(), ElementsAre("claim_1", "claim_3")) << "by its own clock the day goes on";
    wait(20'000);
    EXPECT_THAT(offers(), ElementsAre("claim_0", "claim_1", "claim_3"));
    // The crew's number from before midnight serves for the three signs, so they are expected to
    // count alike.
    for (const char* sign : {"seasonTxt", "seasonCrewTxt", "seasonSwTxt"})
        EXPECT_EQ(text(sign).toInt(), season.toInt() + 1) << sign;
}

TEST_F(DailyRewardsTest, BelowLevel80ThereIsNoScroll)
{
    // One level below the border; the text takes the place of the missing button.
    openAtLevel(79);
    EXPECT_THAT(offers(), ElementsAre("claim_0", "claim_1", "claim_3"));
    EXPECT_TRUE(shown("txt_2"));
}

TEST_F(DailyRewardsTest, ExperienceCanBringTheNextLevel)
{
    // Enough experience is there already for the gift to carry the character over the border.
    // Client and server must reach the same experience.
    openAtLevel(2, 300);
    click("claim_1");
    EXPECT_EQ(Character.level(), 3);
    EXPECT_EQ(server.character()["xp"], Character.xp());
    EXPECT_EQ(screens().front().name(), "Popups.LevelUp");
}

TEST_F(DailyRewardsTest, AtTheTopEitherExperienceGiftIsSagePoints)
{
    openAtLevel(100, 77);
    // Claiming one gift blocks the other until the next day, so the second round needs the
    // server's clock moved and the panel opened anew.
    for (const char* button : {"claim_1", "claim_3"}) {
        const int before = Character.character_ss;
        for (const char* step : {button, "btn_confirm"})
            click(step);
        EXPECT_EQ(Character.character_ss, before + 5);
        EXPECT_EQ(server.character()["ss"], before + 5);
        // At this level the experience must stay as it was; the gift is counted as five points
        // instead.
        EXPECT_EQ(Character.xp(), 77);
        EXPECT_EQ(text("txt_1"), "Come back tomorrow!");

        click("btnClose");
        server.setTime(server.time().addDays(1));
        open("Panels.DailyRewards");
    }
}

TEST_F(DailyRewardsTest, DoubleExperienceCountsDownAndThenTheGiftIsBack)
{
    openAtLevel(40);
    // 90061 seconds are one day, one hour, one minute and one second. The line shows days, hours
    // and minutes and drops the seconds, hence "1:1:1".
    answer("DailyReward.claimDoubleXP", Value::record({{"status", 1}, {"timer", 90'061}}));
    answer("DailyReward.getDailyData", Value::record({{"status", 1}, {"timer", 130}}));
    click("claim_3");
    EXPECT_EQ(text("txt_1"), "1:1:1");
    EXPECT_FALSE(shown("claim_1"));

    wait(1000); // the bundle has opened, and the screen has asked again
    // Counted from 130 seconds: 120 left reads 0:0:2, 110 and 60 read 0:0:1, and 50 reads 0:0:0,
    // as begun minutes are not rounded up.
    for (const auto& [seconds, line] : {std::pair{10, "0:0:2"}, {10, "0:0:1"}, {50, "0:0:1"}, {10, "0:0:0"}}) {
        wait(seconds * 1000);
        EXPECT_EQ(text("txt_1"), line);
    }
    // Prepared before the last 50 seconds run out, because the panel asks again at the end and
    // needs this answer to bring the button back.
    answer("DailyReward.getDailyData", Value::record({{"status", 1}, {"xp", true}}));
    wait(60'000);
    EXPECT_EQ(text("txt_1"), "");
    EXPECT_TRUE(shown("claim_1"));
}

TEST_F(DailyRewardsTest, ARefusalIsANoticeAndKeepsTheButton)
{
    openAtLevel(40);
    const int tokens = Character.account_tokens;
    server.refuse("DailyReward.getDailyTokenData", "Not now.");
    click("claim_0");
    // Ten seconds on there must still be a single notice, so the refused claim is not repeated by
    // itself.
    wait(10'000);
    EXPECT_THAT(told(), ElementsAre("Not now."));
    screen("GetNotice").owner()->destroy();

    answer("DailyReward.getDailyTokenData", Value::record({{"status", 1}})); // names no amount
    click("claim_0");
    // Without an amount in the reply the client adds 25 tokens.
    EXPECT_EQ(Character.account_tokens, tokens + 25);
}

} // namespace
