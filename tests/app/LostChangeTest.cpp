// A purchase or a claim that the server has heard, or hasn't, and its reply never comes.
#include "app/CatchUp.h"
#include "app/Probe.h"
#include "app/kit/Grants.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"
#include "platform/data/Amf.h"
#include "server/http/Exchange.h"
#include "support/GameTest.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

const QString buyItem = "CharacterService.buyItem", claim = "WelcomeLogin.claim";
const QString tryAgain = AmfManager::connectionLost()["result"].toString();
const QString nothingHappened = "The connection broke. Your money and belongings are as they were.";
const QString wentThrough = "The connection broke, but it went through.";
const QString hasArrived = "The connection broke, but this has arrived.";
const QString lookFirst = "The connection broke. See what has arrived before you try again.";

class LostChange : public GameTest {
protected:
    LostChange()
    {
        enterVillage();
        probe = showScreen<Probe>(main().loader, main());
    }

    auto buy()
    {
        const auto show = [this](const Value&) { ++shows; };
        return probe->call(buyItem, asPlayer("wpn_04", 1), buying("wpn_04", {"gold", 330}), show);
    }
    void expectTheServersFigures()
    {
        EXPECT_EQ(server.character()["gold"], Character.gold());
        EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
        EXPECT_EQ(server.character()["inventory"]["wpn_04"].toInt(), Character.ownedCount("wpn_04"));
    }

    std::shared_ptr<Probe> probe;
    int shows = 0;
};

TEST_F(LostChange, TheOverlayStaysUntilTheGameCanSayWhatBecameOfIt)
{
    server.loseReply(buyItem);
    server.silent("SystemLogin.getCharacterData");
    buy();
    wait(4000);
    EXPECT_FALSE(canClick("btn"));
    EXPECT_THAT(told(), IsEmpty());

    server.releaseHeldCalls();
    settle();
    EXPECT_THAT(told(), ElementsAre(wentThrough));
    screen("GetReward").owner()->destroy();
    EXPECT_TRUE(canClick("btn"));
    EXPECT_EQ(Character.ownedCount("wpn_04"), 1);
    expectTheServersFigures();
}

TEST_F(LostChange, ItSaysNoMoreThanTheTotalsShow)
{
    const auto claimGift = [this] { probe->call(claim, asPlayer(0), grantRewards, [](const Value&) {}); };
    const auto giftCrosses = [this](const char* gift) { server.grant({gift}); };
    const struct {
        const char* what;
        std::function<void()> tamper, act;
        QString words;
        bool showsGains;
    } cases[]{
        {"bought", [&] { server.loseReply(buyItem); }, [&] { buy(); }, wentThrough, true},
        {"not bought", [&] { server.breakConnection(buyItem); }, [&] { buy(); }, tryAgain, false},
        {"bought as a gift came", [&] { server.loseReply(buyItem), giftCrosses("gold_5"); }, [&] { buy(); },
         wentThrough, true},
        {"a gift alone", [&] { server.breakConnection(buyItem), giftCrosses("tokens_5"); }, [&] { buy(); }, tryAgain,
         false},
        {"a gift of the same currency", [&] { server.breakConnection(buyItem), giftCrosses("gold_5"); }, [&] { buy(); },
         lookFirst, true},
        {"claimed", [&] { server.loseReply(claim); }, claimGift, hasArrived, true},
        {"refused", [&] { server.loseReply(claim); }, claimGift, nothingHappened, false},
    };
    for (const auto& [what, tamper, act, words, showsGains] : cases) {
        SCOPED_TRACE(what);
        tamper();
        act();
        settle();
        EXPECT_THAT(told(), ElementsAre(words));
        EXPECT_EQ(bool(screen("GetReward")), showsGains);
        expectTheServersFigures();
        if (const Clip gains = screen("GetReward"))
            gains.owner()->destroy();
        server.restoreAll();
        wait(5000);
    }
    EXPECT_EQ(shows, 0);
}

