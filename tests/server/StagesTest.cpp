// What the maps of grade S, the headquarters and the scroll of wisdom say to a game that cheats.
#include "server/ServerTest.h"

namespace {

using ServerStages = ServerTest;

TEST_F(ServerStages, WhatMakesNoSenseIsRefusedAndCostsNothing)
{
    server.setCharacter(Value::record({{"level", 80}, {"elements", {1, 0, 0}}}));
    server.grant({"material_2110:4", "essential_10:1"});
    // The energy is dated to the server's present time, so none can have come back through waiting
    // when the cases run.
    const Value tired = Value::record({{"amount", 10}, {"since", server.time().toSecsSinceEpoch()}});
    server.setCharacter(Value::record({{"energy", Value::record({{"grade_s", tired}})}}));
    // Character and account go into one Value, so that one comparison at the end covers both.
    const Value before{server.character(), server.account()};

    const QString buy = "BattleSystem.buyRamenMissionS", exchange = "JusticeBadgeEvent2024.exchange";
    // Each row holds a method and its two arguments; an empty Value stands where there is nothing
    // to say, and it is sent along. Two thousand million is still a valid 32-bit count, but at any
    // price above 1 the total passes 2147483647, and a sum that wrapped round could look cheap.
    const std::tuple<QString, Value, Value> cases[]{
        {"BattleSystem.getMissionSData", 0, {}},
        {"BattleSystem.getMissionSData", -1, {}},
        {"BattleSystem.getMissionSData", 2, {}},
        {"BattleSystem.refillRamenMissionS", "material_900", {}},
        {"BattleSystem.refillRamenMissionS", "material_2110", {}},
        {buy, "material_899", 0},
        {buy, "material_899", -3},
        {buy, "material_899", 100'000},
        {buy, "material_900", 2'000'000'000},
        {buy, "wpn_01", 1},
        {"DailyReward.getRewardMissionGradeS", {}, {}},
        {exchange, 0, {}},
        {exchange, -3, {}},
        {exchange, 4, {}},
        {exchange, 5, {}},
        {"ScrollOfWisdom.claimSkill", 0, {}},
        {"ScrollOfWisdom.claimSkill", 2, {}},
        {"ScrollOfWisdom.claimSkill", 6, {}},
        {"RedeemCode.redeem", "", {}},
    };
    for (const auto& [method, first, second] : cases)
        EXPECT_EQ(play(method, {first, second})["status"], 2)
            << Value({method, first, second}).toString().toStdString();
    // The amount arrives as text, so it can also be empty, a lone point, a fraction or a number
    // like 1e300 that no integer type holds.
    for (const char* typed : {"", ".", "0.9", "-5", "20001", "1e300"})
        EXPECT_EQ(call("CharacterService.convertTokensToGold", {sessionKey, LocalServer::readyId, typed})["status"], 2)
            << typed;
    // Compared once after all the calls: a change is noticed here, but not which call made it.
    EXPECT_EQ(Value({server.character(), server.account()}), before);
}

} // namespace
