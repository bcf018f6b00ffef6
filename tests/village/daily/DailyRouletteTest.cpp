/*
 * Tests the daily wheel: one spin a day, a picture that agrees with the server's prizes, and a
 * wheel that comes to rest on success, refusal and lost connection alike. The fixture opens the
 * panel, so it has asked for its data before a test begins. A spin starts the wheel at once but
 * sends its request a little later, and the tests use that gap as well as held and prepared
 * replies. Afterwards the client's totals are compared with the server's.
 */
#include "platform/data/Json.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

const QString spin = "DailyRoulette.spin";

class DailyRouletteTest : public GameTest {
protected:
    DailyRouletteTest()
    {
        enterVillage();
        open("Panels.DailyRoulette");
    }

    void spinAndWait()
    {
        click("panel.btn_spin");
        // The request leaves some time after the click, so a shorter wait could end before the
        // server was asked.
        wait(1000);
    }

    // Both clips speak through their frame numbers. isPlaying() is checked as well, since a
    // turning wheel could pass the right frame by chance.
    void expectWheelAt(int frame, int lanterns)
    {
        EXPECT_FALSE(at("panel.roulette").isPlaying());
        EXPECT_EQ(at("panel.roulette").currentFrame(), frame);
        EXPECT_EQ(at("panel.consecutive").currentFrame(), lanterns);
    }

    // As a reward id, from its picture and its digits.
    QString prizeUnderTheBeak()
    {
        // Takes a point on the prize's text and maps it to the stage, where y grows downwards. The
        // smallest y is therefore the prize at the top of the wheel, under the beak.
        const auto height = [](const Clip& prize) { return prize["txt"].toStage({90, 0}).y(); };
        Clip highest = at("panel.roulette.disc.prize1");
        for (int number = 2; number <= 10; ++number)
            highest = std::ranges::min(highest, highest.parent().numbered("prize", number), {}, height);
        // The first child's name gives the kind and the digits give the amount: a child named
        // "tokens" with a 6 in its text becomes "tokens_6". Whatever is not a digit is dropped.
        return highest.childAt(0).name() + '_' + highest["txt"].text().remove(QRegularExpression("\\D"));
    }
};

TEST_F(DailyRouletteTest, OneSpinADayAndThePrizeArrives)
{
    // One click more than needed; the second, made by the helper, must not send another request.
    click("panel.btn_spin");
    spinAndWait();
    EXPECT_EQ(server.calls(spin).size(), 1);
    EXPECT_TRUE(screen("GetReward"));
    EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
    EXPECT_EQ(server.character()["gold"], Character.gold());
    EXPECT_EQ(server.character()["xp"], Character.xp());

    click("btn_confirm");
    click("panel.btn_close");
    open("Panels.DailyRoulette");
    EXPECT_FALSE(shown("panel.btn_spin"));
    EXPECT_THAT(told(), ElementsAre("You can spin again tomorrow"));

    // The panel stays open across these days. The server's clock moves first, then the client
    // begins its day, and the number of calls must equal the number of days.
    for (int day = 2; day <= 3; ++day) {
        server.setTime(server.time().addDays(1));
        main().beginDay();
        wait(800);
        spinAndWait();
        EXPECT_EQ(server.calls(spin).size(), day);
        click("btn_confirm");
    }
}

TEST_F(DailyRouletteTest, TheWheelShowsThePrizesOfTheServer)
{
    const Value prizes = (*json::readFile(inContent("server/rules/roulette.json")))["prizes"];
    ASSERT_EQ(prizes.size(), 10);
    for (int index = 0; index < prizes.size(); ++index) {
        // Sets the wheel to the frame for an index without a spin, so a prize drawn in the wrong
        // place shows up as a different reward id.
        at("panel.roulette").gotoAndStop(frameOfIndex(index));
        EXPECT_EQ(prizeUnderTheBeak(), prizes[index]["prize"].toString());
    }
}