TEST_F(LostChange, WhatCannotBeLearntIsToldLaterAndLeavesTheScreenUsable)
{
    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy();
    wait(14'000);
    EXPECT_FALSE(canClick("btn"));
    wait(1500);
    ASSERT_EQ(told().size(), 1);
    EXPECT_TRUE(told()[0].contains("may have gone through")) << qPrintable(told()[0]);
    EXPECT_TRUE(canClick("btn"));

    server.restoreAll();
    wait(5000);
    main().catchUp().askIfInDoubt();
    settle();
    EXPECT_THAT(told(), ElementsAre(wentThrough));
    expectTheServersFigures();
}

// A reply to something else has told the new balance meanwhile: that it no longer changes proves nothing.
TEST_F(LostChange, ABalanceThatWasLearntElsewhereIsNoLeaveToTryAgain)
{
    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy();
    wait(1000);
    Character.character_gold = server.character()["gold"].toString();
    server.restoreAll();
    wait(3000);
    EXPECT_THAT(told(), ElementsAre(lookFirst));
}

TEST_F(LostChange, WhatTheServerLeavesOutIsNotGone)
{
    server.grant({"merit_50"});
    Character.character_merit = 50; // as the crew's shop says it
    Character.pet_count = 2;
    server.rewrite("SystemLogin.getCharacterData", [](const server::Request&, const QByteArray& body) {
        amf::Packet packet = *amf::read(body);
        packet.messages[0].body.remove("pet_count");
        packet.messages[0].body["character_data"].remove("character_merit");
        return amf::write(packet);
    });
    server.breakConnection(claim);
    probe->call(claim, asPlayer(0), grantRewards, [](const Value&) {});
    settle();
    EXPECT_THAT(told(), ElementsAre(nothingHappened));
}

TEST_F(LostChange, OnABadLineTheGameAsksAgain)
{
    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy();
    wait(1000);
    server.restoreAll();
    wait(3000);
    EXPECT_THAT(told(), ElementsAre(wentThrough));
}

TEST_F(LostChange, OfTwoAtOnceOnlyTheUnpaidOneMayBeTriedAgain)
{
    server.loseReply(buyItem);
    server.breakConnection("Tea.buy");
    server.silent("SystemLogin.*");
    buy();
    probe->call("Tea.buy", asPlayer(), buying("item_02", {"token", 5}), [](const Value&) {});
    std::exchange(probe, nullptr)->destroy();
    settle();
    server.restoreAll();
    server.releaseHeldCalls();
    wait(3000);
    EXPECT_THAT(told(), UnorderedElementsAre(lookFirst, tryAgain));
    expectTheServersFigures();
}

TEST_F(LostChange, NeitherALogOutNorAnEndedSessionLeavesAnythingHeld)
{
    server.loseReply(buyItem);
    answer("SystemLogin.getAllCharacters", Value::record({{"status", 0}, {"error", 666}}));
    buy();
    settle();
    EXPECT_EQ(text("errorTitle"), "Account Problem");
    server.restoreAll();
    click("btn_refresh");
    EXPECT_TRUE(canClick("ui_continue.btn_login"));

    enterVillage();
    probe = showScreen<Probe>(main().loader, main());
    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy();
    wait(1000);
    main().logout();
    wait(20'000);
    EXPECT_TRUE(canClick("ui_continue.btn_login"));
    EXPECT_THAT(told(), IsEmpty());
}

TEST_F(LostChange, WithoutAnOverlayASecondOneIsRefusedUntilTheEndOfTheFirstIsKnown)
{
    server.silent(buyItem);
    buy().withoutOverlay();
    buy().withoutOverlay();
    wait(100);
    EXPECT_EQ(server.calls(buyItem).size(), 1);
    EXPECT_THAT(told(), ElementsAre("One moment: the last one is still under way."));
    server.releaseHeldCalls();
    settle();

    server.loseReply(buyItem);
    server.breakConnection("SystemLogin.*");
    buy().withoutOverlay();
    settle();
    buy().withoutOverlay();
    wait(100);
    EXPECT_EQ(server.calls(buyItem).size(), 2);
    server.restoreAll();
    wait(3000);
    buy().withoutOverlay();
    settle();
    EXPECT_EQ(server.calls(buyItem).size(), 3);
    EXPECT_EQ(Character.ownedCount("wpn_04"), 3);
    expectTheServersFigures();
}

} // namespace
