// A change that the server has made, or hasn't, and its reply never comes.
#include "app/CatchUp.h"
#include "app/Probe.h"
#include "app/kit/Grants.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"
#include "platform/data/Amf.h"
#include "server/http/Exchange.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

const QString buyItem = "CharacterService.buyItem", claim = "WelcomeLogin.claim";
// 330 is the price that buy() names, and the fish is how wpn_04 is told to the player.
const QString bought = "The connection broke. Since then: 330 gold less, 1 Yesterday's Fish more.";
const QString nothingHappened = "The connection broke. What you own is as it was.";
const QString lookHere = "The connection broke. This is how things stand now.";

// Character is what the client believes and server is what is true. loseReply() lets the server
// make the change and drops its answer, while breakConnection() keeps the change from being made.
// The client sees no difference between the two, so it has to fetch the figures again and tell the
// player what differs.
class LostChange : public GameTest {
protected:
    LostChange()
    {
        enterVillage();
        probe = showScreen<Probe>(main().loader, main());
        probe->reloadWith([this] { ++reloads; });
    }

    // Returns what change() returns, so that a test can still add withoutOverlay(). The callback
    // counts in shows, which moves only if the purchase's own reply gets through.
    auto buy()
    {
        const auto show = [this](const Value&) { ++shows; };
        return probe->change(buyItem, asPlayer("wpn_04", 1), buying("wpn_04", {"gold", 330}), show);
    }
    void expectTheServersFigures()
    {
        EXPECT_EQ(server.character()["gold"], Character.gold());
        EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
        EXPECT_EQ(server.character()["inventory"]["wpn_04"].toInt(), Character.ownedCount("wpn_04"));
    }
    // The prize opens only when something was gained, so its absence is no failure here.
    void closePrize()
    {
        if (const Clip gains = screen("GetReward"))
            gains.owner()->destroy();
    }

    std::shared_ptr<Probe> probe;
    int shows = 0, reloads = 0;
};

TEST_F(LostChange, ItSaysWhatHasChangedSinceTheTapAndNoMore)
{
    const auto claimGift = [this] { probe->change(claim, asPlayer(0), grantRewards, [](const Value&) {}); };
    const auto save = [this] { probe->change("FriendService.recruitable", asPlayer(), [](const Value&) {}); };
    // Granted behind the client's back, so it turns up as a difference at the next look although
    // no tap caused it.
    const auto giftCrosses = [this](const char* gift) { server.grant({gift}); };
    // The words come from the net difference. A gift of 330 gold and a purchase for 330 cancel
    // out, which leaves just the fish to tell. The order of the rows matters, as the server keeps
    // its state between them: "refused" is refused because "claimed" took the same gift before it.
    const struct {
        const char* what;
        std::function<void()> tamper, act;
        QString words;
        bool showsGains;
    } cases[]{
        {"bought", [&] { server.loseReply(buyItem); }, [&] { buy(); }, bought, true},
        {"not bought", [&] { server.breakConnection(buyItem); }, [&] { buy(); }, nothingHappened, false},
        {"what it cost came back another way", [&] { server.loseReply(buyItem), giftCrosses("gold_330"); },
         [&] { buy(); }, "The connection broke. Since then: 1 Yesterday's Fish more.", true},
        {"a gift alone", [&] { server.breakConnection(buyItem), giftCrosses("tokens_1"); }, [&] { buy(); },
         "The connection broke. Since then: 1 token more.", true},
        {"claimed", [&] { server.loseReply(claim); }, claimGift, "The connection broke. Since then: 2000 gold more.",
         true},
        {"refused", [&] { server.loseReply(claim); }, claimGift, nothingHappened, false},
        {"not in the purse", [&] { server.loseReply("FriendService.recruitable"); }, save, nothingHappened, false},
    };
    for (const auto& [what, tamper, act, words, showsGains] : cases) {
        SCOPED_TRACE(what);
        reloads = 0;
        tamper();
        act();
        settle();
        EXPECT_THAT(told(), ElementsAre(words));
        EXPECT_EQ(bool(screen("GetReward")), showsGains);
        // The screen has to load itself anew once in each case, even where nothing has changed.
        EXPECT_EQ(reloads, 1);
        expectTheServersFigures();
        closePrize();
        server.restoreAll();
        // Gives the message time to go, or the next row would find two.
        wait(5000);
    }
    // No reply got through, so the callback of buy() must not have run even where the purchase was
    // made.
    EXPECT_EQ(shows, 0);
}

