#include "features/sages/Sages.h"
#include "Storage/SenjutsuInfo.h"
#include "server/World.h"
#include "support/GameTest.h"

namespace {

using testing::Contains;

class Sages : public GameTest {
protected:
    void enterWith(const QString& mode, const Value& levels, const QStringList& equipped = {})
    {
        server.setCharacter(Value::record({{"level", 85},
                                           {"rank", 8},
                                           {"gold", 2'500'000},
                                           {"ss", 375},
                                           {"senjutsu", mode},
                                           {"senjutsu_skills", levels},
                                           {"equipped_senjutsu_skills", equipped}}));
        enterVillage();
    }

    // The first of the toad's skills is passive.
    void openBeads()
    {
        Value levels = Value::record();
        for (const char* id : {"skill_3001", "skill_3002", "skill_3003", "skill_3004", "skill_3005", "skill_3500"})
            levels.set(id, 5);
        enterWith("toad", levels, {"skill_3002", "skill_3003", "skill_3004"});
        click("btn_SenjutsuProfile");
    }

    void confirmAfter(const QString& button)
    {
        click(button);
        wait(500);
        question = text("txtMc.txt");
        click("btn_confirm");
    }

    static QString row(int place, const QString& part)
    {
        return QString("panelMC.equipMC.learnedSenjutsu_%1.%2").arg(place).arg(part);
    }

