// The scratch cards, the welcome week and the giveaways, as the server's clock turns.
#include "server/ServerTest.h"

#include "server/Reward.h"
#include "server/World.h"

#include <QSet>

namespace {

class Gifts : public ServerTest {
protected:
    // Days count from the server's present time, so calls add up: 1 and then 2 is three days on.
    // Asking for the character data is what counts as the log-in.
    void logInAfter(int days)
    {
        server.setTime(server.time().addDays(days));
        play("SystemLogin.getCharacterData");
    }
    // Asks the service afresh each time, so progress and entrants are as of now. Indexes 0 to 2
    // are used for running giveaways, and 3 for one that has ended.
    Value giveaway(int index) { return play("GiveawayService.get")["giveaways"][index]; }
    Value join(const Value& id) { return play("GiveawayService.participate", {id})["status"]; }
    qint64 gold(int id = LocalServer::readyId) { return server.character(id)["gold"].toInt64(); }
};

TEST_F(Gifts, TicketsGrowWithTheDaysInARowAndDoNotKeep)
{
    // Each daysLater counts from the row before. Two days later means that one was missed, so the
    // count starts again at 1. Days 1 and 2 in a row give one ticket, 3 to 6 give two, and from 7
    // on it is three.
    constexpr struct {
        int daysLater, inARow, tickets;
    } days[]{{0, 1, 1}, {1, 2, 1}, {1, 3, 2}, {2, 1, 1}, {17, 1, 1}, {1, 2, 1}, {1, 3, 2}, // into April
             {1, 4, 2}, {1, 5, 2}, {1, 6, 2}, {1, 7, 3}, {1, 8, 3}};
    for (const auto [daysLater, inARow, tickets] : days) {
        logInAfter(daysLater);
        SCOPED_TRACE(server.time().toString().toStdString());
        EXPECT_EQ(play("DailyScratch.getData"),
                  Value::record({{"status", 1}, {"consecutive", inARow}, {"ticket", tickets}}));
    }
    // All the days above handed out 21 tickets, but only the three of the last day are there to
    // use, so the fourth scratch is refused.
    for (const int status : {1, 1, 1, 2})
        EXPECT_EQ(play("DailyScratch.scratch")["status"], status);
    EXPECT_EQ(play("DailyScratch.getData")["ticket"], 0);
}

TEST_F(Gifts, ACardHoldsWhatTheGameLists)
{
    server::World world(inContent("server"));
    // The weights are the server's own rules, while the list is the game's data. A prize in the
    // first but not in the second could be won without being listed.
    const Value listed = world.table("gamedata")["scratch"]["data"];
    for (const QString& prize : world.rules("scratch")["weights"].keys() + listed["grand_prize"].toStringList())
        EXPECT_TRUE(listed["rewards"].contains(prize)) << prize.toStdString();
    for (const QString& prize : listed["rewards"].toStringList())
        EXPECT_NE(server::Reward::read(prize).id, "xp") << "a card's reply can't tell of a new level";

    // A new day brings a new ticket even without a log-in, so forty days give forty prizes. At
    // least four different ones must turn up, which a draw that repeats itself would fail.
    QSet<QString> won;
    for (int day = 0; day < 40; ++day) {
        server.setTime(server.time().addDays(1));
        const Value prize = play("DailyScratch.scratch")["reward"];
        EXPECT_TRUE(listed["rewards"].contains(prize)) << prize.toString().toStdString();
        won << prize.toString();
    }
    EXPECT_GT(won.size(), 3);
}

TEST_F(Gifts, AWelcomeGiftNeedsItsDayAndIsGivenOnce)
{
    // Two log-ins on the same day count once, so these three make 2 and open the gifts 0 and 1.
    for (const int daysLater : {0, 0, 5})
        logInAfter(daysLater);
    EXPECT_EQ(play("WelcomeLogin.get")["logins"], 2);

    const qint64 before = gold();
    // 2 is the first gift not yet reached and 7 is one past the last, as they run from 0 to 6. The
    // others are no index at all.
    for (const Value& day : Value{2, -1, 7, 0.5, "first", nullptr})
        EXPECT_EQ(play("WelcomeLogin.claim", {day})["status"], 2) << day.toString().toStdString();
    EXPECT_EQ(play("WelcomeLogin.claim", {0})["rewards"], Value{"gold_2000"});
    EXPECT_EQ(play("WelcomeLogin.claim", {0})["status"], 2);
    EXPECT_EQ(gold(), before + 2000);
}

TEST_F(Gifts, TheWelcomeEndsWithItsLastGift)
{
    // The log-ins need not be on days in a row: seven of them, ten days apart, open all seven
    // gifts.
    for (int day = 0; day < 7; ++day)
        logInAfter(10);
    // Taken from last to first, so the welcome must end when no gift is left and not when gift 6
    // is claimed.
    for (const int day : {6, 5, 4, 3, 2, 1, 0}) {
        EXPECT_EQ(play("SystemLogin.getCharacterData")["events"]["welcome_bonus"], 0);
        EXPECT_EQ(play("WelcomeLogin.claim", {day})["status"], 1);
    }
    EXPECT_EQ(play("SystemLogin.getCharacterData")["events"]["welcome_bonus"], 1);
}

TEST_F(Gifts, JoiningNeedsTheTasksDoneAndARunningGiveaway)
{
    const Value weekly = giveaway(1);
    EXPECT_EQ(weekly["timestamp"], 6 * 86400);
    EXPECT_EQ(weekly["requirements"][1]["progress"], 1);
    EXPECT_EQ(join(weekly["id"]), 2);

    logInAfter(1);
    logInAfter(2);
    // The tasks are done by now, so these are refused for their ids alone.
    for (const Value& id : Value{0, -1, weekly["id"].toInt() - 3, weekly["id"].toInt() + 3, "all"})
        EXPECT_EQ(join(id), 2) << id.toString().toStdString();
    EXPECT_EQ(join(weekly["id"]), 1);
    EXPECT_EQ(join(weekly["id"]), 2);
    EXPECT_EQ(giveaway(1)["joined"], 1);
    EXPECT_EQ(giveaway(1)["participants"], 1);
}

TEST_F(Gifts, ARowOfDaysThatWasReachedStaysReached)
{
    // After five days in a row one is missed. The row begins anew, yet the progress stays at 5.
    for (const auto& [daysLater, progress] : {std::pair{0, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}, {2, 5}, {1, 5}}) {
        logInAfter(daysLater);
        EXPECT_EQ(giveaway(2)["requirements"][2]["progress"], progress) << server.time().toString().toStdString();
    }
}

TEST_F(Gifts, AnEndedGiveawayIsDrawnOnceAndBeginsAgain)
{
    const Value joined = giveaway(0);
    join(joined["id"]);
    const qint64 before = gold();
    // The timestamp is the seconds left, so this is the last second in which the giveaway still
    // runs and index 3 is empty.
    server.setTime(server.time().addSecs(joined["timestamp"].toInt() - 1));
    EXPECT_TRUE(giveaway(3).isMissing());

    server.setTime(server.time().addSecs(1));
    // This is the first call after the end, so the draw must have paid the 3000 before the reply
    // is put together.
    EXPECT_EQ(
        call("SystemLogin.getAllCharacters", {LocalServer::readyId, sessionKey})["account_data"][0]["character_gold"]
            .toInt64(),
        before + 3000);
    EXPECT_EQ(giveaway(3)["id"], joined["id"]);
    EXPECT_EQ(giveaway(3)["winners"], Value::list({Value::record({{"id", 1}, {"name", "Heron"}})}));
    EXPECT_EQ(call("MailService.executeService", {"getMails", {1, sessionKey}})["mails"][0]["mail_type"], 4);
    EXPECT_EQ(giveaway(0)["joined"], 0);
    // Several calls have come since the draw, and none of them has paid again.
    EXPECT_EQ(gold(), before + 3000);

    const Value latest = play("GiveawayService.history")["giveaway"][0];
    EXPECT_EQ(latest["title"], joined["title"]);
    EXPECT_EQ(latest["ended_at"], "2026-03-12");
}

TEST_F(Gifts, NobodyWinsAGiveawayTwiceThoughTheClockWasAhead)
{
    const Value id = giveaway(0)["id"];
    const int stint = server.characterId("Stint");
    const qint64 before = gold(), stints = gold(stint);
    const QDateTime present = server.time();
    // On the second round the clock is put back to before the draw, so Stint can join the same
    // giveaway. It then ends a second time, and Heron must not get another 3000.
    for (const int entrant : {LocalServer::readyId, stint}) {
        server.setTime(present);
        EXPECT_EQ(call("GiveawayService.participate", {entrant, sessionKey, id})["status"], 1);
        logInAfter(3);
        giveaway(0);
    }
    EXPECT_EQ(Value({gold(), gold(stint)}), Value({before + 3000, stints + 3000}));
}

TEST_F(Gifts, OnlySoManyWinAndTheDeletedNever)
{
    const Value id = giveaway(0)["id"];
    // No character has the id 9999. It stands at index 0, so the real entrants begin at 1.
    Value entrants{9999};
    for (int number = 0; number < 22; ++number) {
        const QString name = QString("wren%1").arg(number);
        entrants.push(server.createCharacter(server.createAccount(name, "password1"), name));
    }
    // The newcomers all start with the same gold, so one reading serves to tell who was paid.
    const qint64 before = gold(entrants[1].toInt());
    join(id);
    // Puts the 23 ids in place of the entrants that join has left, so the ready character is no
    // longer among them.
    server.setShared("giveaway/" + id.toString(), Value::record({{"entrants", entrants}}));
    logInAfter(3);

    QSet<int> named, paid;
    for (const Value& winner : giveaway(3)["winners"])
        named << winner["id"].toInt();
    for (int index = 1; index < entrants.size(); ++index)
        if (gold(entrants[index].toInt()) > before)
            paid << entrants[index].toInt();
    EXPECT_EQ(named.size(), 20);
    // Whoever was paid must be named and the other way round, with two of the 22 real entrants
    // going without.
    EXPECT_EQ(paid, named);
}

} // namespace
