#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace crewWarTest {
namespace {

// Heron with a crew of one, on 10 March: a day of phase 2.
class CrewWarService : public ServerTest {
protected:
    CrewWarService() { crew("/create", Value::record({{"name", "Damp Socks"}})); }

    Value crew(const QString& path, const Value& body = Value::record()) { return post("/crew" + path, body, token); }
    void setDay(int month, int day, int hour = 0) { server.setTime({QDate(2026, month, day), QTime(hour, 0), utc}); }
    Value castles() { return crew("/battle/castles/")["castles"]; }

    Value attack(int castle)
    {
        return crew("/battle/phase2/start",
                    Value::record({{"c", castle}, {"b", "B"}, {"t", 5}, {"h", crewDigest({1, "B", 5, castle})}}));
    }

    Value startFoe(int castle, const Value& companions = Value::list(), const QString& enemy = "ene_505",
                   const QString& endOfCode = {})
    {
        const QString code = "foe" + QString::number(++battles) + endOfCode;
        return crew("/battle/phase1/start", Value::record({{"b", code},
                                                           {"c", castle},
                                                           {"t", 5},
                                                           {"f", companions},
                                                           {"e", enemy},
                                                           {"h", crewDigest({1, code, 5, castle, enemy})}}));
    }

    Value finishFoe(const Value& start)
    {
        return crew("/battle/phase1/finish",
                    Value::record({{"b", start["b"]}, {"s", "{}"}, {"h", battleDigest(1, start["b"], "{}")}}));
    }

    void holdFirstCastle()
    {
        castles();
        const Value held = server.shared("crew-war")["castles"];
        held[0].set("owner", server.character()["crew"]["id"]).set("wall", 10).set("guards", Value::list());
        server.setShared("crew-war", Value::record({{"castles", held}}));
    }

    Value seasonLetters()
    {
        Value letters = Value::list();
        for (const Value& letter : call("MailService.executeService", {"getMails", {1, sessionKey}})["mails"])
            if (QString::fromUtf8(json::write(letter)).contains("Crew season"))
                letters.push(letter);
        return letters;
    }

