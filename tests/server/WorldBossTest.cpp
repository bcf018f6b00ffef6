// The creature of the week: its tries, the life that all share, and what is due when it ends.
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace {

constexpr int id = LocalServer::readyId;
// The server's clock starts in that week, so this creature is met unless a test moves the time.
const Value creature = "ene_711"; // of the week of 9 March 2026

class WorldBossService : public ServerTest {
protected:
    Value data() { return play("WorldBoss.getData"); }
    // Uses call with the player's id and not play, so that a test can let another character fight
    // by changing player.
    Value start(const Value& boss = creature) { return call("WorldBoss.startBattle", {player, sessionKey, boss}); }

    // As the game reports it, with so much done by hits.
    Value finish(const Value& code, qint64 damage)
    {
        // The damage stands twice in the report, here and as an argument of its own. The digest
        // covers this string together with the player and the code, so none of them can be changed
        // afterwards.
        const QString statistics = QString("%1,0,1,10,12,12").arg(damage);
        return call("WorldBoss.finishBattle",
                    {player, creature, code, damage, battleDigest(player, code, statistics), statistics, sessionKey});
    }
    // From then on it isn't given back.
    void enter() { call("CharacterService.getInfo", {player, sessionKey, player, "EVENT"}); }
    // Asks for the creature each time, as it changes with the week. The order matters: a start
    // that is never entered is given back, and the fight wouldn't use up a try.
    Value fight(qint64 damage)
    {
        const Value code = start(data()["boss_id"])["code"];
        enter();
        return finish(code, damage);
    }
    Value letters() { return play("MailService.getMails")["mails"]; }

    int player = id; // who fights
};

TEST_F(WorldBossService, ThreeFightsADayTakeTheirShareOfTheLifeAndNoMore)
{
    const Value before = data();
    // Place 0 means not yet on the list, since nothing has been struck.
    EXPECT_EQ(Value({before["boss_id"], before["tries"], before["place"], before["fallen"]}),
              Value({creature, 3, 0, false}));
    EXPECT_GT(before["data"].size(), 3) << "the villagers are at it";

    start(); // never entered, so it costs nothing
    const Value begun = start();
    EXPECT_GT(begun["local_hp"].toNumber(), begun["ref_hp"].toNumber());
    enter();
    const Value reply = finish(begun["code"], 4000);
    EXPECT_EQ(reply["status"], 1);
    EXPECT_GT(reply["result"][1].toInt(), 0);
    const Value after = data();
    // Two starts, but only one was entered: 3 - 1 = 2.
    EXPECT_EQ(after["tries"], 2);
    // The life falls by exactly what is put down for the fighter. It holds as long as no villager
    // strikes between the two looks.
    EXPECT_EQ(before["life_left"].toInt64() - after["life_left"].toInt64(), after["blows"].toInt64());

    // The same code again gets the same answer and mustn't count a second time.
    EXPECT_EQ(finish(begun["code"], 4000), reply) << "sent again after a lost connection";
    EXPECT_EQ(data()["blows"], after["blows"]);

    fight(1'000'000'000);
    // A billion is claimed and 6000 are counted. The report isn't refused, only cut down.
    EXPECT_EQ(data()["blows"].toInt64(), after["blows"].toInt64() + 6000) << "believed only so far";
    // Even a fight without any damage uses the third try.
    fight(0);
    EXPECT_EQ(start()["result"], "Your torches have burned down. There are new ones tomorrow.");
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(start()["status"], 1);
}

TEST_F(WorldBossService, AllWearDownTheSameLife)
{
    const qint64 whole = data()["life_left"].toInt64();
    fight(4000);
    player = server.characterId("Stint");
    fight(1000);
    const Value after = data();
    qint64 taken = 0;
    // Adds up the rows of both fighters only. The villagers have rows of their own, and what they
    // struck was already gone when the whole was read.
    for (const Value& row : after["data"])
        if (row["id"] == id || row["id"] == player)
            taken += row["blows"].toInt64();
    EXPECT_GT(taken, after["blows"].toInt64());
    EXPECT_EQ(whole - after["life_left"].toInt64(), taken);
}

TEST_F(WorldBossService, ItTurnsAwayWhoIsTooYoungTooLateOrLying)
{
    const Value code = start()["code"];
    // The digest was made for 1 point of damage and the report says 9000, so the request is turned
    // down as a bad one before anything is counted.
    EXPECT_EQ(call("WorldBoss.finishBattle", {id, creature, code, 9000, battleDigest(id, code, "1,0,1,10,1,1"),
                                              "9000,0,1,10,1,1", sessionKey})["status"],
              400);
    EXPECT_EQ(start("ene_712")["result"], "It has gone with the tide, and something else has come in.");
    server.setCharacter(Value::record({{"level", 9}}));
    EXPECT_EQ(start()["result"], "The wall takes ninja from level 10.");
    // Too low a level bars the fight but not the view.
    EXPECT_EQ(data()["boss_id"], creature);
}

TEST_F(WorldBossService, WhenItFallsEachOfTheWatchIsPaidOnce)
{
    const int before = letters().size();
    // The claims are far too high on purpose, so that each fight counts for as much as is
    // believed. The creature has to fall by 15 March, the last day of its week, and the assertion
    // also keeps the loop from running on for ever.
    for (int day = 0; !data()["fallen"].toBool(); ++day) {
        ASSERT_LT(day, 6);
        server.setTime(QDate(2026, 3, 10 + day).startOfDay(utc));
        for (int tries = 0; tries < 3; ++tries)
            fight(1'000'000'000);
    }
    const Value fallen = data();
    EXPECT_EQ(Value({fallen["life_left"], fallen["place"]}), Value({0, 1}));
    EXPECT_EQ(start()["result"], "It has fallen. The next tide comes on Monday.");
    ASSERT_EQ(letters().size(), before + 1);
    EXPECT_EQ(letters()[0]["mail_title"], "House Hunter: fallen");
    EXPECT_THAT(letters()[0]["mail_rewards"].toString().toStdString(), testing::HasSubstr("tokens_60"));

    server.setTime(QDate(2026, 3, 15).startOfDay(utc));
    // The rows stay as they were at the fall, though the villagers would have had days to go on.
    EXPECT_EQ(data()["data"], fallen["data"]) << "nobody strikes it any more";
    // The week ends on Monday. It was paid when the creature fell, so its end brings no second
    // letter.
    server.setTime(QDate(2026, 3, 16).startOfDay(utc));
    EXPECT_EQ(letters().size(), before + 1);
    EXPECT_EQ(Value({data()["boss_id"], data()["blows"], data()["fallen"]}), Value({"ene_712", 0, false}));
}

TEST_F(WorldBossService, WhatWasStruckWhileTheClockWasAheadCountsForThePresentWeek)
{
    fight(4000);
    const Value present = data()["boss_id"];
    server.setTime(QDate(2026, 3, 17).startOfDay(utc));
    fight(4000);
    const Value blows = data()["blows"];
    // Counted after the look at the later week, so the letter for the first one is already in it.
    const int before = letters().size();
    server.setTime(QDate(2026, 3, 10).startOfDay(utc));
    // With the clock put back, the present creature returns and what was struck in the later week
    // is carried over to it.
    EXPECT_EQ(Value({data()["boss_id"], data()["blows"]}), Value({present, blows}));
    EXPECT_EQ(letters().size(), before);
    server.setTime(QDate(2026, 3, 18).startOfDay(utc));
    EXPECT_EQ(data()["blows"], 0);
    EXPECT_EQ(letters().size(), before) << "that week has been paid";
}

TEST_F(WorldBossService, AFightOverTheTurnOfTheWeekIsPaidAndStrikesNobodyElse)
{
    // One minute before the week ends, so that the fight begins against the old creature and is
    // reported under the new one.
    server.setTime({QDate(2026, 3, 15), QTime(23, 59), utc});
    const Value code = start()["code"];
    enter();
    server.setTime(QDate(2026, 3, 16).startOfDay(utc));
    const Value reply = finish(code, 4000);
    EXPECT_EQ(reply["headline"], "It has left!");
    EXPECT_GT(reply["result"][1].toInt(), 0);
    // The blows were meant for the creature that left, so the new one's account must stay empty
    // although the fighter was paid.
    EXPECT_EQ(data()["blows"], 0);
}

TEST_F(WorldBossService, AWeekEndsThoughNobodyLooks)
{
    fight(4000);
    const int before = letters().size();
    // Three Mondays have passed. Only the week that was fought in brings a letter, the two in
    // which the player did nothing bring none, and asking again adds nothing.
    server.setTime(QDate(2026, 3, 30).startOfDay(utc));
    EXPECT_EQ(letters().size(), before + 1);
    EXPECT_EQ(letters().size(), before + 1);
    EXPECT_EQ(letters()[0]["mail_title"], "House Hunter: gone");
}

} // namespace
