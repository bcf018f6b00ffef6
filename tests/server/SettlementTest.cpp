// What falls due while nobody looks.
#include "server/Settlement.h"

#include "server/ServerTest.h"
#include "server/Service.h"
#include "server/common/Mail.h"

using testing::HasSubstr, testing::UnorderedElementsAreArray;

namespace server {
namespace {

void springTrap(Call& call)
{
    // A trap that no test has set reads as false, so this settlement does nothing in the other
    // tests.
    if (!call.shared("trap")["isSet"].toBool())
        return;
    // The letter is sent before the refusal on purpose: if a failing settlement weren't undone,
    // this title would turn up among the prizes.
    mail::send(call, LocalServer::readyId, {.title = "From the trap"});
    refuse("Snap!");
}
const Settlement trap("a trap, the first of all", springTrap);

// The new letters as they lie there: nobody settles anything for this.
Value newLetters(Player& player, Call& call)
{
    Value titles = Value::list();
    // Marks the unread letters as viewed and returns their titles in one statement, so each call
    // gives just what has arrived since the one before.
    for (const Value& letter : call.store.query(
             "UPDATE mails SET viewed = 1 WHERE character = ? AND NOT viewed RETURNING title", {player.id}))
        titles.push(letter["title"]);
    return titles;
}
const Service mailbox("TestMailbox", {{"newLetters", newLetters}});

class Settlements : public ServerTest {
protected:
    // Founds a clan and a crew, each with a token from its own login, because compete needs the
    // clan's id and changes the crew's record. The last call empties the letterbox, so later
    // letters come from what the test does.
    Settlements()
    {
        for (const QString kind : {"clan", "crew"}) {
            const Value login = Value::record({{"char_id", 1}, {"session_key", sessionKey}});
            const Value token = post("/" + kind + "/auth/login", login)["access_token"];
            post("/" + kind + "/create", Value::record({{"name", "Slow Herons"}}), token.toString());
        }
        play("PvPService.getCharacterStats");
        logIn();
        newLetters();
    }

    // Goes through the two calls of a log in and returns the reply of the second, which carries
    // has_unread_mails.
    Value logIn()
    {
        EXPECT_EQ(play("SystemLogin.getAllCharacters")["status"], 1);
        return play("SystemLogin.getCharacterData");
    }
    QStringList newLetters() { return play("TestMailbox.newLetters").toStringList(); }

    // Heron has won something everywhere, in March.
    void compete()
    {
        // Sets the fields through a copy of the Value, which works because the copy still refers
        // to the same record: heron and arena themselves are handed back to the server below.
        const auto change = [](const Value& record, const std::vector<Value::Field>& fields) {
            for (const auto& [key, value] : fields)
                Value(record).set(key, value);
        };
        // Has to come before the arena is read, since Heron's entry in it, under id 1, is changed
        // further down.
        call("ShadowWar.executeService", {"getStatus", {1, sessionKey}});
        const Value heron = server.character(), arena = server.shared("arena");
        change(heron["crew"], {{"damage", 900}});
        change(heron["attendance"], {{"days", {1, 2, 9, 10}}});
        change(heron["pvp"], {{"trophy", 9000}, {"season_battles", 10}});
        // A test may call compete twice in one month. Writing this record again would empty its
        // claimed list, and the same milestones would look unpaid.
        if (!heron["milestones"].has("won in 2026-03"))
            change(heron["milestones"],
                   {{"won in 2026-03", Value::record({{"count", 8}, {"claimed", Value::list()}})}});
        server.setCharacter(heron);
        change(arena["entries"]["1"], {{"attacks", 1}, {"gained", 5000}});
        server.setShared("arena", arena);
        server.setShared("world-boss", Value::record({{"blows", Value::record({{"1", 4000}})}}));
        // The month is part of the key, so the winnings of March and April lie apart.
        server.setShared("season-wins/christmas/2026-03", Value::record({{"1", 500}}));
        const Value gain = Value::record({{"reputation", 900}});
        const Value war =
            Value::record({{"reputation", 900}, {"members", Value::record({{"1", gain}})}, {"recent", Value::list()}});
        server.setShared("clan/" + heron["clan"]["id"].toString(), Value::record({{"war", war}}));
    }

