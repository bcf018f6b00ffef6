#include "server/ServerTest.h"
#include "server/World.h"

#include <QTemporaryDir>

namespace {

constexpr int heron = LocalServer::readyId;
constexpr int fortune = 1'000'000;
const QString won = "Yours, by a flame", outbid = "Outbid";

// Two characters bid on a server that can be started again in the same saved game.
class AuctionTest : public testing::Test {
protected:
    AuctionTest()
    {
        setTime(0, {0, 10});
        for (const int id : {heron, stint})
            server->setCharacter(Value::record({{"gold", fortune}}), id);
    }
    ~AuctionTest() override { EXPECT_EQ(errors.take().join('\n'), ""); }

    void setTime(int day, QTime time) { server->setTime({QDate(2026, 3, 10).addDays(day), time, utc}); }
    void restart()
    {
        const QDateTime time = server->time();
        server.reset();
        server.emplace(options);
        server->setTime(time);
    }

    Value call(const QString& method, const Value& arguments)
    {
        return remoteReply(fetch(remoteCall(server->url(), method, arguments)));
    }
    Value lots() { return call("Auction.getLots", {heron, key()})["lots"]; }
    QString bid(int id, const Value& lot, qint64 amount) // answers the refusal
    {
        return call("Auction.bid", {id, key(), lot["id"], amount})["result"].toString();
    }
    Value mail(const QString& action, int id) { return call("MailService.executeService", {action, {id, key()}}); }
    int countLetters(int id, const QString& title)
    {
        const Value letters = mail("getMails", id)["mails"];
        return int(
            std::ranges::count(letters, title, [](const Value& letter) { return letter["mail_title"].toString(); }));
    }
    QString key() { return server->openSession(LocalServer::readyId); }
    qint64 gold(int id) { return server->character(id)["gold"].toInt64(); }

