/*
 * Plays seasonal event battles through the server's remote calls and checks what they pay, count
 * and refuse. A start sends a boss, its stats and a digest over both, and its reply carries the
 * code that the finish must hand back. The tests then compare the replies with the character,
 * account and shared records. Claims and purchases are tried at the edges of what exists or can be
 * afforded.
 */
#include "ServerTest.h"
#include "platform/data/Bytes.h"
#include "platform/data/Integrity.h"
#include "server/World.h"

namespace seasonsTest {
namespace {

class Seasons : public ServerTest {
protected:
    // With the defaults, ene_2061 gives the digest text "1ene_2061", then the stats, then "99". It
    // uses replace because QString::arg reads up to two digits and would take "%299" for place 29.
    Value start(const QString& boss, const QString& stats, const QString& digestOver = "1%1%299",
                const QString& service = "HalloweenEvent2025")
    {
        const QString digest = bytes::sha256(QString(digestOver).replace("%1", boss).replace("%2", stats).toUtf8());
        return call(service + ".startBattle", {1, boss, 99, stats, digest, sessionKey});
    }
    // Always names ene_2063, whichever boss was started, so a right payout can only come from what
    // the server remembers of the start.
    Value finish(const QString& service, const Value& code)
    {
        return call(service + ".finishBattle", {1, "ene_2063", code, 0, battleDigest(1, code, "{}"), "{}", sessionKey});
    }

    // Works out the stats from the same content the server reads: a fifth calculation entry of 10
    // would give hp:400.
    static QString statsOf(const QString& boss)
    {
        const Value enemy = server::World(inContent("server")).table("enemy")[boss];
        return QString("id:%1|hp:%2|agility:%3")
            .arg(boss)
            .arg(40 * enemy["calculation"][4].toNumber())
            .arg(50 + enemy["calculation_agility"].toInt());
    }
};

TEST_F(Seasons, AStartIsCheckedAndCostsNothingIfRefused)
{
    EXPECT_EQ(start("ene_2061", statsOf("ene_2061"), "%1%2")["status"], 400);
    EXPECT_EQ(start("ene_2064", statsOf("ene_2064"))["result"], "There is no such boss.");
    // The digest fits these stats, so the refusal comes from the stats themselves.
    EXPECT_EQ(start("ene_2061", "id:ene_2061|hp:1|agility:1")["status"], 2);
    EXPECT_FALSE(server.character().has("battle"));
}

TEST_F(Seasons, AWinPaysOnceForTheBossAndTheEventThatWereStarted)
{
    const qint64 gold = server.character()["gold"].toInt64();
    const Value code = start("ene_2061", statsOf("ene_2061"))["code"];
    // Refused by the wrong event, the code must still be good for the right one below.
    EXPECT_EQ(finish("SummerEvent2025", code)["status"], 2);
    for (int sent = 0; sent < 2; ++sent) {
        const Value result = finish("HalloweenEvent2025", code)["result"];
        EXPECT_GT(result[0].toInt64(), 2 * result[1].toInt64()); // it also teaches as much as a mission
        EXPECT_EQ(result[2][0], "material_7100006");
    }
    // Both sends were answered with the reward, yet the gold rose by 4400 and not 8800.
    EXPECT_EQ(server.character()["gold"], gold + 4400);
    EXPECT_EQ(play("HalloweenEvent2025.getBattleData")["kill_counts"]["ene_2061"], 1);
    EXPECT_EQ(server.shared("season-wins/halloween/2026-03")["1"], 1);
}

TEST_F(Seasons, WhoHadNoRoomBesideTheEventsHeroStaysHired)
{
    server.setCharacter(Value::record({{"recruits", QStringList{"npc_3", "npc_4"}}}));
    // The recruits carry over between rounds: the first battle uses up npc_3 only, the second
    // npc_4.
    for (const auto& [service, boss, left] : {std::tuple{"IndependenceEvent2025", "ene_2102", QStringList{"npc_4"}},
                                              {"HalloweenEvent2025", "ene_2061", QStringList()}}) {
        const Value code = start(boss, statsOf(boss), "1%1%299", service)["code"];
        EXPECT_EQ(finish(service, code)["status"], 1);
        EXPECT_EQ(server.character()["recruits"], Value(left)) << service;
    }
}

TEST_F(Seasons, RowsAndTracksThatDoNotExistAreRefusedHoweverMuchWasWon)
{
    server.setCharacter(Value::record({{"season_yinyang", Value::record({{"ene_2069", 999}, {"ene_2070", 999}})}}));
    // With 999 wins on record, only the bounds can refuse these. Row 7 is the last one: below, it
    // is granted once and refused when claimed again.
    for (const auto& [track, row] : {std::pair{-1, 0}, {2, 0}, {0, -1}, {0, 8}})
        EXPECT_EQ(play("YinYangEvent.claimBonusRewards", {track, row})["status"], 2) << track << ' ' << row;
    for (const int status : {1, 2})
        EXPECT_EQ(play("YinYangEvent.claimBonusRewards", {0, 7})["status"], status);
    for (const int row : {-1, 2})
        EXPECT_EQ(play("ConfrontingDeathEvent2025.buySkill", {row})["status"], 2);
}

TEST_F(Seasons, WhatIsNotEarnedOrCannotBePaidIsRefused)
{
    server.setAccount(Value::record({{"tokens", 1499}}));
    const Value before = server.character()["inventory"];
    for (const Value& reply :
         {play("SummerEvent2025.claimBonusRewards", {0}), play("YinYangEvent.claimBonusRewards", {2, 0}),
          play("IndependenceEvent2025.claimGlobalBonusRewards", {3}), play("ThanksGivingEvent2025.buyPackage")})
        EXPECT_EQ(reply["status"], 2) << reply["result"].toString().toStdString();
    // A refusal must also leave no trace: the package is not marked as bought and the inventory is
    // as before.
    EXPECT_EQ(play("ThanksGivingEvent2025.getPackage")["bought"], false);
    EXPECT_EQ(server.character()["inventory"], before);
}

} // namespace
} // namespace seasonsTest