TEST_F(LostChange, NothingCanBeTappedUntilItIsKnown)
{
    server.loseReply(buyItem);
    // Breaks the look at the figures as well, so that the client can't find out how the purchase
    // ended.
    server.breakConnection("SystemLogin.*");
    buy();
    wait(29'000);
    EXPECT_THAT(told(), Each(QString("Reconnecting...")));
    EXPECT_FALSE(canClick("btn"));
    // After 37 seconds in all, the waiting gives way to a question that the player can answer.
    wait(8000);
    EXPECT_EQ(text("txt_msg"), "Connection error, please reconnect.");
    server.restoreAll();
    click("btn_reconnect");
    EXPECT_THAT(told(), Contains(bought));
    expectTheServersFigures();
    closePrize();
    EXPECT_TRUE(canClick("btn"));
    // Reconnecting reads the figures and doesn't send the purchase again, which would have been
    // paid for twice.
    EXPECT_EQ(server.calls(buyItem).size(), 1);
}

// Whoever has paid mustn't read "try again", or tap what they have bought once more.
TEST_F(LostChange, WhatIsReadAfterAChangeIsReadUntilItComes)
{
    int answers = 0;
    const auto look = [&] {
        probe->ask("WelcomeLogin.get", asPlayer(), [&](const Value&) { ++answers; }).withoutOverlay();
    };
    server.breakConnection("WelcomeLogin.get");
    // The purchase goes through here, and it is the read started from its callback that breaks.
    // Although look() asks for no overlay, the button stays blocked until that read is answered.
    probe->change(buyItem, asPlayer("wpn_04", 1), buying("wpn_04", {"gold", 330}), [&](const Value&) { look(); });
    settle();
    wait(1000);
    EXPECT_THAT(told(), Each(QString("Reconnecting...")));
    EXPECT_FALSE(canClick("btn"));
    server.restoreAll();
    wait(5000);
    EXPECT_EQ(answers, 1);

    server.breakConnection("WelcomeLogin.get"); // and now it is the player who asks
    probe->onClick(probe->button, look);
    click("btn");
    // The same read from a plain tap isn't held on to: it fails at once with a message, and the
    // button is free again.
    EXPECT_THAT(told(), ElementsAre(AmfManager::connectionLost()["result"].toString()));
    EXPECT_TRUE(canClick("btn"));
}

TEST_F(LostChange, AReloadThatIsRefusedLeavesTheScreenStanding)
{
    // orClose() would normally close the screen on a refusal. As a reload after a lost change it
    // must not, or the player would lose the screen over a purchase that was made.
    const auto load = [this] { probe->ask("WelcomeLogin.get", asPlayer(), [](const Value&) {}).orClose(); };
    probe->reloadWith(load);
    server.loseReply(buyItem);
    server.refuse("WelcomeLogin.get", "Not now.");
    buy();
    settle();
    EXPECT_FALSE(probe->isClosed());
}

TEST_F(LostChange, WhatTheServerLeavesOutIsNotGone)
{
    server.grant({"merit_50"});
    // Brings the client level with the grant above, so that there is no real difference left to
    // tell.
    Character.character_merit = 50; // as the crew's shop says it
    Character.pet_count = 2;
    // Takes two totals out of the reply. Read as zero they would be told as 50 merit and two pets
    // lost.
    server.rewrite("SystemLogin.getCharacterData", [](const server::Request&, const QByteArray& body) {
        amf::Packet packet = *amf::read(body);
        packet.messages[0].body.remove("pet_count");
        packet.messages[0].body["character_data"].remove("character_merit");
        return amf::write(packet);
    });
    server.breakConnection(claim);
    probe->change(claim, asPlayer(0), grantRewards, [](const Value&) {});
    settle();
    EXPECT_THAT(told(), ElementsAre(nothingHappened));
}

// Totals asked for before the purchase arrive after it. If they were taken over, they could put
// the purse and the trunk back to what they were.
TEST_F(LostChange, TotalsThatCrossWithAChangeDoNotCount)
{
    server.silent("SystemLogin.getCharacterData");
    main().catchUp().ask();
    wait(100);
    // Lets new calls through, while the one already held waits for releaseHeldCalls().
    server.restoreAll();
    buy();
    wait(100);
    server.releaseHeldCalls();
    wait(3000);
    EXPECT_EQ(Character.ownedCount("wpn_04"), 1);
    expectTheServersFigures();
}

// A refusal is an answer: the client gives up, says so and frees the button. A fault is none, so
// it keeps asking and keeps the button blocked.
TEST_F(LostChange, AServerThatWillNotSayLeavesTheScreenUsable)
{
    server.loseReply(buyItem);
    server.refuse("SystemLogin.getAllCharacters", "Not now.");
    buy();
    settle();
    EXPECT_THAT(told(), ElementsAre(lookHere));
    EXPECT_TRUE(canClick("btn"));

    server.fault("SystemLogin.getAllCharacters");
    // The reply to buyItem is still being lost from above, so this is a second purchase that the
    // server makes.
    buy();
    settle();
    EXPECT_FALSE(canClick("btn")) << "the old purse would invite to pay again";
    server.restoreAll();
    wait(5000);
    expectTheServersFigures();
}

// The purchase was made and the tea never was, and both are waiting when their screen closes. The
// one message has to name the fish and its 330 gold and no tokens.
TEST_F(LostChange, OfTwoAtOnceBothAreToldTheTruth)
{
    server.loseReply(buyItem);
    server.breakConnection("Tea.buy");
    server.silent("SystemLogin.*");
    buy();
    probe->change("Tea.buy", asPlayer(), buying("item_02", {"token", 5}), [](const Value&) {});
    // Leaves probe null, so that nothing in the test can touch the closed screen.
    std::exchange(probe, nullptr)->destroy();
    settle();
    server.restoreAll();
    server.releaseHeldCalls();
    wait(6000);
    EXPECT_THAT(told(), ElementsAre(bought));
    expectTheServersFigures();
}

TEST_F(LostChange, NeitherALogOutNorAnEndedSessionLeavesAnythingHeld)
{
    server.loseReply(buyItem);
    // The session ends while the client is looking at the figures, so the look can't be finished
    // and must let go of the stage.
    answer("SystemLogin.getAllCharacters", Value::record({{"status", 0}, {"error", 666}}));
    buy();
    settle();
    EXPECT_EQ(text("errorTitle"), "Account Problem");
    server.restoreAll();
    click("btn_refresh");
    EXPECT_TRUE(canClick("ui_continue.btn_login"));

    enterVillage();
    // The Probe of the first half belonged to the session that ended, so the second half needs its
    // own.
    probe = showScreen<Probe>(main().loader, main());
    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy();
    // As long as it takes in NothingCanBeTappedUntilItIsKnown until the player may choose.
    wait(37'000);
    click("btn_logout");
    click("btn_confirm");
    // Time for an attempt still running after the log-out to speak up over the login.
    wait(20'000);
    EXPECT_TRUE(canClick("ui_continue.btn_login"));
    EXPECT_THAT(told(), IsEmpty());
}

// buy() calls change() directly and no overlay is in the way, so it has to be change() that turns
// the second one down. The third comes after the first was answered and goes through, which makes
// two owned.
TEST_F(LostChange, WithoutAnOverlayASecondTapCountsOnlyOnceTheFirstIsAnswered)
{
    server.silent(buyItem);
    buy().withoutOverlay();
    buy().withoutOverlay();
    wait(100);
    EXPECT_EQ(server.calls(buyItem).size(), 1);
    EXPECT_THAT(told(), ElementsAre("One moment: the last one is still under way."));
    server.releaseHeldCalls();
    settle();
    server.restoreAll();
    buy().withoutOverlay();
    settle();
    EXPECT_EQ(Character.ownedCount("wpn_04"), 2);
    expectTheServersFigures();
}

TEST_F(LostChange, WhatIsAskedUnseenStaysUnseenAfterItsScreenHasClosed)
{
    // Two ways to fail: no answer, and an answer that carries an error.
    for (const auto& tamper : std::vector<std::function<void()>>{
             [this] { server.breakConnection("WelcomeLogin.get"); },
             [this] {
                 answer("WelcomeLogin.get", Value::record({{"status", 0}, {"error", 2000}}));
             }}) {
        tamper();
        probe->ask("WelcomeLogin.get", asPlayer(), [](const Value&) {}).unseen();
        // The new Probe is up before the old one is destroyed, so the failure arrives when the
        // screen that asked has gone, and the next round has a screen to ask from.
        std::exchange(probe, showScreen<Probe>(main().loader, main()))->destroy();
        settle();
        EXPECT_THAT(told(), IsEmpty());
        EXPECT_FALSE(shown("errorTitle"));
    }
}

} // namespace