    // One title for each thing won in compete. The tests compare the whole list in any order, so a
    // missing letter, an extra one or a second copy fails them.
    const QStringList prizes{"Clan war, season 3",    "Crew season 3 is over", "House Hunter: gone",
                             "Shadow War Season 3",   "The road of season 3",  "The season is over",
                             "Winter's Best Hunters", "Your seals of March"};
};

TEST_F(Settlements, AllPrizesLightTheMailsSignAtLogIn)
{
    compete();
    // The month isn't over yet, so this log in must not pay anything, however much has been won.
    EXPECT_EQ(logIn()["has_unread_mails"], false);
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    // newLetters settles nothing, so the letters found afterwards must have been written by this
    // log in.
    EXPECT_EQ(logIn()["has_unread_mails"], true);
    EXPECT_THAT(newLetters(), UnorderedElementsAreArray(prizes));
}

TEST_F(Settlements, OneThatFailsHoldsUpNeitherTheOthersNorThePlayer)
{
    compete();
    server.setShared("trap", Value::record({{"isSet", true}}));
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    EXPECT_EQ(logIn()["has_unread_mails"], true);
    // "From the trap" isn't among the prizes, so the exact match shows that its letter was rolled
    // back while the others were kept.
    EXPECT_THAT(newLetters(), UnorderedElementsAreArray(prizes)) << "what the trap did is undone";
    EXPECT_THAT(errors.take().join('\n').toStdString(), HasSubstr("Snap!"));
}

// Heron has looked into the game at that moment, before the clock was put right.
class AClockThatWasAhead : public Settlements, public testing::WithParamInterface<QDateTime> {};

// The clock goes back a day, then to the wrong moment, then to the present, with a log in at each
// stop. The winnings are made after that, and a detour through the future must not have closed the
// season they belong to.
TEST_P(AClockThatWasAhead, TakesNoSeasonAway)
{
    const QDateTime present = server.time();
    // This log in on 9 March leaves the stamp that is looked for once the clock is right again.
    server.setTime(present.addDays(-1));
    logIn();
    server.setTime(GetParam());
    logIn();
    play("PvpSeason.getHallOfFame");
    server.setTime(present);
    logIn();
    // Throws away whatever the wrong clock has brought, so that the letters below are those of the
    // real month's end.
    newLetters();
    EXPECT_TRUE(play("DailyReward.getAttendances")["attendances"].contains(9)) << "the month's stamps";

    compete();
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    logIn();
    EXPECT_THAT(newLetters(), UnorderedElementsAreArray(prizes));
    EXPECT_EQ(play("PvpSeason.getHallOfFame")["seasons"][0]["champions"][0]["name"], "Heron");
}

// Each pass wins everything, jumps ahead, collects the letters and returns. Whatever the first
// pass has already paid must not be paid again in the second, so both together give each prize
// once.
TEST_P(AClockThatWasAhead, EndsASeasonTwiceAndPaysItOnce)
{
    const QDateTime present = server.time();
    QStringList letters;
    for (const QDateTime& ahead : {GetParam(), QDateTime(QDate(2026, 4, 1), {0, 0}, utc)}) {
        // Winning anew in each pass gives the second end of the season something that it could
        // wrongly pay.
        compete();
        server.setTime(ahead);
        logIn();
        letters += newLetters();
        server.setTime(present);
        logIn();
    }
    EXPECT_THAT(letters, UnorderedElementsAreArray(prizes));
}

// The moments are an hour and a week ahead within the month, one day past its end, and more than a
// year away.
INSTANTIATE_TEST_SUITE_P(Moments, AClockThatWasAhead,
                         testing::Values(QDateTime({2026, 3, 10}, {1, 0}, utc), QDateTime({2026, 3, 17}, {0, 0}, utc),
                                         QDateTime({2026, 4, 2}, {0, 0}, utc), QDateTime({2027, 8, 31}, {12, 0}, utc)));

// The first look into the game after a month's end.
class AClockInAnotherYear : public Settlements, public testing::WithParamInterface<QDate> {};

TEST_P(AClockInAnotherYear, TakesNothingAwayThatTheMonthHasEarned)
{
    compete();
    // The wrong year is seen first and the true 1 April after it; what March has earned has to
    // outlast the first look.
    for (const QDate& day : {GetParam(), QDate(2026, 4, 1)}) {
        server.setTime(day.startOfDay(utc));
        logIn();
        play("DailyReward.getAttendances");
    }
    EXPECT_THAT(newLetters(), UnorderedElementsAreArray(prizes));
}

// 1970 is where a clock starts that has lost its time. The other date is the same day of March a
// year earlier, which the number of the month alone can't tell from this one.
INSTANTIATE_TEST_SUITE_P(Moments, AClockInAnotherYear, testing::Values(QDate(1970, 1, 1), QDate(2025, 3, 10)));

// Starts on 1 May with the prizes of March and April already paid and their letters read, so any
// letter that a test finds has been paid a second time.
class AClockThatWasBehind : public Settlements {
protected:
    // Heron has won everything in March, and a board in April, too.
    AClockThatWasBehind()
    {
        compete();
        server.setShared("season-wins/christmas/2026-04", Value::record({{"1", 500}}));
        for (const int month : {4, 5}) {
            server.setTime(QDate(2026, month, 1).startOfDay(utc));
            logIn();
        }
        newLetters();
    }

    // Puts both lists of past winners into one Value, so that a single comparison covers them.
    Value winnersOfThePast()
    {
        return {play("PvpSeason.getHallOfFame")["seasons"], server.shared("clan-war")["winners"]};
    }

    // Visits a day in the past and comes back, with a log in at both ends, since paying twice
    // could happen on the way there or on the return.
    void lookInOn(QDate day)
    {
        const QDateTime present = server.time();
        server.setTime(day.startOfDay(utc));
        logIn();
        winnersOfThePast();
        server.setTime(present);
        logIn();
    }
};

TEST_F(AClockThatWasBehind, PaysNothingTwice)
{
    lookInOn(QDate(2026, 2, 10));
    EXPECT_THAT(newLetters(), testing::IsEmpty());
}

TEST_F(AClockThatWasBehind, ForgetsNobodyAfterANightWithoutABattery)
{
    const Value before = winnersOfThePast();
    // A jump back past every season must neither pay again nor drop those who won, so the lists
    // are compared with those from before.
    lookInOn(QDate(1970, 1, 1));
    EXPECT_THAT(newLetters(), testing::IsEmpty());
    EXPECT_EQ(winnersOfThePast(), before);
}

} // namespace
} // namespace server