    QString question;
};

TEST_F(Sages, AModeIsLearnedAndItsFirstSkillsGrown)
{
    enterWith("", Value::record());
    click("btn_Scroll_Senjutsu");
    EXPECT_TRUE(shown("upgradeLock"));
    click("btn_SenjutsuShop");
    click("introMC.btnEnter");
    EXPECT_FALSE(shown("pickerMC.btn_prev"));
    click("pickerMC.btn_next");
    click("pickerMC.stone_2");
    confirmAfter("typeMC.btnLearn");
    EXPECT_EQ(question, "Are you sure you want to use 2,000,000 Gold to learn Nature Sage Mode? You can only learn 1 "
                        "Sage Mode at a time.");
    EXPECT_EQ(text("typeMC.goldTxt"), "500000");
    EXPECT_EQ(server.character()["gold"], 500'000);
    EXPECT_EQ(text("typeMC.txtLearnedDesc"), "Learned");
    EXPECT_THAT(Character.character_senjutsu_skills.split(','), Contains("skill_3000:1")); // which came with it
    click("typeMC.btnClose");
    click("pickerMC.stone_0");
    EXPECT_EQ(text("typeMC.txtLearnedDesc"), "Reset your Sage Mode to learn this one");
    click("typeMC.btnClose");
    click("pickerMC.btnClose");

    // With nothing to equip, the screen is its tree, and closing the tree closes it.
    click("btn_SenjutsuProfile");
    click("panelMC.btnClose");
    EXPECT_FALSE(screen("SenjutsuProfile"));
    EXPECT_TRUE(server.calls("SenjutsuService.equipSkill").empty());

    click("btn_SenjutsuProfile");
    EXPECT_EQ(text("panelMC.txtTitle"), "Nature Sage");
    EXPECT_FALSE(shown("panelMC.treeMC.tree.skill_1.addBtn"));
    click("panelMC.treeMC.tree.skill_0.addBtn");
    click("sheet.upgradeMC.btnTrainMax");
    EXPECT_EQ(text("sheet.upgradeMC.priceTxt"), "190 SS");
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_EQ(text("panelMC.treeMC.txtSs"), "185");
    EXPECT_TRUE(canClick("panelMC.treeMC.tree.skill_1.addBtn"));
    EXPECT_THAT(Character.character_senjutsu_skills.split(','), Contains("sen_801501:5"));

    click("panelMC.btnClose");
    click("panelMC.equipMC.tagOther");
    EXPECT_EQ(text(row(0, "txtSkillEquipped")), "Passive");
}

TEST_F(Sages, TheBeadsTakeWhatTheLevelAllowsOutlastAVisitToTheTreeAndAreSavedOnClosing)
{
    openBeads();
    EXPECT_EQ(text(row(0, "txtSkillEquipped")), "Passive");
    EXPECT_FALSE(shown(row(0, "btnEquip")));
    click(row(4, "btnEquip"));
    click("panelMC.equipMC.tagOther");
    click(row(0, "btnEquip"));
    EXPECT_TRUE(shown(row(0, "btnEquip"))); // a fifth
    click("panelMC.equipMC.btnClearSkill_0");
    click(row(0, "btnEquip"));
    EXPECT_EQ(text(row(0, "txtSkillEquipped")), "Equipped");

    click("panelMC.equipMC.tagMode");
    EXPECT_FALSE(shown("panelMC.treeMC"));
    click("panelMC.equipMC.tagMode");
    EXPECT_TRUE(shown("panelMC.treeMC"));
    click("panelMC.btnClose");
    click("panelMC.btnClose");
    EXPECT_FALSE(screen("SenjutsuProfile"));
    EXPECT_EQ(server.character()["equipped_senjutsu_skills"].toString(), "skill_3003,skill_3004,skill_3005,skill_3500");
}

TEST_F(Sages, ThePedlarSellsEachJarOnceAndItsSkillCanBeStrung)
{
    enterWith("", Value::record({{"skill_3501", 1}})); // still small
    const int tokens = Character.account_tokens;
    click("btn_Scroll_Senjutsu");
    click("btn_SenjutsuSkillShop");
    EXPECT_EQ(text("jar_1.sale.txt"), "300");
    click("jar_2");
    EXPECT_EQ(text("panelMC.txtName"), "Peat Fire");
    confirmAfter("panelMC.btnBuy");
    EXPECT_EQ(question, "Do you want to buy Peat Fire for 280 tokens?");
    EXPECT_EQ(text("txt_token"), QString::number(tokens - 280));
    EXPECT_EQ(server.account()["tokens"], tokens - 280);
    EXPECT_FALSE(shown("panelMC.btnBuy"));
    EXPECT_FALSE(shown("jar_2.sale.txt"));

    click("btn_next");
    click("jar_9");
    server.refuse("SenjutsuSkillShop.buy", "The pedlar has no such jar.");
    confirmAfter("panelMC.btnBuy");
    EXPECT_THAT(told(), Contains("The pedlar has no such jar."));
    EXPECT_TRUE(shown("panelMC.btnBuy"));
    EXPECT_EQ(Character.account_tokens, tokens - 280);
    click("panelMC.btnClose");

    click("btn_SenjutsuProfile");
    EXPECT_EQ(text(row(1, "txtLevel")), "10");
    click(row(1, "btnEquip"));
    click("panelMC.btnClose");
    EXPECT_EQ(server.character()["equipped_senjutsu_skills"].toString(), "skill_3502");
}

TEST_F(Sages, WhatWasStrungOutlastsALostReply)
{
    openBeads();
    click("panelMC.equipMC.btnClearSkill_0");
    click("panelMC.equipMC.tagMode");
    server.loseReply("SenjutsuService.upgradeSkill");
    click("panelMC.treeMC.tree.skill_0.addBtn");
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_EQ(text("panelMC.treeMC.tree.skill_0.skillLvTxt"), "Lv. 6/10");
    server.breakConnection("SenjutsuService.getSenjutsuSkills");
    click("panelMC.btnClose");
    click("panelMC.btnClose");
    EXPECT_EQ(server.character()["equipped_senjutsu_skills"].toString(), "skill_3003,skill_3004");
}

TEST_F(Sages, ARefusedSaveKeepsTheScreenOpenButADeadLineHoldsNobody)
{
    openBeads();
    server.refuse("SenjutsuService.equipSkill", "Not now.");
    click("panelMC.btnClose");
    click("panelMC.btnClose");
    EXPECT_THAT(told(), Contains("Not now."));
    server.breakConnection("SenjutsuService.equipSkill");
    click("panelMC.btnClose");
    confirmAfter("panelMC.btnClose");
    EXPECT_FALSE(screen("SenjutsuProfile"));
}

TEST_F(Sages, TheBeadsAreKnownBeforeATrainingBegins)
{
    openBeads();
    for (const char* button : {"equipMC.btnClearSkill_0", "equipMC.tagMode", "treeMC.btnTraining"})
        click(QString("panelMC.") + button);
    EXPECT_TRUE(screen("MissionRoom"));
    EXPECT_EQ(server.character()["equipped_senjutsu_skills"].toString(), "skill_3003,skill_3004");
}

TEST_F(Sages, AfterAResetAboveTheShopItsPageOffersTheModeAgain)
{
    server.grant({"essential_11:5"});
    enterWith("toad", Value::record({{"skill_3001", 3}}));
    open("SenjutsuShop");
    click("introMC.btnEnter");
    click("pickerMC.stone_1");
    click("typeMC.btnReset");
    click("secretMc.skill_1");
    click("panelMC.btn_resetemblem");
    type("confirmationMc.txt_reset", "RESET");
    click("confirmationMc.btn_confirm");
    EXPECT_TRUE(shown("typeMC.btnLearn"));
    EXPECT_FALSE(shown("typeMC.txtLearnedDesc"));
}

TEST_F(Sages, TheReadySageHasATreeLeftToGrow)
{
    enterVillageAs("Bittern");
    click("btn_Scroll_Senjutsu");
    click("btn_upgrade");
    EXPECT_FALSE(shown("panelMC.treeMC.tree.skill_9.addBtn"));
    click("panelMC.treeMC.tree.skill_8.addBtn");
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_TRUE(canClick("panelMC.treeMC.tree.skill_9.addBtn"));
}

TEST_F(Sages, OneUpgradeIsBoughtAtATime)
{
    enterWith("toad", Value::record());
    open("Popups.Scroll_Senjutsu");
    click("btn_upgrade");
    server.silent("SenjutsuService.upgradeSkill");
    click("panelMC.treeMC.tree.skill_0.addBtn");
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_FALSE(canClick("btn_confirm"));
    EXPECT_FALSE(canClick("sheet.upgradeMC.btnTrain"));
}

TEST_F(Sages, EachPackGivesWhatItsQuestionNames)
{
    enterWith("toad", Value::record());
    click("btn_SenjutsuProfile");
    click("panelMC.treeMC.btnConvert");
    click("panelMC.convertBtn");
    EXPECT_THAT(told(), Contains("Select a package before convert"));
    for (int pack = 0; pack < 4; ++pack) {
        const int points = Character.character_ss, tokens = Character.account_tokens;
        click("panelMC.p" + QString::number(pack));
        confirmAfter("panelMC.convertBtn");
        EXPECT_EQ(question, QString("Are you sure want to buy %1 SS for %2 tokens")
                                .arg(Character.character_ss - points)
                                .arg(tokens - Character.account_tokens));
    }
    EXPECT_EQ(text("panelMC.pointsTxt"), server.character()["ss"].toString());
}

TEST(SageTrees, HangTogetherOnTheServerAsTheyDoInTheGame)
{
    const Value shapes = server::World(inContent("server")).rules("training")["sages"]["links"];
    for (const char* mode : {"toad", "snake", "slug", "shark", "monkey", "wood", "kyubi", "fire"}) {
        const std::vector<TreeSkill> tree = sageTree(mode);
        const Value shape = shapes[mode].orElse(shapes["usual"]);
        ASSERT_EQ(shape.size(), std::ssize(tree)) << mode;
        for (int place = 0; place < shape.size(); ++place) {
            const Value parents = shape[place];
            QStringList links;
            for (const Value& parent : parents)
                links << tree.at(size_t(parent.toInt() - 1)).id;
            EXPECT_EQ(links, tree[size_t(place)].links) << mode << place;
        }
    }
}

TEST(SageCatalogue, AnswersForOlderNewerAndUnknownModes)
{
    using namespace SenjutsuInfo;
    EXPECT_EQ(displayName("storm"), "Storm Sage Mode");
    EXPECT_EQ(displayName({}), "");
    EXPECT_TRUE(released("slug"));
    EXPECT_FALSE(released("storm"));
    EXPECT_TRUE(isSenjutsuType("fire"));
    EXPECT_FALSE(isSenjutsuType("other"));
}

} // namespace