    ErrorLog errors;
    const QTemporaryDir data;
    const ServerOptions options{
        .contentFolder = inContent("server"), .dataFolder = data.path(), .passwordRounds = 1, .seed = 1};
    std::optional<LocalServer> server{std::in_place, options};
    const int stint = server->characterId("Stint");
};

TEST_F(AuctionTest, HeldGoldComesBackAndTheLotComesOnceByMail)
{
    const Value lot = lots()[4];
    const qint64 first = lot["least"].toInt64(), step = lot["step"].toInt64();
    const qint64 high = first * 10; // no villager goes there
    EXPECT_EQ(bid(heron, lot, first - 1), "Offer at least 16000 gold.");
    EXPECT_EQ(bid(heron, lot, first), "");
    EXPECT_EQ(gold(heron), fortune - first);
    EXPECT_EQ(bid(heron, lot, first), "Your bid leads already. To raise it, offer at least 18000 gold.");
    EXPECT_EQ(gold(heron), fortune - first);

    EXPECT_EQ(bid(stint, lot, first), "Heron was faster. Offer at least 18000 gold.");
    EXPECT_EQ(bid(stint, lot, high), "");
    EXPECT_EQ(gold(heron), fortune);
    EXPECT_EQ(countLetters(heron, outbid), 1);
    EXPECT_EQ(bid(stint, lot, high + step), "");
    EXPECT_EQ(gold(stint), fortune - high - step);
    EXPECT_EQ(bid(heron, lot, 2 * fortune), "You don't have enough gold.");
    EXPECT_EQ(countLetters(stint, outbid), 0);

    restart();
    setTime(0, {23, 0});
    EXPECT_EQ(bid(heron, lot, fortune), "Too late: the candle has gone out.");
    setTime(2, {0, 10});
    for (int look = 0; look < 2; ++look) {
        EXPECT_EQ(countLetters(stint, won), 1);
        EXPECT_EQ(countLetters(heron, won), 0);
        lots();
        restart();
    }
    EXPECT_EQ(mail("claimAllRewards", stint)["rewards"].toString().split(',').count(lot["item"].toString()), 1);
    EXPECT_EQ(gold(stint), fortune - high - step);
    EXPECT_EQ(gold(heron), fortune);
}

TEST_F(AuctionTest, NoGoldIsLostWhenTheClockIsPutRight)
{
    const auto bidForTheLast = [&](int id, qint64 amount) { return bid(id, lots()[4], amount); };
    const qint64 high = 200'000; // no villager goes there
    EXPECT_EQ(bidForTheLast(heron, high), "");
    setTime(0, {23, 30});
    EXPECT_EQ(countLetters(heron, won), 1);
    setTime(0, {20, 0});
    EXPECT_EQ(bidForTheLast(stint, 2 * high), "Too late: the candle has gone out.");
    EXPECT_EQ(lots()[4]["seconds_left"], 0);
    EXPECT_EQ(gold(heron), fortune - high) << "it has been sold";

    setTime(8, {0, 10});
    EXPECT_EQ(bidForTheLast(stint, high), "");
    setTime(1, {0, 10});
    EXPECT_EQ(countLetters(stint, "Taken home"), 1);
    EXPECT_EQ(gold(stint), fortune);
    EXPECT_EQ(bidForTheLast(stint, high), "") << "and today's lots are open";
    setTime(9, {0, 10});
    EXPECT_EQ(countLetters(stint, won), 1);
    EXPECT_EQ(gold(stint), fortune - high);
}

// An update of the world is played by giving the lot an item that this world lacks.
TEST_F(AuctionTest, TheGoldComesBackForALotThatAnUpdateHasDropped)
{
    const qint64 high = 200'000; // no villager goes there
    for (const int day : {0, 1}) {
        setTime(day, {0, 10});
        EXPECT_EQ(bid(heron, lots()[4], high), "");
        const Value lots = server->shared("auction")["lots"];
        Value(lots[4]).set("item", "wpn_dropped:3");
        server->setShared("auction", Value::record({{"lots", lots}}));

        setTime(2 * day, {0, 20}); // on the same day, or when it has been sold
        EXPECT_EQ(call("SystemLogin.getAllCharacters", {1, key()})["account_data"][0]["character_gold"],
                  QString::number(fortune));
        EXPECT_EQ(countLetters(heron, "An empty raft"), 1 + day);
        EXPECT_EQ(this->lots().size(), 4 + day);
    }
}

TEST_F(AuctionTest, WhoOffersWhatALotIsWorthWinsSomeAndLosesOthers)
{
    constexpr int days = 20, all = days * 5;
    server->setCharacter(Value::record({{"gold", 100 * fortune}}));
    qint64 paid = 0;
    int victories = 0;
    for (int day = 0; day < days; ++day) {
        setTime(day, {0, 10});
        for (const Value& lot : lots())
            EXPECT_EQ(bid(heron, lot, lot["least"].toInt64() * 5 / 2), "");
        setTime(day, {23, 30});
        for (const Value& lot : lots())
            if (lot["standing"] == "won") {
                ++victories;
                paid += lot["bid"].toInt64();
            }
    }
    EXPECT_GT(victories, all / 10);
    EXPECT_LT(victories, all / 2);
    EXPECT_EQ(countLetters(heron, won), victories);
    EXPECT_EQ(countLetters(heron, outbid), all - victories);
    EXPECT_EQ(gold(heron), 100 * fortune - paid);
}

TEST(AuctionRules, NothingIsWonForLessThanItSellsFor)
{
    server::World world(inContent("server"));
    const Value rules = world.rules("auction");
    for (const Value& raft : rules["rafts"])
        for (const auto& [entry, worth] : raft["lots"].fields()) {
            const int count = entry.contains(':') ? entry.section(':', 1).toInt() : 1;
            const Value item = world.table("library")[entry.section(':', 0, 0)];
            EXPECT_GT(worth.toInt() * rules["firstBid"].toInt() / 100, item["sell_price"].toInt() * count)
                << entry.toStdString();
        }
}

} // namespace
