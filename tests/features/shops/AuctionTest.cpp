#include "Combat/Rehearsal.h"
#include "support/MeetingTest.h"
#include "support/Wire.h"

namespace {

constexpr int timeToSee = 800; // what others have changed, before a tap there counts
const QString raft = "raft_1.", panel = "panelMC.", amount = panel + "bidMC.txt_amount", bid = panel + "bidMC.btn_bid";

TEST_F(GameTest, ALotIsWonByCandleAndComesByMail)
{
    enterVillage();
    const qint64 gold = Character.gold();
    click("btn_Auction");
    click("raft_1");
    EXPECT_EQ(text(panel + "txt_title"), "Big Entrance");
    EXPECT_EQ(text(amount), "6000");
    type(amount, "60000"); // more than any villager has
    click(bid);
    click("btn_confirm");
    EXPECT_EQ(at(raft + "standing").currentLabel(), "leads");
    EXPECT_EQ(Character.gold(), gold - 60'000);

    click(panel + "bidMC.btn_raise");
    click("btn_close");
    EXPECT_EQ(Character.gold(), gold - 60'000);

    server.setTime(server.time().addSecs(13 * 3600));
    wait(5000);
    EXPECT_EQ(at(raft + "standing").currentLabel(), "won");
    EXPECT_EQ(text(panel + "endMC.txt_state"), "It is yours, and already in your mail.");
    click(panel + "btn_close");
    click("btn_Mailbox");
    click("listMC.mail_0");
    click("readMC.btn_claim");
    EXPECT_TRUE(Character.isItemOwned("back_12"));
}

TEST_F(GameTest, ATapThatWasOnItsWayDoesntBidWhatAVillagerHasMadeOfThePrice)
{
    enterVillage();
    click("btn_Auction");
    click("raft_1");
    type(amount, "7000");
    click(bid);
    click("btn_confirm");
    ASSERT_TRUE(canClick(panel + "bidMC.btn_raise"));
    const QPointF raise = *pointOn(at(panel + "bidMC.btn_raise"));
    click(raise); // and is asked
    const qint64 gold = server.character()["gold"].toInt64() + 7000;
    server.setTime(server.time().addSecs(10 * 3600));
    rehearsal::waitUntil(*this, [&] { return !shown("btn_confirm"); });
    click(raise); // which is "Bid" by now, and asks nothing
    EXPECT_FALSE(shown("btn_confirm"));
    EXPECT_EQ(told().back(), "This has changed meanwhile. Please look again.");
    EXPECT_EQ(server.character()["gold"].toInt64(), gold);
    wait(timeToSee);
    click(raise);
    EXPECT_LT(server.character()["gold"].toInt64(), gold);
}

TEST_F(GameTest, WhoIsRefusedForABidThatIsTooLowDoesntPayTheNextOneUnread)
{
    enterVillage();
    click("btn_Auction");
    click("raft_1");
    const qint64 gold = server.character()["gold"].toInt64();
    server.setTime(server.time().addSecs(10 * 3600)); // villagers have bid meanwhile
    click(bid);
    EXPECT_NE(text(amount), "6000");
    click(bid);
    EXPECT_EQ(server.character()["gold"].toInt64(), gold);
    wait(timeToSee);
    click(bid);
    EXPECT_LT(server.character()["gold"].toInt64(), gold);
}

TEST_F(GameTest, TheGoldOfWhoIsOutbidIsThereOnceTheyLookIntoTheirMail)
{
    enterVillage();
    const qint64 gold = Character.gold();
    click("btn_Auction");
    click("raft_0");
    click(bid);
    click(panel + "btn_close");
    EXPECT_LT(Character.gold(), gold);
    server.setTime(server.time().addSecs(8 * 3600));
    click("btn_Mailbox");
    EXPECT_EQ(text("listMC.mail_0.titleTxt"), "Outbid");
    EXPECT_EQ(Character.gold(), gold);
}

class TwoBidders : public MeetingTest {
protected:
    // Opens the day's lots, for which no villager comes by.
    static void openLots(LocalServer& village)
    {
        const QString key = village.openSession(LocalServer::readyId);
        fetch(remoteCall(village.url(), "Auction.getLots", {LocalServer::readyId, key}));
        const Value lots = village.shared("auction")["lots"];
        for (Value lot : lots)
            lot.set("visits", Value::list());
        village.setShared("auction", Value::record({{"lots", lots}}));
        village.grant({"gold_100000"}, village.characterId("Egret"));
    }
    QString standing() { return at(raft + "standing").currentLabel(); }
};

TEST_F(TwoBidders, SeeEachOthersBidsWhileTheyWrite)
{
    meet({"Heron", "Egret"}, openLots);
    qint64 gold = 0;
    all([&] {
        gold = Character.gold();
        click("btn_Auction");
        click("raft_1");
    });
    as("Heron", [&] {
        click(bid);
        EXPECT_EQ(standing(), "leads");
        EXPECT_EQ(Character.gold(), gold - 6000);
        type(amount, "70");
    });
    as("Egret", [&] {
        EXPECT_TRUE(comesTrue([&] { return text(panel + "leaderMC.txt_bidder") == "Heron"; }));
        EXPECT_EQ(text(amount), "6750");
        wait(timeToSee);
        click(bid);
        EXPECT_EQ(text("txtMc.txt"), "Do you want to bid 6750 gold?\nYou can use it from level 30.");
        click("btn_confirm");
        EXPECT_EQ(Character.gold(), gold - 6750);
    });
    as("Heron", [&] {
        EXPECT_TRUE(comesTrue([&] { return standing() == "outbid" && Character.gold() == gold; }));
        EXPECT_EQ(text(amount), "70");
        wait(timeToSee);
        type(amount, "7500");
        click(bid);
        EXPECT_EQ(Character.gold(), gold - 7500);
    });
    as("Egret", [&] { EXPECT_TRUE(comesTrue([&] { return standing() == "outbid" && Character.gold() == gold; })); });

    as("Heron", [&] {
        click(panel + "bidMC.btn_raise");
        EXPECT_TRUE(shown("btn_confirm"));
    });
    as("Egret", [&] {
        wait(timeToSee);
        click(bid);
    });
    as("Heron", [&] {
        EXPECT_TRUE(comesTrue([&] { return !shown("btn_confirm"); })) << "who no longer leads can't raise";
        EXPECT_EQ(told().back(), "This has changed meanwhile. Please look again.");
    });
}

} // namespace
