#include "platform/data/Json.h"
#include "support/GameTest.h"

namespace {

class PvPResult : public GameTest {
protected:
    void endBattle(const QString& record) { main().openPopup("Popups.PvPBattleResult", *json::read(record.toUtf8())); }
};

TEST_F(PvPResult, TheWinnerGetsEverythingOnceAndSeesTheFirstFour)
{
    enterVillage();
    const qint64 gold = Character.gold();
    const int points = Character.character_pvp_point, ores = Character.getMaterialAmount("material_05");
    endBattle(R"({"id": "1", "trophy": "+24", "note": "It was your first today.", "level": 41, "xp": 12,
        "rewards": {"gold": 100, "xp": 50, "points": 3,
        "etc": ["material_01:3", "material_02", "material_03", "material_04", "material_05:2", "material_06"]}})");
    const QString won = "victoryMC.";
    EXPECT_TRUE(shown(won + "furtherMC.iconMc_3"));
    EXPECT_EQ(text(won + "furtherMC.iconMc_0.amountTxt"), "x3");
    EXPECT_EQ(text(won + "saysTxt"), "It was your first today.");
    EXPECT_EQ(text(won + "amountsMC.goldMc.txt"), "100");
    EXPECT_EQ(text(won + "amountsMC.xpMc.txt"), "50");
    EXPECT_EQ(text(won + "amountsMC.txt_coin"), "3");
    EXPECT_EQ(text(won + "txt_trophy"), "+24");

    click(won + "btn_claim");
    EXPECT_FALSE(screen("Popups.PvPBattleResult"));
    EXPECT_EQ(Character.gold() - gold, 100);
    EXPECT_EQ(Character.level(), 41);
    EXPECT_EQ(Character.xp(), 12) << "which the new level begins with";
    EXPECT_EQ(Character.character_pvp_point - points, 3);
    EXPECT_EQ(Character.getMaterialAmount("material_05") - ores, 2);
}

TEST_F(PvPResult, ARecordWithoutAWinnerIsADefeatThatBringsNothing)
{
    enterVillage();
    const qint64 gold = Character.gold();
    endBattle("{}");
    EXPECT_TRUE(shown("defeatMC"));
    EXPECT_FALSE(shown("victoryMC"));
    EXPECT_EQ(text("defeatMC.txt_trophy"), "0");
    click("defeatMC.btn_close");
    EXPECT_EQ(Character.gold(), gold);
}

} // namespace
