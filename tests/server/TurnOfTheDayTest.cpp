// The player's day ends at their own midnight, and takes nothing along that is theirs.
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

#include <QTemporaryDir>

namespace turnOfTheDayTest {
namespace {

using testing::HasSubstr;

class TurnOfTheDay : public ServerTest {
protected:
    // Takes the server as an argument because the tests of older saved games run servers of their
    // own beside the fixture's. A spin that is granted becomes "day N" and a refused one its own
    // words, so one comparison covers both outcomes and the place in the row of days.
    static QString spinOn(LocalServer& server, const QString& sessionKey)
    {
        const Value reply =
            remoteReply(fetch(remoteCall(server.url(), "DailyRoulette.spin", {LocalServer::readyId, sessionKey})));
        return reply["status"] == 1 ? "day " + reply["bonus"].toString() : reply["result"].toString();
    }
    QString spin() { return spinOn(server, sessionKey); }

    // This service has a single entry: the action's name comes first, and the id, the session key
    // and the rest travel together in one inner list.
    Value arena(const char* action, std::initializer_list<Value> rest = {})
    {
        Value arguments = {LocalServer::readyId, sessionKey};
        for (const Value& argument : rest)
            arguments.push(argument);
        return call("ShadowWar.executeService", {action, arguments});
    }

