// The daily gifts, the attendance card and the roulette, as the server's clock turns.
#include "platform/data/Json.h"
#include "server/ServerTest.h"

namespace {

// Both helpers move the clock on from the server's own present time, so the steps of a test add
// up.
class DailyTest : public ServerTest {
protected:
    void pass(qint64 seconds) { server.setTime(server.time().addSecs(seconds)); }
    void passDays(int days) { server.setTime(server.time().addDays(days)); }
    int statusOf(const QString& method, std::initializer_list<Value> rest = {})
    {
        return play(method, rest)["status"].toInt();
    }
    static Value rules(const QString& name) { return *json::readFile(inContent("server/rules/" + name + ".json")); }
};

// Premium accounts only. The roulette isn't in the list because it also turns without premium, so
// tests add it where they need it.
const QStringList gifts{"DailyReward.getDailyTokenData", "DailyReward.claimDailyXP", "DailyReward.claimDoubleXP",
                        "DailyReward.claimScrollOfWisdom"};

TEST_F(DailyTest, EachDeedIsDoneOnceUntilMidnight)
{
    server.setCharacter(Value::record({{"level", 80}}));
    for (const QString& method : gifts + QStringList{"DailyRoulette.spin"}) {
        SCOPED_TRACE(method.toStdString());
        EXPECT_EQ(statusOf(method), 1);
        // This second and the next make 86'400, a full day. If days turn at midnight, as the
        // test's name says, the refusal here holds only when the round began at midnight, and
        // steps of whole days keep it so for the next round.
        pass(86'399);
        // Taken after the first, successful call, so that the refused second one must leave both
        // character and account untouched.
        const Value character = server.character(), account = server.account();
        EXPECT_EQ(statusOf(method), 2);
        EXPECT_EQ(server.character(), character);
        EXPECT_EQ(server.account(), account);
        pass(1);
        EXPECT_EQ(statusOf(method), 1);
        // claimDoubleXP uses up the day's claimDailyXP, as a later test shows, so each method
        // starts on a day when none of the others has been claimed.
        passDays(1);
    }
}

TEST_F(DailyTest, GiftsNeedPremiumAndTheScrollItsLevel)
{
    server.setCharacter(Value::record({{"level", 79}}));
    EXPECT_EQ(play("DailyReward.claimScrollOfWisdom")["result"], "The scroll opens at level 80.");

    server.setCharacter(Value::record({{"level", 80}}));
    // The level is now high enough, so what refuses is the missing premium alone.
    server.setAccount(Value::record({{"premium", false}}));
    for (const QString& method : gifts + QStringList{"DailyReward.getDailyData"})
        EXPECT_EQ(play(method)["result"], "The daily gifts are for premium accounts.") << method.toStdString();
    EXPECT_EQ(statusOf("DailyReward.claimAttendanceReward", {1}), 1);
    EXPECT_EQ(statusOf("DailyRoulette.spin"), 1);
}

TEST_F(DailyTest, ASecondCharacterBringsNoSecondTokenGift)
{
    // Another character under the same session key: the token gift is counted for the account, not
    // for each character.
    const Value second{server.createCharacter(LocalServer::readyId, "Egret"), sessionKey};
    play("DailyReward.getDailyTokenData");
    EXPECT_EQ(call("DailyReward.getDailyData", second)["tokens"], false);
    EXPECT_EQ(call("DailyReward.getDailyTokenData", second)["status"], 2);
}

TEST_F(DailyTest, DoubleExperienceReplacesTheGiftAndRunsOut)
{
    const int seconds = play("DailyReward.claimDoubleXP")["timer"].toInt();
    EXPECT_EQ(statusOf("DailyReward.claimDailyXP"), 2);

    // Leaves exactly one second of the double time, the last moment at which it must still count.
    pass(seconds - 1);
    EXPECT_EQ(play("DailyReward.getDailyData")["timer"], 1);
    const int gold = server.character()["gold"].toInt();
    // The 100 experience arrives as 200 while the gold stays at 100: only experience is doubled.
    server.grant({"xp_100", "gold_100"});
    EXPECT_EQ(server.character()["xp"], 200);
    EXPECT_EQ(server.character()["gold"], gold + 100);

    pass(1);
    server.grant({"xp_100"});
    EXPECT_EQ(server.character()["xp"], 300);
}

TEST_F(DailyTest, ADayCountsOnceWhenTheGameIsEntered)
{
    // Days to wait before each login: starting on the 10th, they fall on the 10th, 10th, 11th and
    // 14th, and the repeated 10th counts once.
    for (const int days : {0, 0, 1, 3}) {
        passDays(days);
        play("SystemLogin.getCharacterData");
    }
    passDays(2); // without logging in again, but with the card opened
    // Opening the card marks the day too, which is where the 16 comes from.
    const Value card = play("DailyReward.getAttendances");
    EXPECT_EQ(card["attendances"], Value({10, 11, 14, 16}));
    EXPECT_EQ(card["count"], 4);
}

TEST_F(DailyTest, ATierNeedsItsDaysAndIsClaimedOnceAMonth)
{
    const QString claim = "DailyReward.claimAttendanceReward";
    const Value tier = play("DailyReward.getAttendances")["items"][1];
    // Logs in on one day fewer than the tier asks for. The day still lacking is marked by the
    // claim after the loop, as nobody logs in on it.
    for (int day = 1; day < tier["price"].toInt(); ++day) {
        play("SystemLogin.getCharacterData");
        EXPECT_EQ(statusOf(claim, {tier["id"]}), 2);
        passDays(1);
    }
    const Value reply = play(claim, {tier["id"]});
    EXPECT_EQ(reply["reward"], Value::list({tier["item"]}));
    // One flag for each tier in the card's order, so the second tier sets the second flag.
    EXPECT_EQ(reply["rewards"], Value({0, 1, 0, 0, 0, 0}));
    EXPECT_EQ(statusOf(claim, {tier["id"]}), 2);
    EXPECT_EQ(statusOf(claim, {99}), 2);

    // The new month clears both days and claims. The count is 1 rather than 0 because opening the
    // card marks today.
    server.setTime(server.time().addMonths(1));
    const Value card = play("DailyReward.getAttendances");
    EXPECT_EQ(card["count"], 1);
    EXPECT_EQ(card["rewards"], Value({0, 0, 0, 0, 0, 0}));
}

TEST_F(DailyTest, DaysInARowGrowToSevenAndEndWithAMissedDay)
{
    // The eighth spin in a row still brings 7. On the morning after a spin the bonus reached is
    // still shown, and it grows only with the next spin.
    for (const int expected : {1, 2, 3, 4, 5, 6, 7, 7}) {
        EXPECT_EQ(play("DailyRoulette.spin")["bonus"], expected);
        EXPECT_EQ(play("DailyRoulette.getData")["can_spin"], 0);
        passDays(1);
        EXPECT_EQ(play("DailyRoulette.getData"), Value::record({{"status", 1}, {"bonus", expected}, {"can_spin", 1}}));
    }
    // The loop ended on a day without a spin, so one more day makes that a missed one and the row
    // starts again at 1.
    passDays(1);
    EXPECT_EQ(play("DailyRoulette.getData")["bonus"], 0);
    EXPECT_EQ(play("DailyRoulette.spin")["bonus"], 1);
}

TEST_F(DailyTest, ASpinGrantsThePrizeAtWhichTheWheelStops)
{
    const Value wheel = rules("roulette");
    server.setCharacter(Value::record({{"level", 100}})); // so that experience only adds up
    QSet<int> stops;
    for (int day = 0; day < 40; ++day, passDays(1)) {
        // Tokens belong to the account and the rest to the character. Putting them in one record
        // lets the loop below compare all three totals alike.
        const Value before = server.character().set("tokens", server.account()["tokens"]);
        const Value reply = play("DailyRoulette.spin");
        stops << reply["reward"].toInt();

        // The reply counts the wheel's fields from 1, the list from 0.
        const QString prize = wheel["prizes"][reply["reward"].toInt() - 1]["prize"].toString();
        const QString kind = prize.section('_', 0, 0);
        // The percentage is applied before the division, in whole numbers: a prize of 500 at 120
        // percent gives 600. From the seventh day on the last percentage stays.
        const int amount = prize.section('_', 1).toInt() * wheel["percentByDaysInARow"][std::min(day, 6)].toInt() / 100;
        EXPECT_EQ(reply["reward_string"], kind + '_' + QString::number(amount));
        for (const char* total : {"gold", "tokens", "xp"})
            EXPECT_EQ(reply[total], before[total].toInt() + (kind == total ? amount : 0)) << total;
    }
    // Forty spins that all stopped at one field would pass the checks above without the wheel
    // having turned.
    EXPECT_GT(stops.size(), 1);
}

} // namespace
