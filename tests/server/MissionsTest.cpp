// A mission from its start to its pay, and with it the open battle that every mode stands on.
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"
#include "server/World.h"

namespace {

class ServerMissions : public ServerTest {
protected:
    Value startArguments(const QString& id)
    {
        const QStringList enemies = mission(id)["enemies"].toStringList();
        QStringList stats;
        for (const QString& enemy : enemies) {
            const Value record = world.table("enemy")[enemy];
            stats << QString("id:%1|hp:%2|agility:%3")
                         .arg(enemy)
                         .arg(record["hp"].toInt())
                         .arg(record["agility"].toInt());
        }
        return sealed({LocalServer::readyId, id, enemies.join(u','), stats.join(u'#'), "49", "", sessionKey});
    }

    static Value sealed(Value start)
    {
        return start.setAt(5, bytes::sha256(start[2].toBytes() + start[3].toBytes() + start[4].toBytes()));
    }

    Value finishArguments(const Value& code, const QString& id = "msn_1")
    {
        return {LocalServer::readyId, id,   code, battleDigest(LocalServer::readyId, code, "[]"), 60,
                sessionKey,           "[]", 0};
    }

    Value startUnheard(const QString& id) { return call("BattleSystem.startMission", startArguments(id)); }
    Value start(const QString& id)
    {
        const Value code = startUnheard(id);
        if (code.isText())
            play("CharacterService.getInfo", {LocalServer::readyId, "MISSION"});
        return code;
    }
    Value finish(const Value& code) { return call("BattleSystem.finishMission", finishArguments(code)); }
    Value use(const QString& item) { return call("CharacterService.useBattleItem", {sessionKey, 1, item}); }
    Value mission(const QString& id) { return world.table("mission")[id]; }
    void become(int level, int rank, qint64 xp = 0)
    {
        server.setCharacter(Value::record({{"level", level}, {"rank", rank}, {"xp", xp}}));
    }