    // Leaves out the letters of other senders, which would upset the counts. The order of getMails
    // is kept, so index 0 is the one that it lists first.
    Value lettersFrom(const QString& sender)
    {
        Value found = Value::list();
        for (const Value& letter : play("MailService.getMails")["mails"])
            if (letter["mail_sender"] == sender)
                found.push(letter);
        return found;
    }
};

const QString tomorrow = "You can spin again tomorrow.";

// The hours are the real length of that date in that zone, which is 23 or 25 where the clocks
// change.
struct LocalDay {
    const char* zone;
    QDate date;
    int hours;
};

class InATimeZone : public TurnOfTheDay, public testing::WithParamInterface<LocalDay> {};

// Tries both sides of both midnights. A second before the day there is one spin, at its first
// moment the next, at its last second none, and at the following midnight one more. A day of fixed
// 24 hours would fail on the dates when the clocks change.
TEST_P(InATimeZone, ADayLastsFromMidnightToMidnight)
{
    const auto& [name, date, hours] = GetParam();
    const QTimeZone zone(name);
    // Asks the zone for the first moment of each date instead of adding 24 hours. That also holds
    // where midnight itself is skipped.
    const QDateTime midnight = date.startOfDay(zone), end = date.addDays(1).startOfDay(zone);
    server.setTime(midnight.addSecs(-1));
    EXPECT_EQ(spin(), "day 1");
    server.setTime(midnight);
    // The market counts the seconds to the end of the local day: 23 hours give 82,800 and 25 give
    // 90,000.
    EXPECT_EQ(play("MysteriousMarket.getPackageData")["end_time"], hours * 3600);
    EXPECT_EQ(spin(), "day 2");
    server.setTime(end.addSecs(-1));
    EXPECT_EQ(spin(), tomorrow);
    server.setTime(end);
    EXPECT_EQ(spin(), "day 3");
    // Seasons are months counted from January 2026 as 1, and they turn at the same local midnight.
    // The end of 31 December 2026 lies in January 2027: 12 * 1 + 1 = 13.
    EXPECT_EQ(play("BattlePass.getRoad")["season"], 12 * (end.date().year() - 2026) + end.date().month());
}

// The last days of December end a month and a year as well, once west and twice east of UTC. The
// other three are the days when the clocks go forward or back.
INSTANTIATE_TEST_SUITE_P(Days, InATimeZone,
                         testing::Values(LocalDay{"America/Los_Angeles", {2026, 12, 31}, 24},
                                         LocalDay{"Asia/Jakarta", {2026, 12, 31}, 24},
                                         LocalDay{"Pacific/Auckland", {2026, 12, 31}, 24},
                                         LocalDay{"America/New_York", {2027, 3, 14}, 23},
                                         LocalDay{"America/New_York", {2026, 11, 1}, 25},
                                         LocalDay{"Africa/Cairo", {2027, 4, 30}, 23})); // it begins at one o'clock

// Its days turned at midnight UTC.
struct OlderSavedGame {
    const char* zone;
    // Only the date and the clock time count. The test reads them in the case's zone, whatever
    // zone the values carry.
    QDateTime spun, opened; // there
    QString then;           // what a spin brings
};

class AnOlderSavedGame : public TurnOfTheDay, public testing::WithParamInterface<OlderSavedGame> {};

// Plays one day on a server whose days are those of UTC, then opens the same folder with one that
// goes by the player's zone. The change may fall anywhere in the day, and yet the spins must come
// out as days 1, 2 and 3 in a row, the third at the next local midnight.
TEST_P(AnOlderSavedGame, NeitherLosesADayNorHasOneTwice)
{
    const auto& [name, spun, opened, then] = GetParam();
    const QTimeZone zone(name);
    // Keeps the clock face and changes the zone: 27 December 19:00 becomes that hour in Los
    // Angeles, which is 03:00 UTC on the 28th.
    const auto there = [&](const QDateTime& time) { return QDateTime(time.date(), time.time(), zone); };
    const QTemporaryDir data;
    ServerOptions options{.contentFolder = inContent("server"), .dataFolder = data.path(), .passwordRounds = 1};
    // Given in UTC, so that the first server's days turn at midnight UTC.
    options.begin = there(spun).toUTC();
    {
        // The block ends this server before the second one opens the same folder.
        LocalServer older(options);
        EXPECT_EQ(spinOn(older, older.openSession(LocalServer::readyId)), "day 1");
        // Set after the spin, as the mark of a game whose days weren't yet the player's own.
        // Without it the second server would take the stored days for local ones.
        older.setShared("calendar", Value::record({{"own", false}}));
    }
    options.begin = there(opened);
    LocalServer now(options);
    const QString key = now.openSession(LocalServer::readyId);
    EXPECT_EQ(spinOn(now, key), then);
    if (then == tomorrow) { // which is that of UTC, for the last time
        // The next midnight UTC, told in the player's zone. Spun at 19:00 on the 27th in Los
        // Angeles and opened at 10:00 on the 28th, both are the 28th in UTC, so the second spin
        // comes at 16:00 there.
        now.setTime(there(opened).toUTC().date().addDays(1).startOfDay(utc).toTimeZone(zone));
        EXPECT_EQ(spinOn(now, key), "day 2");
    }
    // Two days are stamped by now, however the second one came about: neither a double nor a gap.
    EXPECT_EQ(now.character()["attendance"]["days"].size(), 2);
    // Taken from the date on the player's clock face, not from that of UTC, which may already be a
    // day on or still a day behind.
    const QDateTime midnight = opened.date().addDays(1).startOfDay(zone);
    now.setTime(midnight.addSecs(-1));
    EXPECT_EQ(spinOn(now, key), tomorrow);
    now.setTime(midnight);
    EXPECT_EQ(spinOn(now, key), "day 3");
    EXPECT_EQ(now.character()["attendance"]["days"].size(), 3);
    // The row must be unbroken even where the dates of UTC leave one out. Auckland's 10:00 on the
    // 27th and 20:00 on the 28th are the 26th and the 28th there.
    EXPECT_EQ(now.character()["attendance"]["inARow"], 3);
}

// UTC is only a carrier here, since a QDateTime needs some zone. The test puts the case's own in
// its place.
const auto at = [](int day, int hour) { return QDateTime({2026, 12, day}, {hour, 0}, utc); };

// The refusal is expected exactly where both times fall on one date of UTC. New York's 19:00 on
// the 27th and 18:00 on the 28th are 00:00 and 23:00 of the 28th, the first and the last hour of
// that day.
INSTANTIATE_TEST_SUITE_P(Openings, AnOlderSavedGame,
                         testing::Values(OlderSavedGame{"America/Los_Angeles", at(27, 19), at(28, 19), "day 2"},
                                         OlderSavedGame{"America/Los_Angeles", at(27, 10), at(28, 10), "day 2"},
                                         OlderSavedGame{"America/Los_Angeles", at(27, 10), at(28, 19), "day 2"},
                                         OlderSavedGame{"America/Los_Angeles", at(27, 10), at(27, 19),
                                                        "day 2"}, // two days of UTC
                                         OlderSavedGame{"America/Los_Angeles", at(27, 19), at(28, 10), tomorrow},
                                         OlderSavedGame{"America/New_York", at(27, 19), at(28, 18), tomorrow},
                                         OlderSavedGame{"Asia/Jakarta", at(27, 5), at(28, 5), "day 2"},
                                         OlderSavedGame{"Asia/Jakarta", at(27, 20), at(28, 20), "day 2"},
                                         OlderSavedGame{"Pacific/Auckland", at(27, 8), at(27, 20), "day 2"},
                                         OlderSavedGame{"Pacific/Auckland", at(27, 10), at(28, 20), "day 2"},
                                         OlderSavedGame{"Pacific/Auckland", at(27, 13), at(28, 12), tomorrow}));

TEST_F(TurnOfTheDay, WhoTravelsWestHasNothingTwice)
{
    const auto takeTokens = [this] { return play("DailyReward.getDailyTokenData")["status"].toInt(); };
    const QDateTime morning({2026, 12, 28}, {3, 0}, utc);
    // Tries the wheel and the daily tokens at the same moment, because each keeps its own account
    // of when it was last had.
    const auto isHadAgain = [&](const QDateTime& time) {
        server.setTime(time);
        return std::pair(spin(), takeTokens() == 1);
    };
    EXPECT_EQ(isHadAgain(morning), std::pair(QString("day 1"), true));
    const QTimeZone newYork("America/New_York");
    // A minute later it is 22:01 on the 27th in New York. The date is another one, but it lies
    // behind the day that was had, so nothing is given.
    EXPECT_EQ(isHadAgain(morning.addSecs(60).toTimeZone(newYork)), std::pair(tomorrow, false));
    // The 28th has come in New York too, but it was already had under UTC.
    EXPECT_EQ(isHadAgain({{2026, 12, 28}, {23, 0}, newYork}), std::pair(tomorrow, false));
    EXPECT_EQ(isHadAgain({{2026, 12, 29}, {0, 0}, newYork}), std::pair(QString("day 2"), true));
    // Four days back is no journey. The tokens are given again, or a clock once set wrong would
    // shut the player out until it was caught up with.
    EXPECT_TRUE(isHadAgain({{2026, 12, 25}, {0, 0}, newYork}).second) << "the clock was ahead";
}

TEST_F(TurnOfTheDay, EveryDayPlayedIsStampedAndWhatItEarnedComesByPost)
{
    // This look already stamps a day in the month in which the server starts, which is why a
    // letter for March 2026 is expected below.
    const Value tiers = play("DailyReward.getAttendances")["items"];
    for (int day = 4; day <= 28; ++day) {
        server.setTime(QDate(2027, 2, day).startOfDay(utc));
        play("PetService.getVillaData"); // the game was never closed, nor one of the daily screens opened
    }
    // The first tier is fetched by hand, so its item must be missing from the letter. The other
    // tiers make up what is due.
    EXPECT_EQ(play("DailyReward.claimAttendanceReward", {tiers[0]["id"]})["status"], 1);
    QStringList due;
    for (int tier = 1; tier < tiers.size(); ++tier)
        due << tiers[tier]["item"].toString();

    server.setTime(QDate(2026, 5, 10).startOfDay(utc)); // the clock is behind at the first look after the month's end
    play("DailyReward.getAttendances");
    server.setTime(QDate(2027, 3, 1).startOfDay(utc));
    // Looks twice, because reading the mail is also what brings it up to date. The second look
    // mustn't send the letters again.
    for (int look = 0; look < 2; ++look) {
        const Value letters = lettersFrom("Sorrel, with a form");
        ASSERT_EQ(letters.size(), 2) << "March 2026 and February";
        EXPECT_EQ(letters[0]["mail_title"], "Your seals of February");
        EXPECT_EQ(letters[0]["mail_rewards"], due.join(','));
        EXPECT_EQ(letters[0]["sent_date"], "2027-03-01 00:00");
    }

    // Takes away the claims of the month before and the mark that it was paid. That month is then
    // owed once more, and just one further letter comes.
    const Value card = server.character()["attendance"]; // as a game of before leaves it, which paid nothing
    card["before"].set("claimed", Value::list());
    // The temporary shares its record with card, so the removal reaches the record that is handed
    // to setCharacter.
    Value(card).remove("paid");
    server.setCharacter(Value::record({{"attendance", card}}));
    EXPECT_EQ(lettersFrom("Sorrel, with a form").size(), 3);
}

TEST_F(TurnOfTheDay, ThePetThatWasShownIsTheOneThatIsHad)
{
    // Finds the pet by its code and not by its place in the list. An empty Value comes back if
    // none is on offer.
    const auto petOnShow = [this] {
        for (const Value& each : play("RedeemTicket.getData")["exchanges"])
            if (each["code"] == "pet")
                return each["swf"];
        return Value();
    };
    // Enough for both exchanges below.
    server.grant({"material_2063:2"});
    // The look comes a minute before the year ends and the exchange after it. Day, month and year
    // have all turned in between, and still the pet that was seen must be the one handed over.
    server.setTime({QDate(2026, 12, 31), QTime(23, 59), utc});
    const Value shown = petOnShow();
    server.setTime(QDate(2027, 1, 1).startOfDay(utc));
    const auto exchanged = [this] {
        EXPECT_EQ(play("RedeemTicket.exchange", {"pet", 1})["status"], 1);
        const Value pets = server.character()["pets"];
        // A new pet is added at the end of the list.
        return pets[pets.size() - 1]["pet_swf"];
    };
    EXPECT_EQ(exchanged(), shown);
    // The clock hasn't moved since, so it is the exchange that puts another pet on show.
    const Value next = petOnShow();
    EXPECT_NE(next, shown);
    EXPECT_EQ(exchanged(), next);
}

TEST_F(TurnOfTheDay, ABattleCountsOnceInTheSeasonInWhichItBegan)
{
    server.setTime({QDate(2026, 12, 31), QTime(23, 59), utc});
    // The enemies must be fetched first, since a battle is started against the id of one of them.
    // The code that comes back names the battle and goes into the digest.
    const Value code = arena("startBattle", {arena("getEnemies")["enemies"][0]["id"]})["id"];
    arena("getEnemyInfo", {LocalServer::readyId});
    server.setTime({QDate(2027, 1, 1), QTime(0, 1), utc});
    // The digest is made over the same id, code and statistics that are sent with it.
    const Value reply = arena("finishBattle", {code, 900, "{}", battleDigest(LocalServer::readyId, code, "{}")});
    EXPECT_GT(reply["win_trophy"].toInt(), 0);

    const Value seasons = arena("getProfile")["seasonal"];
    // Attacks and wins as a pair. Index 0 is the season that has just begun, and index 1 the one
    // before it, to which the battle belongs.
    const auto fought = [&](int season) {
        return Value({seasons[season]["stats"]["attacks"], seasons[season]["stats"]["attack_win"]});
    };
    EXPECT_EQ(fought(0), Value({0, 0}));
    EXPECT_EQ(fought(1), Value({1, 1}));
    // The letter that closes the old season must name the trophies as they stood after the late
    // win, so it can't be settled before that battle is counted.
    EXPECT_THAT(lettersFrom("Gorse")[0]["mail_body"].toString().toStdString(),
                HasSubstr("with " + reply["trophy"].toString().toStdString() + " trophies"));
}

} // namespace
} // namespace turnOfTheDayTest
