// The season's road. That a live battle leads along it is in PvPTest.
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace battlePassTest {
namespace {

constexpr int id = LocalServer::readyId, steps = 30;

class BattlePass : public ServerTest {
protected:
    void walk(int battles, const char* month = "2026-03")
    {
        const Value wins = Value::record({{"count", battles}, {"claimed", Value::list()}});
        server.setCharacter(Value::record({{"milestones", Value::record({{QString("won in ") + month, wins}})}}));
    }
    void becomePremium(bool premium) { server.setAccount(Value::record({{"premium", premium}})); }
    int battles() { return play("BattlePass.getRoad")["progress"]["battles"].toInt(); }
    QString claim(int prize)
    {
        const Value reply = play("BattlePass.claim", {3, prize});
        return reply[reply["status"] == 1 ? "rewards" : "result"].toString();
    }
    QString claimAll()
    {
        const Value reply = play("BattlePass.claimAll", {3});
        return reply[reply["status"] == 1 ? "rewards" : "result"].toString();
    }
    Value letters()
    {
        Value ofTheRoad = Value::list();
        for (const Value& letter : call("MailService.executeService", {"getMails", {id, sessionKey}})["mails"])
            if (letter["mail_title"].toString().startsWith("The road of season"))
                ofTheRoad.push(letter);
        return ofTheRoad;
    }
};

TEST_F(BattlePass, EveryWonBattleLeadsOnOnce)
{
    server.grant({"material_509:20"});
    EXPECT_EQ(battles(), 0);
    const Value code = call("HuntingHouse.startHunting", {id, 1, sessionKey})["code"];
    for (int time = 0; time < 2; ++time) // the game may send it twice
        call("HuntingHouse.finishHunting", {id, 1, code, battleDigest(id, code, "{}"), sessionKey, "{}"});
    EXPECT_EQ(battles(), 1);
    call("SkipBattle.skip", {id, "hunting_house", 1, 2, sessionKey});
    EXPECT_EQ(battles(), 3);
}

TEST_F(BattlePass, ATryAtTheWorldBossLeadsOnOnlyForWhoStandsToItsEnd)
{
    const struct {
        const char* statistics; // damage, damage of effects, team, turns, hits, all hits
        int battles;
    } tries[]{{"900,0,1,9,4,4", 0}, {"0,0,1,10,0,0", 0}, {"900,0,1,10,4,4", 1}};
    for (const auto& [statistics, walked] : tries) {
        const Value creature = play("WorldBoss.getData")["boss_id"];
        const Value code = play("WorldBoss.startBattle", {creature})["code"];
        call("CharacterService.getInfo", {id, sessionKey, id, "EVENT"}); // from then on it isn't given back
        EXPECT_EQ(call("WorldBoss.finishBattle",
                       {id, creature, code, 900, battleDigest(id, code, statistics), statistics, sessionKey})["status"],
                  1);
        EXPECT_EQ(battles(), walked) << statistics;
    }
}

TEST_F(BattlePass, APrizeIsClaimedOnceAndGoldGrowsWithTheLevel)
{
    server.setCharacter(Value::record({{"level", 20}}));
    walk(13); // four steps
    const Value before = server.character();
    EXPECT_EQ(claim(0), "gold_2200");
    EXPECT_EQ(claim(0), "You have claimed this reward already.");
    EXPECT_EQ(claim(4), "You haven't reached this reward yet.");
    for (const int nowhere : {-1, 2 * steps, 1 << 30})
        EXPECT_EQ(claim(nowhere), "There is no such reward.") << nowhere;

    EXPECT_EQ(claimAll(), "material_874:5,gold_6600,essential_04,tokens_20,material_2110:2")
        << "each thing once, however many steps it is from";
    EXPECT_EQ(claimAll(), "Nothing is waiting for you yet.");
    EXPECT_EQ(server.character()["gold"].toInt() - before["gold"].toInt(), 8800);
}

TEST_F(BattlePass, WhoBecomesPremiumFindsTheSilkOfAllStepsWalked)
{
    walk(192);
    becomePremium(false);
    EXPECT_EQ(claim(steps), "The golden silk is for premium accounts.");
    EXPECT_FALSE(claimAll().contains("material_2110")) << "which only silk has";
    becomePremium(true);
    EXPECT_EQ(claim(steps), "tokens_20");
    EXPECT_TRUE(claimAll().contains("material_2110"));
    const Value claimed = play("BattlePass.getRoad")["progress"]["claimed"];
    EXPECT_EQ(claimed.size(), 2 * steps);
    EXPECT_FALSE(claimed.contains(false));
}

TEST_F(BattlePass, WhoPassesAllPrizesIsRemindedOnce)
{
    becomePremium(false);
    const auto reminders = [this] {
        return std::ranges::count(call("MailService.executeService", {"getMails", {id, sessionKey}})["mails"],
                                  Value("You have left things on the road"),
                                  [](const Value& letter) { return letter["mail_title"]; });
    };
    walk(19);
    EXPECT_EQ(reminders(), 0);
    walk(20);
    claim(0);
    EXPECT_EQ(reminders(), 0) << "who has found the way needs none";
    walk(20);
    EXPECT_EQ(reminders(), 1);
    EXPECT_EQ(reminders(), 1);
}

TEST_F(BattlePass, WhatWasLeftOnTheRoadComesByLetterWhenTheSeasonHasEnded)
{
    becomePremium(false);
    walk(8);
    claim(0);
    play("SystemLogin.getCharacterData");
    EXPECT_TRUE(letters().isEmpty());

    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    EXPECT_EQ(letters().size(), 1) << "also for who plays past midnight";
    play("SystemLogin.getCharacterData");
    ASSERT_EQ(letters().size(), 1);
    EXPECT_EQ(letters()[0]["mail_title"], "The road of season 3");
    EXPECT_EQ(letters()[0]["mail_rewards"], "material_874:2,gold_10200");
    EXPECT_EQ(battles(), 0);
    EXPECT_EQ(claimAll(), "This season has ended. What you left on its road comes by post.");
    EXPECT_EQ(play("BattlePass.claimAll", {4})["result"], "Nothing is waiting for you yet.");

    server.setTime(QDate(2026, 3, 20).startOfDay(utc)); // the clock was ahead
    EXPECT_EQ(battles(), 8);
    EXPECT_EQ(claimAll(), "Nothing is waiting for you yet.") << "it came by letter";
    server.setTime(QDate(2026, 5, 1).startOfDay(utc));
    EXPECT_EQ(letters().size(), 1);
}

} // namespace
} // namespace battlePassTest
