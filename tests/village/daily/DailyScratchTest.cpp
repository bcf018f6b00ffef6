/*
 * Plays the daily scratch panel through clicks and waits, and compares what it shows with the
 * player's totals. The first test lives on the test server's own bookkeeping; the others call
 * openWith, which scripts the panel's data and a winning reply before it opens the panel. A test
 * that needs another reply scripts it after openWith, since the later answer replaces the earlier
 * one. Whether a card is live is judged by the calls the server has recorded, not by how the card
 * looks.
 */
#include "Storage/GameData.h"
#include "net/AmfManager.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

const QString scratch = "DailyScratch.scratch";
const QString tomorrow = "You can scratch again tomorrow";

class DailyScratchTest : public GameTest {
protected:
    DailyScratchTest() { enterVillage(); }

    void openWith(int tickets)
    {
        // The replies have to be in place before the panel opens, because it asks for its data
        // then. The value of "consecutive" ends up as the frame of loginView.
        answer("DailyScratch.getData", Value::record({{"status", 1}, {"consecutive", 4}, {"ticket", tickets}}));
        answer(scratch, Value::record({{"status", 1}, {"reward", "tokens_50"}}));
        open("Panels.DailyScratch");
    }

    // This is a real scratch: on a live card it sends a call and may use up a ticket, so tests put
    // it last or where they expect false.
    bool aCardAnswers()
    {
        const size_t before = server.calls(scratch).size();
        click("scratch_2");
        return server.calls(scratch).size() > before;
    }

    void close() { click(screen("DailyScratch")["btn_close"]); }
    QString ticketText() { return text("ticketMc.remainScratch_Txt"); }
};

TEST_F(DailyScratchTest, TheTicketOfTheDayWinsWhatTheServerGave)
{
    open("Panels.DailyScratch");
    click("scratch_1");
    wait(1000);
    EXPECT_EQ(at("popupRewardMC.iconMC.rewardIcon.iconHolder").childCount(), 1);
    EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
    EXPECT_EQ(server.character()["gold"], Character.gold());
    click("popupRewardMC.btn_confirm");
    EXPECT_THAT(told(), ElementsAre(tomorrow));

    // The second opening shows what the server has kept, not what the first panel remembered. With
    // 0 tickets the picture still stands at left_1, its lowest label here, while the text tells
    // the true number.
    close();
    open("Panels.DailyScratch");
    EXPECT_EQ(ticketText(), "You have 0 FREE SCRATCH now");
    EXPECT_EQ(at("ticketMc").currentLabel(), "left_1");
    EXPECT_FALSE(aCardAnswers());
}

TEST_F(DailyScratchTest, ThePrizeComesWithTheReplyAndShowsWhenTheCardIsBare)
{
    // Twelve tickets are more than the picture can show: its label stops at left_9, and the text
    // goes on counting 11 and 10.
    openWith(12);
    EXPECT_EQ(at("loginView").currentFrame(), 4);
    EXPECT_EQ(at("ticketMc").currentLabel(), "left_9");
    for (const char* left : {"11", "10"}) {
        const int tokens = Character.account_tokens;
        click("scratch_0");
        // The total rises as soon as the reply is in, but the figure on screen waits for the card:
        // it is still old after 400 ms and new after 800 ms. Meanwhile another card must not
        // answer, or a second ticket would go.
        EXPECT_EQ(Character.account_tokens, tokens + 50);
        EXPECT_FALSE(aCardAnswers());
        wait(400);
        EXPECT_FALSE(shown("popupRewardMC"));
        EXPECT_EQ(text("txt_token").toInt(), tokens);
        wait(400);
        EXPECT_EQ(text("txt_token").toInt(), tokens + 50);
        click("popupRewardMC.btn_confirm");
        EXPECT_EQ(ticketText(), QString("You have %1 FREE SCRATCH now").arg(left));
        EXPECT_EQ(at("scratch_0").currentLabel(), "idle");
    }
}

TEST_F(DailyScratchTest, MidnightHidesNoPrizeAndTakesNoTry)
{
    openWith(1);
    click("scratch_1");
    // The new day begins while the card is still being scratched. The scripted data says 1 ticket
    // again, so the text must end at 1: the ticket used before midnight is not taken from the new
    // day's.
    main().beginDay();
    wait(1000);
    EXPECT_TRUE(shown("popupRewardMC"));
    click("popupRewardMC.btn_confirm");
    EXPECT_EQ(ticketText(), "You have 1 FREE SCRATCH now");
    EXPECT_TRUE(aCardAnswers());
}

TEST_F(DailyScratchTest, WhoClosesEarlyStillHasThePrizeAndIsTold)
{
    for (const bool beforeTheReply : {false, true}) {
        const int tokens = Character.account_tokens;
        openWith(1);
        hover("scratch_0");
        Stage& stage = client().stage;
        // Pressing and releasing on the stage itself leaves it to the test whether the reply
        // arrives before the panel is destroyed. settle() lets it in for the first round; in the
        // second it finds the panel gone.
        stage.pointerPressed(stage.pointer());
        stage.pointerReleased(stage.pointer());
        if (!beforeTheReply)
            settle();
        screen("DailyScratch").owner()->destroy();
        wait(1000);
        EXPECT_EQ(text("txt_token").toInt(), tokens + 50);
        click("btn_confirm");
        // Once the popup is confirmed no second one may follow, so the prize is told once.
        EXPECT_FALSE(screen("GetReward"));
    }
}

TEST_F(DailyScratchTest, AFailedScratchCostsNoTicket)
{
    // A refusal that gives its reason shuts the cards, while one without a reason or a broken
    // connection leaves them live for another try.
    const struct {
        Value reply;
        QString told;
        bool mayTryAgain;
    } failures[]{{Value::record({{"status", 2}, {"result", "Not today."}}), "Not today.", false},
                 {Value::record({{"status", 2}}), "Unknown Error", true},
                 {AmfManager::connectionLost(), "The connection broke. What you own is as it was.", true}};
    for (const auto& failure : failures) {
        openWith(2);
        answer(scratch, failure.reply);
        click("scratch_0");
        EXPECT_THAT(told(), ElementsAre(failure.told));
        EXPECT_EQ(ticketText(), "You have 2 FREE SCRATCH now");
        EXPECT_EQ(aCardAnswers(), failure.mayTryAgain) << failure.told.toStdString();
        // told() is compared with a list of exactly one line, so the last message needs time to go
        // before the next round.
        wait(5000);
        close();
    }
}

TEST_F(DailyScratchTest, TheListShowsEveryPrize)
{
    openWith(1);
    click("btn_reward");
    for (int index = 0; index < GameData.get("scratch")["rewards"].size(); ++index)
        EXPECT_EQ(at("rewardMc").numbered("iconMC", index)["rewardIcon.iconHolder"].childCount(), 1) << index;
    click("rewardMc.btn_close");
    EXPECT_TRUE(aCardAnswers());
}

TEST_F(DailyScratchTest, ACardBringsExperienceAndNeverALevel)
{
    const int level = Character.level();
    const qint64 xp = Character.xp();
    openWith(1);
    // The reply claims a level, and the card must ignore that: the 5 points are added and the
    // level stays.
    answer(scratch, Value::record({{"status", 1}, {"reward", "xp_5"}, {"level_up", true}}));
    click("scratch_0");
    EXPECT_EQ(Character.level(), level);
    EXPECT_EQ(Character.xp(), xp + 5);
}

} // namespace
