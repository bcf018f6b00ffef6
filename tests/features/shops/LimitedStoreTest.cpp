#include "features/shops/Customer.h"

using testing::Contains;

namespace {

class MysteriousMarket : public Customer {
protected:
    // On a day on which the longest chain is offered.
    void visitTheKnocks()
    {
        const Value offer = Value::record({{"chain", 0}, {"refreshes", 0}});
        enterVillage();
        server.setCharacter(Value::record({{"today", Value::record({{"date", "2026-03-10"}, {"market", offer}})}}));
        visit("LimitedStore", "panelMC.panel.");
    }

    static QString link(int index, const QString& path)
    {
        return QString("fourboxupdateleft.Item_%1.").arg(index) + path;
    }
};

TEST_F(MysteriousMarket, ALinkTakesThePlaceOfTheOneBeforeEvenInTheSet)
{
    server.grant({"skill_8801"});
    server.setCharacter(Value::record({{"equipped_skills", QStringList{"skill_8801", "skill_06"}}}));
    visitTheKnocks();
    EXPECT_TRUE(shows(link(0, "tick")));
    EXPECT_FALSE(shows(link(1, "skill.buyBtn_1")) || shows(link(1, "skill.getEmblemBtn")));
    tap(link(2, "skill.buyBtn_2"));
    EXPECT_FALSE(shown("btn_confirm"));

    EXPECT_EQ(agreeTo(link(1, "skill.buyBtn_2")), "Confirm buying Second Knock for 240 Tokens ?");
    EXPECT_EQ(tokensSpent(), 240);
    EXPECT_EQ(owned("skill_8801"), 0);
    EXPECT_FALSE(shows(link(0, "tick")));
    EXPECT_EQ(Character.character_equipped_skills, "skill_8802,skill_06");
    EXPECT_EQ(server.character()["equipped_skills"].toString(), "skill_8802,skill_06");

    agreeTo(link(0, "skill.buyBtn_2"));
    EXPECT_THAT(told(), Contains("You already know what comes of that skill."));
    Character.character_lvl = "1";
    EXPECT_TRUE(agreeTo(link(2, "skill.buyBtn_2")).contains(" Tokens ?\nYou can use it from level "));
    EXPECT_EQ(owned("skill_8803"), 1);
    EXPECT_EQ(tokensSpent(), 240 + 400);
}

TEST_F(MysteriousMarket, AFreeAccountPaysInFullAndAReplyCountsAfterClosing)
{
    server.setAccount(Value::record({{"premium", false}}));
    visitTheKnocks();
    EXPECT_FALSE(shows(link(0, "skill.buyBtn_2")));
    EXPECT_TRUE(shows(link(0, "skill.getEmblemBtn")));
    server.silent("MysteriousMarket.buyPackage");
    agreeTo(link(0, "skill.buyBtn_1"));
    tap("closeBtn");
    server.releaseHeldCalls();
    wait(100);
    EXPECT_EQ(tokensSpent(), 150);
    EXPECT_EQ(owned("skill_8801"), 1);
}

TEST_F(MysteriousMarket, ARefreshBringsAChainThatIsUnfinished)
{
    server.grant({"skill_8833"});
    visitTheKnocks();
    EXPECT_EQ(agreeTo("btn_refresh"), "Are you sure that you want to refresh the skill for 20 tokens?");
    EXPECT_EQ(tokensSpent(), 20);
    EXPECT_EQ(reads("txt_refresh_count"), "Refresh x1");
    EXPECT_FALSE(shows("fourboxupdateleft"));
    EXPECT_EQ(reads("twoboxupdateleft.Item_0.skillName"), "Long Preface");

    tap("btn_skill_list");
    EXPECT_EQ(reads("listMC.txt_ownedSkillTotal"), "1 / 5 Skills Owned");
    EXPECT_EQ(reads("listMC.skill_1.ownedTxt"), "Owned");
}

TEST_F(MysteriousMarket, NobodyPaysToReplaceAnOfferThatMidnightHasReplaced)
{
    server.setTime(QDateTime(QDate(2026, 3, 10), QTime(23, 59, 45), utc));
    enterVillage();
    visit("LimitedStore", "panelMC.panel.");
    tap("btn_refresh");
    EXPECT_TRUE(shown("btn_confirm"));
    server.setTime(QDateTime(QDate(2026, 3, 11), QTime(0, 0, 20), utc));
    wait(45'000);
    EXPECT_FALSE(shown("btn_confirm"));
}

TEST_F(MysteriousMarket, WhoeverHasEverythingIsNotAskedToComeBack)
{
    server.grant({"skill_8804", "skill_8813", "skill_8821", "skill_8833", "skill_8842"});
    visit("LimitedStore");
    EXPECT_THAT(told(), Contains("You have all that the stranger had on his strings. He has gone home."));
    EXPECT_FALSE(screen("LimitedStore"));
}

TEST_F(MysteriousMarket, AClosedOneSaysSoAndItsClockStopsAtZero)
{
    server.answer("MysteriousMarket.getPackageData", Value::record({{"status", 1}, {"end_time", 65}}));
    visit("LimitedStore", "panelMC.panel.");
    EXPECT_TRUE(shows("notopen"));
    EXPECT_EQ(reads("leftminTxt"), "1");
    wait(70'000);
    EXPECT_EQ(reads("leftdayTxt") + reads("lefthourTxt") + reads("leftminTxt"), "000");
}

} // namespace