TEST_F(DailyRouletteTest, TheWheelTurnsUntilTheReplyStopsIt)
{
    server.silent(spin);
    spinAndWait();
    wait(3000);
    EXPECT_TRUE(at("panel.roulette").isPlaying());

    // The first spin is ended and its late reply worked off before the level is read, or a level
    // gained by it would disturb the sum at the end.
    click("panel.btn_close");
    server.releaseHeldCalls();
    settle();
    const int level = Character.level();
    // Both replies must be in place before the panel opens, as opening already asks for the data.
    // Reward 3 is expected as frame 3 and bonus 2 as two lanterns; the gold comes as a string and
    // exceeds 32 bits.
    answer("DailyRoulette.getData", Value::record({{"status", 1}, {"can_spin", 1}, {"bonus", 1}}));
    answer(spin, Value::record({{"status", 1},
                                {"reward", 3},
                                {"reward_string", "tokens_6"},
                                {"bonus", 2},
                                {"tokens", 16},
                                {"gold", "5000000000"},
                                {"xp", 7},
                                {"level_up", true}}));
    open("Panels.DailyRoulette");
    spinAndWait();
    expectWheelAt(3, 2);
    EXPECT_EQ(Character.account_tokens, 16);
    EXPECT_EQ(Character.gold(), 5'000'000'000);
    EXPECT_EQ(Character.xp(), 7);
    EXPECT_EQ(Character.level(), level + 1);
}

TEST_F(DailyRouletteTest, ClosingAtOnceSpendsNoSpin)
{
    click("panel.btn_spin");
    // The panel closes before the request has left. The second after that shows that no delayed
    // request follows.
    wait(700);
    click("panel.btn_close");
    wait(1000);
    EXPECT_EQ(server.calls(spin).size(), 0);
}

TEST_F(DailyRouletteTest, APrizeArrivesAfterTheScreenHasClosed)
{
    server.silent(spin);
    spinAndWait();
    // Here the request has already gone out, so unlike the early closing this one must not lose
    // the prize.
    click("panel.btn_close");
    server.grant({"gold_1", "tokens_1", "xp_1"}); // every total differs then, whatever the prize
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
    EXPECT_EQ(server.character()["gold"], Character.gold());
    EXPECT_EQ(server.character()["xp"], Character.xp());
}

TEST_F(DailyRouletteTest, AFailedSpinPutsTheWheelToRest)
{
    for (const auto& [status, line] : {std::pair{2, "You Can Spin Again Tomorrow!"}, {0, "Unknown Error"}}) {
        answer(spin, Value::record({{"status", status}}));
        spinAndWait();
        // Frame 11 lies behind the ten prizes, so a failed spin points at none of them.
        expectWheelAt(11, 1);
        EXPECT_THAT(told(), Contains(line));
        // The panel is replaced so that the second status meets a fresh wheel. Earlier notices may
        // still be listed, which is why the check asks for one line among them.
        screen("Panels.DailyRoulette").owner()->destroy();
        open("Panels.DailyRoulette");
    }
}

TEST_F(DailyRouletteTest, ALostConnectionIsToldAndCostsNoSpin)
{
    server.breakConnection(spin);
    spinAndWait();
    expectWheelAt(11, 1);
    EXPECT_THAT(told(), ElementsAre("The connection broke. What you own is as it was."));

    screen("GetNotice").owner()->destroy();
    // With the connection back, the same day's spin must succeed, which proves that the failed one
    // was not used up.
    server.restoreAll();
    wait(800);
    spinAndWait();
    EXPECT_TRUE(screen("GetReward"));
}

TEST_F(DailyRouletteTest, AnErrorAtOpeningIsAlwaysUnknown)
{
    click("panel.btn_close");
    // The server gives a reason, but while opening the panel shows its own general words in place
    // of it.
    server.refuse("DailyRoulette.getData", "The wheel is stuck.", 0);
    open("Panels.DailyRoulette");
    EXPECT_THAT(told(), ElementsAre("Unknown error"));
}

} // namespace