    server::World world{inContent("server")};
};

TEST_F(ServerMissions, AWinPaysOnceAndARepeatGetsTheSameReply)
{
    become(1, 1);
    server.setCharacter(
        Value::record({{"gold", 0}, {"inventory", Value::record()}, {"recruits", Value::list({"npc_3"})}}));
    const Value code = start("msn_1");
    ASSERT_EQ(code.toString().size(), 10);
    ASSERT_TRUE(code.isText());

    const Value rewards = mission("msn_1")["rewards"];
    const Value reply = call("BattleSystem.finishMission", finishArguments(code, "msn_60"));
    EXPECT_EQ(reply["result"], Value({rewards["xp"].toString(), rewards["gold"].toString(), rewards["materials"]}));
    EXPECT_EQ(Value({reply["status"], reply["level"], reply["level_up"], reply["xp"]}), Value({1, 2, true, 0}));
    const Value paid = server.character();
    EXPECT_EQ(paid["gold"], rewards["gold"]);
    EXPECT_EQ(paid["inventory"].keys(), rewards["materials"].toStringList());
    EXPECT_TRUE(paid["recruits"].isEmpty());

    const Value next = start("msn_1");
    EXPECT_EQ(finish(code), reply);
    EXPECT_EQ(server.character()["gold"], paid["gold"]);
    EXPECT_EQ(finish(next)["level_up"], false) << "the repeat left the next battle open";
    EXPECT_EQ(finish(code)["status"], 2);
}

TEST_F(ServerMissions, OnlyTheOpenBattleCanBeFinished)
{
    EXPECT_EQ(finish("")["status"], 2);
    const Value lost = start("msn_1");
    const Value open = start("msn_2");
    const Value before = server.character();
    EXPECT_EQ(finish(lost)["status"], 2);
    EXPECT_EQ(call("BattleSystem.finishMission", finishArguments(open).setAt(6, "[1]"))["status"], 400);
    EXPECT_EQ(call("BattleSystem.finishMission", finishArguments(open).setAt(5, "guessed"))["error"], "666");
    EXPECT_EQ(server.character(), before);

    server.setCharacter(Value::record({{"battle", before["battle"].copy().set("mode", "hunt")}}));
    EXPECT_EQ(finish(open)["status"], 2);
}

TEST_F(ServerMissions, AStartIsChecked)
{
    become(39, 3);
    const Value before = server.character();
    const std::pair<Value, const char*> cases[] = {
        {startArguments("msn_41"), "Level too low!"},
        {startArguments("stage2_1"), "no such mission"},
        {startArguments("msn_0"), "no such mission"},
        {startArguments("msn_1").setAt(4, "999"), "damaged"},
        {startArguments("msn_1").setAt(1, "msn_21"), "other enemies"},
        {sealed(startArguments("msn_1").setAt(3, "id:ene_01|hp:1|agility:0")), "other enemies"},
        {startArguments("msn_1").setAt(6, "guessed"), "session"},
    };
    for (const auto& [arguments, reason] : cases)
        EXPECT_THAT(call("BattleSystem.startMission", arguments)["result"].toString().toStdString(),
                    testing::HasSubstr(reason));
    EXPECT_EQ(play("BattleSystem.startSageScrollMiniGame", {"msn_1"})["result"], "There is no such game.");
    EXPECT_EQ(server.character(), before);
}

TEST_F(ServerMissions, APremiumMissionIsForPremiumAccounts)
{
    const Value missions = world.table("mission");
    const QStringList ids = missions.keys();
    const auto reserved =
        std::ranges::find_if(ids, [&](const QString& id) { return missions[id]["premium"].toBool(); });
    ASSERT_NE(reserved, ids.end());
    EXPECT_TRUE(start(*reserved).isText());
    server.setAccount(Value::record({{"premium", false}}));
    EXPECT_EQ(start(*reserved)["result"], "Must Premium User to play this mission!");
}

TEST_F(ServerMissions, TheDaysRunsAreSpentAtTheStart)
{
    const auto left = [&] { return play("CharacterService.getMissionRoomData")["daily"]; };
    const Value fresh = left();
    EXPECT_FALSE(fresh.has("msn_1"));
    Value code;
    for (int run = 0; run < fresh["msn_121"].toInt(); ++run)
        code = start("msn_121");
    EXPECT_EQ(start("msn_121")["status"], 2);
    EXPECT_EQ(left(), fresh.copy().set("msn_121", 0));

    server.setTime(server.time().addDays(1));
    const int points = mission("msn_121")["rewards"]["tp"].toInt();
    EXPECT_TRUE(finish(code)["result"][2].contains("tp_" + QString::number(points)));
    EXPECT_EQ(left(), fresh);
}

TEST_F(ServerMissions, ARunThatCouldNotBeginComesBackOnce)
{
    const auto left = [&] { return play("CharacterService.getMissionRoomData")["daily"]["msn_121"].toInt(); };
    const auto cancel = [&](const Value& code) { play("BattleSystem.cancelBattle", {code}); };
    const int all = left();
    for (int lost = 0; lost <= all; ++lost)
        EXPECT_TRUE(startUnheard("msn_121").isText());
    EXPECT_EQ(left(), all);

    const Value defeat = start("msn_121");
    const Value failed = start("msn_121");
    cancel(defeat);
    EXPECT_EQ(left(), all - 2);
    cancel(failed);
    cancel(failed);
    EXPECT_EQ(left(), all - 1);
    EXPECT_EQ(finish(failed)["status"], 2);

    const Value yesterdays = start("msn_121");
    server.setTime(server.time().addDays(1));
    cancel(yesterdays);
    EXPECT_EQ(left(), all);
}

TEST_F(ServerMissions, AGameCostsNoRunUntilItHasBegun)
{
    const auto runs = [&] { return server.character()["today"]["runs"]["msn_134"].toInt(); };
    const auto cancelWithoutCode = [&] { play("BattleSystem.cancelBattle"); };
    become(85, 8);
    for (const bool begins : {false, true}) {
        EXPECT_EQ(play("BattleSystem.startSageScrollMiniGame", {"msn_134"})["status"], 1);
        EXPECT_EQ(runs(), 1);
        if (begins)
            play("CharacterService.getInfo", {LocalServer::readyId, "MISSION"});
        cancelWithoutCode();
        EXPECT_EQ(runs(), begins);
    }

    const Value battle = start("msn_1");
    cancelWithoutCode();
    EXPECT_EQ(finish(battle)["status"], 1);
}

TEST_F(ServerMissions, SavedExperienceCountsUpToTheNextExam)
{
    become(17, 1, 1'000'000);
    EXPECT_EQ(finish(start("msn_1"))["level"], 20);
}

TEST_F(ServerMissions, ThePetAtOnesSideLearnsButNeverOvertakes)
{
    const Value marks = world.rules("levels")["experience"];
    const int share =
        mission("msn_21")["rewards"]["xp"].toInt() * world.rules("battle")["petExperiencePercent"].toInt() / 100;
    const int at30 = marks[29].toInt(), at40 = marks[39].toInt();
    const struct {
        int level, xp, levelAfter, xpAfter;
    } cases[] = {{30, 0, 30, share}, {30, at30 - 1, 31, share - 1}, {40, at40 - 1, 40, at40}};
    server.grant({"pet_01"});
    for (const auto& [level, xp, levelAfter, xpAfter] : cases) {
        const Value pets = server.character()["pets"];
        pets[0].set("pet_level", level).set("pet_xp", xp);
        server.setCharacter(Value::record({{"pets", pets}}));
        finish(start("msn_21"));
        const Value pet = play("CharacterService.getInfo", {1, "MISSION"})["pet_data"];
        EXPECT_EQ(Value({pet["pet_level"], pet["pet_xp"]}), Value({levelAfter, xpAfter}));
    }
    EXPECT_EQ(server.character()["pets"][1]["pet_xp"], 0);
}

TEST_F(ServerMissions, TheSquadIsShownWithoutTheDeletedAndCanBeSentHome)
{
    const int villager = server.characterId("Nib");
    server.setCharacter(Value::record({{"recruits", {"char_9999", QString("char_%1").arg(villager), "npc_3"}}}));
    const Value squad = play("CharacterService.getMissionRoomData")["recruit"];
    EXPECT_EQ(Value({squad.size(), squad[0]["id"], squad[0]["info"]["name"], squad[1]["id"]["recruiter_id"]}),
              Value({2, villager, "Nib", "npc_3"}));
    EXPECT_EQ(play("SystemLogin.getCharacterData")["recruiters"][0].size(), 2);

    play("CharacterService.removeRecruitments");
    EXPECT_TRUE(play("CharacterService.getMissionRoomData")["recruit"].isEmpty());
}

TEST_F(ServerMissions, AConsumableIsUsedUpAndAnEscapeEndsTheBattle)
{
    server.setCharacter(Value::record(
        {{"inventory", Value::record({{"item_01", 2}, {"item_02", 1}, {"item_28", 1}, {"material_01", 1}})}}));
    const Value code = start("msn_1");
    EXPECT_EQ(use("item_02")["status"], 1);
    for (const char* item : {"item_02", "item_28", "material_01", "gold_5", "item_01:0", ""})
        EXPECT_EQ(use(item)["status"], 2) << item;
    EXPECT_EQ(server.character()["battle"]["used"], Value::list({"item_02"}));

    EXPECT_EQ(use("item_01")["status"], 1);
    EXPECT_EQ(finish(code)["status"], 2);
    EXPECT_EQ(server.character()["inventory"], Value::record({{"item_01", 1}, {"item_28", 1}, {"material_01", 1}}));
}

TEST_F(ServerMissions, TheMapsOfGradeSAreForThoseOfItsLevel)
{
    become(79, 7);
    EXPECT_EQ(play("BattleSystem.getMissionSData")["result"], "Level too low!");
    become(80, 7);
    const Value reply = play("BattleSystem.getMissionSData");
    EXPECT_EQ(reply["maps_unlocked"], 1);
    EXPECT_EQ(reply["maps_total"], world.rules("grade-s")["maps"].size());
}

} // namespace
