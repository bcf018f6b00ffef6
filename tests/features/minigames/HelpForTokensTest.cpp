// What a mini-game sells while it runs, with the photo hunt's seconds as the ware.
#include "PhotoHunter.h"

namespace helpForTokensTest {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const QString service = "SpecialJouninExam.extraTime", confirm = "panel.payPanel.confirmBtn";

class HelpForTokens : public PhotoHunter {
protected:
    void openPanel(int tokens)
    {
        start(byDay);
        server.setAccount(Value::record({{"tokens", tokens}}));
        Character.account_tokens = tokens;
        click("panel.payBtn");
        EXPECT_EQ(text("panel.payPanel.myTokenTxt").toInt(), tokens);
    }
};

TEST_F(HelpForTokens, ThirtyTokensBuyThirtySecondsAndADoubleTapPaysOnce)
{
    openPanel(61);
    server.silent(service);
    click(confirm);
    click(confirm);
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
    server.loseReply(service);
    click(confirm);
    EXPECT_EQ(secondsLeft(), 60);
    EXPECT_EQ(Character.account_tokens, 70);
    EXPECT_EQ(storedTokens(), 70);
}

TEST_F(HelpForTokens, ATutorsClockIsSoldByTheTutorsExam)
{
    start(byNight);
    click("panel.payBtn");
    click(confirm);
    EXPECT_EQ(secondsLeft(), 55);
}

} // namespace
} // namespace helpForTokensTest