    const QString token =
        post("/crew/auth/login", Value::record({{"char_id", 1}, {"session_key", sessionKey}}))["access_token"]
            .toString();
    int battles = 0;
};

TEST_F(CrewWarService, TheVillagersFightTheSameWheneverSomebodyLooks)
{
    LocalServer unwatched{{.contentFolder = inContent("server"), .passwordRounds = 1}};
    QSet<QString> ownersOfTheFirst;
    for (int hour = 0; hour < 24 * 4; hour += 7) {
        setDay(3, 10 + hour / 24, hour % 24);
        ownersOfTheFirst << castles()[0]["owner_name"].toString();
    }
    EXPECT_GT(ownersOfTheFirst.size(), 1);
    unwatched.setTime(server.time());
    fetch({.url = unwatched.url() + "/crew/season", .method = "POST", .body = "{}"});
    EXPECT_EQ(unwatched.shared("crew-war"), server.shared("crew-war"));
}

TEST_F(CrewWarService, NoRivalHasHoursTwiceAfterTheClockWasAhead)
{
    const auto damageOn = [this](int day) {
        setDay(3, day);
        castles();
        qint64 sum = 0;
        for (const auto& [crew, damage] : server.shared("crew-war")["damage"].fields())
            sum += damage.toInt64();
        return sum;
    };
    const qint64 usual = damageOn(28);
    EXPECT_LT(damageOn(10), usual);
    EXPECT_LE(damageOn(28), usual);
}

TEST_F(CrewWarService, TheBestHunterHoldsTheCastleTheNextDay)
{
    setDay(3, 11);
    server.setCharacter(Value::record({{"merit", 0}}));
    const Value start = startFoe(3, {server.characterId("Barrow"), 1});
    EXPECT_EQ(start["f"], Value::list()) << "neither a stranger nor oneself comes along";
    const Value paid = finishFoe(start);
    EXPECT_EQ(finishFoe(start), paid);
    EXPECT_EQ(server.character()["merit"], paid["data"]["m"]);

    for (int hour = 1; hour < 24; ++hour) {
        setDay(3, 11, hour);
        finishFoe(startFoe(3));
        finishFoe(startFoe(3));
    }
    EXPECT_EQ(crew("/battle/castles/3/ranks")["crews"][0]["boss_killed"], 47);
    EXPECT_EQ(crew("/player/crew/members")["members"][0]["boss_kill"], 47);
    server.setTime({QDate(2026, 3, 12), QTime(0, 30), utc});
    crew("/player/donate/100/golds"); // before anybody has looked at the castles
    EXPECT_EQ(castles()[2]["owner_name"], "Damp Socks");
    EXPECT_THAT(crew("/history")["histories"].toString().toStdString(),
                testing::ContainsRegex("2026-03-12 00:00  The crew took .*2026-03-12 00:30  Heron donated "));
}

TEST_F(CrewWarService, WhatIsRefusedCostsNothing)
{
    holdFirstCastle();
    const Value forged = Value::record({{"c", 2}, {"b", "B"}, {"t", 5}, {"r", 1}, {"h", "0"}});
    const std::pair<Value, int> refusals[]{{startFoe(1), 409},
                                           {attack(1), 406},
                                           {attack(8), 404},
                                           {crew("/battle/phase2/start", forged), 400},
                                           {crew("/battle/castles/1/recover", forged), 400},
                                           {crew("/battle/castles/-2147483648/defenders"), 404},
                                           {crew("/player/minigame/buy/-2147483648"), 404},
                                           {crew("/battle/role/switch/2"), 409},
                                           {crew("/player/minigame/buy/1"), 406},
                                           {crew("/player/minigame/finish", forged), 400}};
    for (const auto& [reply, code] : refusals)
        EXPECT_EQ(reply["code"], code) << reply["errorMessage"].toString().toStdString();

    EXPECT_EQ(crew("/battle/role/switch/1"), "ok");
    EXPECT_EQ(crew("/battle/role/switch/1")["code"], 429);
    EXPECT_EQ(attack(2)["code"], 409);
    setDay(3, 11);
    EXPECT_EQ(attack(2)["code"], 409);
    EXPECT_EQ(startFoe(1, Value::list(), "ene_01")["code"], 422);
    EXPECT_EQ(startFoe(1, Value::list(), "ene_505", QString(1'000, u'x'))["code"], 400);
    EXPECT_EQ(crew("/player/stamina")["char"]["stamina"], 100);
}

TEST_F(CrewWarService, TheSameMendingIsDoneOnce)
{
    holdFirstCastle();
    const auto request = [&] {
        const Value once = crew("/battle/castles/1/recovery")["n"];
        return Value::record({{"r", 1}, {"t", 5}, {"h", crewDigest({1, 1, 5, once})}});
    };
    const Value first = request();
    EXPECT_EQ(crew("/battle/castles/1/recover", first)["w"], 30);
    EXPECT_EQ(crew("/battle/castles/1/recover", first)["code"], 400);
    EXPECT_EQ(crew("/battle/castles/1/recover", request())["code"], 429);
}

TEST_F(CrewWarService, AMiniGamePaysOnceAndPlaysRunOut)
{
    for (int game = 0; game < 3; ++game) {
        Value play = crew("/player/minigame/start");
        play.set("r", 1).set("n", 1000).set("h", crewDigest({play["c"], play["t"], 1, 1000}));
        EXPECT_EQ(crew("/player/minigame/finish", play)["r"].size(), 2);
        EXPECT_EQ(crew("/player/minigame/finish", play)["code"], 406);
    }
    EXPECT_EQ(crew("/player/minigame/start")["code"], 402);
    EXPECT_EQ(server.character()["inventory"]["material_942"], 3);
}

TEST_F(CrewWarService, ASeasonIsSettledOnceAlsoAfterSkippedMonths)
{
    setDay(3, 30);
    attack(2);
    const Value war = server.shared("crew-war");
    war["damage"].set(server.character()["crew"]["id"].toString(), 1e9);
    server.setShared("crew-war", war);

    setDay(7, 4);
    EXPECT_EQ(seasonLetters().size(), 1);
    EXPECT_EQ(crew("/season/previous")["s"], 6);
    EXPECT_EQ(crew("/player/crew/members")["members"][0]["damage"], 0);
    setDay(8, 1);
    EXPECT_EQ(crew("/season/previous")["c"].size(), 7);
    EXPECT_EQ(castles()[0]["owner_id"], 0);

    const Value letters = seasonLetters();
    ASSERT_EQ(letters.size(), 1);
    EXPECT_THAT(json::write(letters[0]).toStdString(),
                testing::AllOf(testing::HasSubstr("Crew season 3"), testing::HasSubstr("merit_5000"),
                               testing::ContainsRegex("tokens_3[0-9][0-9][0-9]")));
}

TEST_F(CrewWarService, ADayIsStampedOnWhichTheyFightOrPlayButNotForALook)
{
    setDay(3, 11);
    crew("/player/stamina");
    setDay(3, 12);
    attack(2);
    setDay(3, 13);
    startFoe(2);
    setDay(3, 14);
    crew("/player/minigame/start");
    EXPECT_EQ(server.character()["attendance"]["days"], Value({12, 13, 14}));
}

struct Absence {
    QDateTime seen, opened;
    bool wasOlder; // its days were those of UTC
};

TEST_F(CrewWarService, TheDayTurnsAtMidnightWhereClocksGoByTheHalfHour)
{
    const QDateTime midnight = QDate(2026, 12, 30).startOfDay(QTimeZone("Asia/Kolkata"));
    server.setTime(midnight.addSecs(-600).toUTC()); // as a saved game of before has it
    castles();
    server.setTime(midnight.addSecs(600));
    castles();
    EXPECT_EQ(server.shared("crew-war")["day"], "2026-12-30");
}

class OverTheSeasonsEnd : public CrewWarService, public testing::WithParamInterface<Absence> {};

TEST_P(OverTheSeasonsEnd, ItsPrizesComeOnceWhereverMidnightIs)
{
    const auto& [seen, opened, wasOlder] = GetParam();
    const auto fightAt = [this](const QDateTime& time) {
        server.setTime(time);
        castles();
        server.setCharacter(Value::record({{"crew", server.character()["crew"].copy().set("damage", 1000)}}));
    };
    fightAt(seen.addDays(-2));
    fightAt(seen);
    if (wasOlder)
        server.setShared("crew-war", Value::record({{"day", nullptr}}));
    server.setTime(opened);
    EXPECT_EQ(seasonLetters().size(), 1);
}

QDateTime at(const char* zone, QDate day, int hour)
{
    return {day, QTime(hour, 0), QTimeZone(zone)};
}

INSTANTIATE_TEST_SUITE_P(
    Absences, OverTheSeasonsEnd,
    testing::Values(Absence{at("Pacific/Auckland", {2027, 1, 1}, 9).toUTC(), at("Pacific/Auckland", {2027, 1, 1}, 20),
                            true},
                    Absence{at("America/Los_Angeles", {2026, 12, 31}, 19).toUTC(),
                            at("America/Los_Angeles", {2027, 1, 1}, 20), true},
                    Absence{at("America/New_York", {2026, 11, 30}, 20), at("Europe/London", {2026, 12, 1}, 5), false},
                    Absence{at("Europe/London", {2026, 12, 1}, 2), at("America/New_York", {2026, 12, 1}, 5), false}));

} // namespace
} // namespace crewWarTest
