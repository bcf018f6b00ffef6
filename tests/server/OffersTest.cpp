#include "server/ServerTest.h"

namespace {

using Offers = ServerTest;

TEST_F(Offers, WhatIsNotOnOfferIsRefusedAndCostsNothing)
{
    server.grant({"material_2063:2"});
    const Value offer = play("MysteriousMarket.getPackageData")["items"];
    const Value character = server.character(), account = server.account();
    const std::pair<const char*, Value> refusals[]{
        {"a link out of turn", play("MysteriousMarket.buyPackage", {offer[1]["code"]})},
        {"a skill of the academy", play("MysteriousMarket.buyPackage", {"skill_542"})},
        {"no deal", play("SpecialDeals.buy", {99})},
        {"no entry", play("PackageEvent.buyDesignContest", {"wpn_8801"})},
        {"no costume", play("ExoticPackage.buy", {"ghost"})},
        {"no exchange", play("RedeemTicket.exchange", {"xp", 1})},
        {"fewer than none", play("RedeemTicket.exchange", {"gold", -1})},
        {"more than owned", play("RedeemTicket.exchange", {"gold", 3})},
        {"two for one pet", play("RedeemTicket.exchange", {"pet", 2})},
        {"no colour", play("RedeemTicket.exchange", {"dragon_ball", 1, "material_01"})},
    };
    for (const auto& [what, reply] : refusals)
        EXPECT_EQ(reply["status"], 2) << what;
    EXPECT_TRUE(post("/clan/player/buy-onigiri/0").has("errorMessage")) << "no log-in";
    EXPECT_EQ(server.character(), character);
    EXPECT_EQ(server.account(), account);
}

TEST_F(Offers, APetIsExchangedOnlyForWhoMayKeepIt)
{
    server.grant({"material_2063:2"});
    const auto exchange = [this](int level, int rank) {
        server.setCharacter(Value::record({{"level", level}, {"rank", rank}}));
        return play("RedeemTicket.exchange", {"pet", 1})["result"].toString();
    };
    EXPECT_EQ(exchange(19, 1), "This pet follows nobody below level 20.");
    EXPECT_EQ(server.character()["inventory"]["material_2063"], 2);
    EXPECT_EQ(exchange(19, 3), "");
    EXPECT_EQ(exchange(20, 1), "");
}

TEST_F(Offers, DealsChangeOnMondayAndTheMarketEveryDay)
{
    const auto dealsOn = [&](int day) {
        server.setTime(QDate(2026, 3, day).startOfDay(utc));
        return play("SpecialDeals.getDeals")["deals"];
    };
    const Value deals = dealsOn(9), chain = play("MysteriousMarket.getPackageData")["items"];
    EXPECT_EQ(dealsOn(15), deals);
    EXPECT_NE(play("MysteriousMarket.getPackageData")["items"], chain);

    dealsOn(16);
    for (const Value& deal : deals)
        EXPECT_EQ(play("SpecialDeals.buy", {deal["id"]})["status"], deal["end"] == "Until 15 March" ? 2 : 1);
}

TEST_F(Offers, ADealThatNamesItsEndIsGoneForWeeks)
{
    constexpr int leastWeeksAway = 2;
    QHash<int, int> lastWeeks;
    for (int week = 0; week < 52; ++week) {
        server.setTime(QDate(2026, 1, 5).addDays(7 * week).startOfDay(utc));
        for (const Value& deal : play("SpecialDeals.getDeals")["deals"]) {
            const int id = deal["id"].toInt();
            if (deal["end"].toString().startsWith("Until")) {
                EXPECT_GT(week - lastWeeks.value(id, -10), leastWeeksAway) << id;
            }
            lastWeeks[id] = week;
        }
    }
}

TEST_F(Offers, ACostumeComesWholeOrNotAtAllAndItsHairOnlyOnce)
{
    EXPECT_TRUE(play("ExoticPackage.buy", {"monolith"})["rewards"].contains("hair_8808_0"));
    const qint64 tokens = server.account()["tokens"].toInt64();
    const Value again = play("ExoticPackage.buy", {"monolith"})["rewards"];
    EXPECT_TRUE(again.contains("set_8808_0"));
    EXPECT_FALSE(again.contains("hair_8808_0"));
    EXPECT_TRUE(again.contains("gold_780")) << "which is what the hair is worth";
    EXPECT_EQ(tokens - server.account()["tokens"].toInt64(), 1050);

    server.grant({"hair_10_0", "skill_606"});
    EXPECT_EQ(play("ThanksGivingEvent2025.buyPackage")["rewards"],
              Value({"gold_540", "set_02_0", "back_03", "wpn_58", "gold_4800"}));

    server.grant({"wpn_02:1000"});
    const Value character = server.character(), account = server.account();
    EXPECT_EQ(play("ExoticPackage.buy", {"firebeast"})["result"], "Your bag has no room for that.");
    EXPECT_EQ(server.character(), character);
    EXPECT_EQ(server.account(), account);
}

} // namespace
