// What a mini-game sells while it runs, with the photo hunt's seconds as the ware.
#include "PhotoHunter.h"

namespace helpForTokensTest {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The service is the same for both exams, and the button's path is shared by those games that keep
// their shop in "panel".
const QString service = "SpecialJouninExam.extraTime", confirm = "panel.payPanel.confirmBtn";

class HelpForTokens : public PhotoHunter {
protected:
    // Server and client are given the same balance before the panel opens. Tests that need them to
    // disagree have to change one side afterwards.
    void openPanel(int tokens)
    {
        start(byDay);
        server.setAccount(Value::record({{"tokens", tokens}}));
        Character.account_tokens = tokens;
        click("panel.payBtn");
        EXPECT_EQ(text("panel.payPanel.myTokenTxt").toInt(), tokens);
    }
};

TEST_F(HelpForTokens, ThirtyTokensBuyThirtySecondsAndNobodyPaysTwice)
{
    // With 61 a second purchase could be paid for too and would leave 1. The 31 at the end
    // therefore proves that only one was made.
    openPanel(61);
    server.silent(service);
    click(confirm);
    EXPECT_FALSE(canClick(confirm));
    // The price leaves the panel at once, but the seconds come only with the reply: 30 stay 30
    // until the held call is released.
    EXPECT_EQ(text("panel.payPanel.myTokenTxt"), "31");
    EXPECT_EQ(secondsLeft(), 30);
    server.restore(service);
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(secondsLeft(), 60);
    EXPECT_EQ(Character.account_tokens, 31);
    EXPECT_EQ(storedTokens(), 31);
}

TEST_F(HelpForTokens, WithTooFewThePlayerIsToldAndNothingIsSent)
{
    openPanel(29);
    click(confirm);
    EXPECT_THAT(told(), ElementsAre("Not enough token."));
    EXPECT_THAT(server.calls(service), IsEmpty());
}

TEST_F(HelpForTokens, AFailureSaysSoAndCostsNothing)
{
    // Exactly the price of one purchase, so if any failure kept the tokens, the last click could
    // no longer buy.
    openPanel(30);
    struct Failure {
        std::function<void()> arrange;
        const char* says;
    };
    const char* lost = "The connection broke. What you own is as it was.";
    for (const Failure& failure : {Failure{[&] { server.refuse(service, "The heron is out."); }, "The heron is out."},
                                   {[&] {
                                        server.answer(service, Value::record({{"status", 0}}));
                                    },
                                    "Unknown Error"},
                                   {[&] { server.fault(service); }, lost},
                                   {[&] { server.breakConnection(service); }, lost}}) {
        failure.arrange();
        click(confirm);
        EXPECT_THAT(told(), ElementsAre(failure.says));
        EXPECT_EQ(text("panel.payPanel.myTokenTxt"), "30") << failure.says;
        EXPECT_EQ(Character.account_tokens, 30);
        wait(3000);
    }
    server.restore(service);
    click(confirm);
    EXPECT_EQ(Character.account_tokens, 0);
}

TEST_F(HelpForTokens, WhatWasPaidForComesEvenIfTheReplyIsLost)
{
    openPanel(100);
    // Here the server has done its work and only the answer is lost, unlike a broken connection,
    // which costs nothing. Client and server must still agree on 70.
    server.loseReply(service);
    click(confirm);
    EXPECT_EQ(secondsLeft(), 60);
    EXPECT_EQ(Character.account_tokens, 70);
    EXPECT_EQ(storedTokens(), 70);
}

TEST_F(HelpForTokens, ATutorsClockIsSoldByTheSameService)
{
    start(byNight);
    click("panel.payBtn");
    click(confirm);
    EXPECT_EQ(secondsLeft(), 55);
    EXPECT_EQ(server.calls(service).size(), 1u);
}

struct Game {
    const char* name;
    const char* chapter;
    int stage;
    // The waits bring each game close to the end of its time, so that a clock running on during
    // the purchase would soon show.
    std::vector<std::pair<const char*, int>> taps; // into play, with the milliseconds after each
    QString confirm;
    const char* over; // what is on show only once it has ended
};

// GoogleTest finds this by the type's namespace and uses it to name the game in its messages,
// where it would otherwise print raw bytes.
void PrintTo(const Game& game, std::ostream* out)
{
    *out << game.name;
}

const Game games[]{
    {"PhotoHunt", "stage1c1", 11, {{"panel.noPayBtn", 3500}, {"panel.payBtn", 0}}, confirm, "panel.againBtn"},
    {"FrontLine", "stage2c1", 13, {{"panelMC.btnPay", 7700}}, "bgMC.payPanel.confirmBtn", "panelMC.btnQuit"},
    {"SkillQuiz", "stage3c1", 15, {{"panel.noPayBtn", 7000}}, confirm, "panel.timeUpMC"},
    {"TargetYard", "stage4c1", 17, {{"panelMC.instMC.btnClose", 7500}}, "payPanel.confirmBtn", "panelMC.btnQuit"},
    {"HealingGame", "stage5c1", 19, {{"panel.btnClose", 6750}}, confirm, "panel.againBtn"},
};

class SlowHeron : public MiniGameTest, public testing::WithParamInterface<Game> {};

TEST_P(SlowHeron, IsWaitedForHoweverLittleTimeIsLeft)
{
    const Game& game = GetParam();
    begin({ExamManager::Exam::SpecialJounin, game.chapter, game.stage});
    for (const auto& [button, then] : game.taps) {
        click(button);
        wait(then);
    }
    server.silent(service);
    // Only the server's balance changes, so the client sends its request even at 29. The refusal
    // leaves 29 and the purchase at 30 leaves 0, which is what tokens % 30 gives.
    for (const int tokens : {29, 30}) { // as the server knows them: it refuses at first
        server.setAccount(Value::record({{"tokens", tokens}}));
        click(game.confirm);
        wait(90'000);
        EXPECT_FALSE(shown(game.over));
        server.releaseHeldCalls();
        settle();
        EXPECT_EQ(storedTokens(), tokens % 30);
        // The 90 seconds spent waiting must not be charged afterwards in one leap, whether the
        // heron came or was refused.
        wait(100);
        EXPECT_FALSE(shown(game.over));
    }
    // The game has to end within 90 more seconds, or the clock was never started again.
    for (int seconds = 0; seconds < 90 && !shown(game.over); ++seconds)
        wait(1000);
    EXPECT_TRUE(shown(game.over)) << "its clock goes on";
}

// The names become part of the test names, so they must be unique and free of spaces.
INSTANTIATE_TEST_SUITE_P(InEachGame, SlowHeron, testing::ValuesIn(games),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
} // namespace helpForTokensTest
