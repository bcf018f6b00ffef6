#include "platform/data/Bytes.h"
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace huntsTest {
namespace {

constexpr int id = LocalServer::readyId;

class HuntServices : public ServerTest {
protected:
    static Value digestFor(const Value& code) { return battleDigest(id, code, "{}"); }
    static QString said(const Value& reply) { return reply["status"] == 1 ? "done" : reply["result"].toString(); }

    Value start(const QString& service, int stage) { return call(service + ".startHunting", {id, stage, sessionKey}); }
    Value finish(const QString& service, int stage, const Value& code)
    {
        return call(service + ".finishHunting", {id, stage, code, digestFor(code), sessionKey, "{}"});
    }
    void win(const QString& service, int stage)
    {
        ASSERT_EQ(said(finish(service, stage, start(service, stage)["code"])), "done");
    }
    Value skip(const char* ground, int stage, int count)
    {
        return call("SkipBattle.skip", {id, ground, stage, count, sessionKey});
    }
    QString tries() { return call("EudemonGarden.getData", {sessionKey, id})["data"].toString(); }

    Value callDragon(int mode)
    {
        const QString digest = bytes::sha256(QString("1ene_501%1stats50").arg(mode).toUtf8());
        return call("DragonHuntEvent.startBattle", {id, "ene_501", mode, 50, "stats", digest, sessionKey});
    }
};

TEST_F(HuntServices, BadgesComeOnceADayAndAreSoldForTokens)
{
    EXPECT_EQ(said(start("HuntingHouse", 1)), "You don't have enough Kari Badge.");
    EXPECT_EQ(play("HuntingHouse.dailyClaim")["material"], 10);
    EXPECT_EQ(play("HuntingHouse.dailyClaim")["status"], 2);
    server.setAccount(Value::record({{"premium", false}, {"tokens", 14}}));
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(play("HuntingHouse.dailyClaim")["material"], 15);
    for (const int amount : {0, -3, 3, 1 << 30})
        EXPECT_EQ(play("HuntingHouse.buyMaterial", {amount})["status"], 2) << amount;
    EXPECT_EQ(play("HuntingHouse.buyMaterial", {2})["material"], 17);
    for (const int zone : {0, 6})
        EXPECT_EQ(said(start("HuntingHouse", zone)), "Nothing lives there.");
}

TEST_F(HuntServices, TheBossThatWasStartedIsTheOnePaidAndCleared)
{
    const Value code = start("EudemonGarden", 0)["code"];
    EXPECT_EQ(finish("HuntingHouse", 1, code)["status"], 2);
    EXPECT_EQ(finish("EudemonGarden", 4, code)["result"][1], "1000");
    EXPECT_EQ(said(skip("eudemon", 4, 1)), "Beat this boss once before you skip it.");
    EXPECT_EQ(said(skip("eudemon", 0, 1)), "done");
}

TEST_F(HuntServices, SkipsTakeTheFreeOnesFirstAndLeaveTheRecruits)
{
    server.grant({"material_509:200", "essential_12:28"});
    win("HuntingHouse", 1);
    server.setCharacter(Value::record({{"recruits", QStringList{"npc_3"}}}));
    for (const int count : {0, -1, 11})
        EXPECT_EQ(skip("hunting_house", 1, count)["status"], 2);
    const Value reply = skip("hunting_house", 1, 10);
    EXPECT_EQ(Value({reply["tickets"], reply["material"], reply["result"][1]}), Value({20, 145, "44200"}));
    EXPECT_EQ(server.character()["recruits"].size(), 1);

    skip("hunting_house", 1, 10);
    EXPECT_EQ(skip("hunting_house", 1, 10)["tickets"], 0);
    EXPECT_EQ(said(skip("hunting_house", 1, 1)), "You have reached today's skip limit.");
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(said(skip("hunting_house", 1, 3)), "You don't have enough Skip Ticket.");
    EXPECT_EQ(said(skip("hunting_house", 1, 2)), "done");
}

TEST_F(HuntServices, TriesRunOutAndReturnWithTheDayOrForTokens)
{
    const auto buy = [this] { return said(call("EudemonGarden.buyTries", {sessionKey, id})); };
    EXPECT_EQ(buy(), "You still have all your tries.");
    server.grant({"essential_12:5"});
    win("EudemonGarden", 1);
    EXPECT_EQ(said(skip("eudemon", 1, 3)), "No tries left!");
    skip("eudemon", 1, 2);
    EXPECT_EQ(said(start("EudemonGarden", 1)), "No tries left!");

    server.setAccount(Value::record({{"tokens", 79}}));
    server.setCharacter(Value::record({{"level", 80}}));
    EXPECT_EQ(buy(), "You don't have enough tokens to reset the hunting attempts.");
    EXPECT_EQ(tries(), "3,0,3,3,3,3,3,3");
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(tries(), "3,3,3,3,3,3,3,3");
}

TEST_F(HuntServices, ADragonComesHomeOnlyInAScrollUsedWithinItsRange)
{
    EXPECT_EQ(said(callDragon(0)), "You need all seven dragon balls of the Wind Dragon.");
    for (const int mode : {-1, 3})
        EXPECT_EQ(said(callDragon(mode)), "There is no such mode.");
    const std::tuple<const char*, std::optional<int>, bool> cases[]{
        {"item_52", 0, true},  {"item_52", 6, true},  {"item_52", 7, false}, {"item_52", -1, false},
        {"item_54", 2, false}, {"item_53", 60, true}, {"item_53", {}, false}};
    for (const auto& [item, aboveLowEnd, isCaptured] : cases) {
        server.grant({"material_819:7", item});
        const Value started = callDragon(0), code = started["code"];
        call("CharacterService.useBattleItem", {sessionKey, id, item});
        const int life = aboveLowEnd ? started["n1"].toInt() + *aboveLowEnd : -1;
        const Value reply =
            call("DragonHuntEvent.finishBattle", {id, "ene_501", code, digestFor(code), 0, sessionKey, "{}", 0, life});
        ASSERT_EQ(said(reply), "done");
        EXPECT_EQ(reply["result"][2].contains("pet_04"), isCaptured) << item << ' ' << life;
    }
    EXPECT_EQ(said(play("DragonHuntEvent.buyMaterial", {"item_53", 1})), "That isn't sold here.");
}

TEST_F(HuntServices, ADragonsPriceComesBackOnlyIfItWasNeverMet)
{
    const auto tokens = [this] { return server.account()["tokens"].toInt(); };
    const int all = tokens();
    server.grant({"material_819:7"});
    callDragon(2);
    play("CharacterService.getInfo", {id, "crew_shop"});
    play("BattleSystem.cancelBattle");
    play("BattleSystem.cancelBattle");
    EXPECT_EQ(tokens(), all);

    callDragon(2);
    start("EudemonGarden", 0);
    EXPECT_EQ(tokens(), all) << "the game could not even call it off";

    ASSERT_EQ(said(callDragon(2)), "done");
    play("CharacterService.getInfo", {id, "DRAGONHUNT"});
    play("BattleSystem.cancelBattle");
    start("EudemonGarden", 0);
    EXPECT_EQ(tokens(), all - 100);
    EXPECT_EQ(callDragon(2)["status"], 2) << "the balls are gone too";
}

TEST_F(HuntServices, BoxesHoldTheDragonBallsThatAreLacking)
{
    server.grant({"material_775:3", "material_779", "material_819:4"});
    EXPECT_EQ(callDragon(0)["status"], 2);
    server.grant({"material_819"});
    EXPECT_EQ(said(callDragon(0)), "done");
    EXPECT_FALSE(server.character()["inventory"].has("material_819"));
}

TEST_F(HuntServices, TheMonsterTakesEnergyThatReturnsWithTheClock)
{
    const QString service = "MonsterHunterEvent2023.";
    const Value boss = play(service + "getEventData")["boss_id"];
    const auto fight = [&] {
        const Value started =
            call(service + "startBattle", {id, boss, bytes::sha256("1" + boss.toString().toUtf8()), sessionKey});
        const Value code = started["code"];
        return said(code.isNone()
                        ? started
                        : call(service + "finishBattle", {id, boss, code, 0, digestFor(code), "{}", sessionKey}));
    };
    for (int hunt = 0; hunt < 5; ++hunt)
        EXPECT_EQ(fight(), "done");
    EXPECT_EQ(fight(), "A hunt takes 20 energy.");
    server.setTime(server.time().addSecs(100 * 60));
    EXPECT_EQ(fight(), "done");
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(fight(), "That monster has moved on. Please come in again.");
}

} // namespace
} // namespace huntsTest
