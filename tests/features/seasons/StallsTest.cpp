#include "features/seasons/PetFrenzy.h"
#include "support/GameTest.h"

namespace {

class SkillShops : public GameTest {
protected:
    static QString buyButton(int row, bool isPremium)
    {
        return QString("panelMC.contentMC.Item_%1.skill.buyBtn_%2.buyBtn").arg(row).arg(isPremium ? 2 : 1);
    }

    void buy(int row, const QString& question)
    {
        click(buyButton(row, Character.isPremium()));
        wait(500);
        EXPECT_EQ(text("txtMc.txt"), question);
        click("btn_confirm");
        wait(500);
        if (screen("GetReward"))
            click("btn_confirm");
        EXPECT_EQ(text("panelMC.tokenTxt"), server.account()["tokens"].toString());
    }
};

TEST_F(SkillShops, TheSecondSkillTakesTheFirstOnesPlaceInTheSet)
{
    server.grant({"skill_602"});
    server.setCharacter(Value::record({{"equipped_skills", {"skill_602", "skill_06"}}}));
    enterVillage();
    open("SummerTraining");
    EXPECT_FALSE(shown(buyButton(0, true)) || shown(buyButton(1, false)));
    buy(1, "Confirm buying Red-Eye Flight for 1800 tokens?");
    EXPECT_EQ(Character.character_skill_set, "skill_609,skill_06");
    EXPECT_EQ(server.character()["equipped_skills"].toString(), Character.character_skill_set);
    EXPECT_TRUE(shown("panelMC.contentMC.Item_1.tick") && shown(buyButton(0, true)));
    click("panelMC.btnClose");

    open("YinYangTraining");
    buy(1, "Confirm buying Fairer Shares for 1800 tokens ?");
    EXPECT_TRUE(shown("panelMC.contentMC.Item_0.tick"));
    EXPECT_FALSE(shown(buyButton(0, true)));
}

TEST_F(SkillShops, AFreeAccountPaysItsOwnPriceOrNothing)
{
    server.setAccount(Value::record({{"premium", false}, {"tokens", 2000}}));
    enterVillage();
    open("HalloweenTraining");
    EXPECT_FALSE(shown(buyButton(0, true)));
    buy(0, "Confirm buying Lantern Parade for 1500 tokens?");
    EXPECT_EQ(server.calls("HalloweenEvent2025.buySkill")[0].size(), 2);
    EXPECT_TRUE(Character.hasSkill("skill_603"));
    click("panelMC.btnClose");

    open("SummerTraining");
    buy(0, "Confirm buying Night Flight for 1500 tokens?");
    EXPECT_THAT(told(), testing::ElementsAre("You don't have enough tokens."));
    EXPECT_EQ(Character.account_tokens, 500);
    EXPECT_FALSE(Character.hasSkill("skill_602"));
}

using SeasonsStalls = GameTest;

TEST_F(SeasonsStalls, CoverTheirMenuAndGiveItBack)
{
    enterVillage();
    const std::pair<const char*, QStringList> menus[]{{"HalloweenMenu", {"btn_gacha", "btn_training"}},
                                                      {"SummerMenu", {"btn_gacha", "btn_training"}},
                                                      {"IndependenceMenu", {"gachaBtn", "spendingBtn"}},
                                                      {"YinYangMenu", {"trainingBtn"}},
                                                      {"ChristmasMenu", {"btn_gacha"}}};
    for (const auto& [name, links] : menus) {
        open(name);
        const Clip menu = screen(name)["panelMC.menuMC"];
        for (const QString& link : links) {
            click(menu[link]);
            EXPECT_FALSE(canClick("panelMC.menuMC." + link)) << name;
            click("panelMC.btnClose");
        }
        click(menu["btn_close"]);
    }
    EXPECT_TRUE(shown("btn_EventMenu"));
}

using SpendingTrack = GameTest;

TEST_F(SpendingTrack, TwoClaimsAtOnceEachBringTheirOwnRewardInFull)
{
    server.setCharacter(Value::record({{"tokens_spent", 500}}));
    enterVillage();
    open("IndependenceSpending");
    EXPECT_EQ(text("panelMC.tokenTxt"), "500");
    EXPECT_TRUE(shown("panelMC.IconMc_3.IconMc.lockMC"));
    const int silver = Character.getMaterialAmount("material_03");
    server.silent("IndependenceEvent2025.claimSpendingRewards");
    click("panelMC.IconMc_1.claimBtn");
    click("panelMC.IconMc_2.claimBtn");
    server.releaseHeldCalls();
    wait(500);
    EXPECT_EQ(Character.getMaterialAmount("material_2197"), 10);
    EXPECT_EQ(Character.getMaterialAmount("material_03"), silver + 10);
    EXPECT_EQ(server.character()["inventory"]["material_03"], silver + 10);
    EXPECT_TRUE(shown("panelMC.IconMc_1.IconMc.tickMC") && shown("panelMC.IconMc_2.IconMc.tickMC"));
    EXPECT_TRUE(shown("panelMC.IconMc_0.claimBtn"));
}

TEST_F(SpendingTrack, TellsWhatHasComeInPlaceOfASkillThatIsKnown)
{
    server.grant({"skill_605"});
    server.setCharacter(Value::record({{"tokens_spent", 10000}}));
    enterVillage();
    open("IndependenceSpending");
    const qint64 gold = Character.gold();
    click("panelMC.IconMc_12.claimBtn");
    EXPECT_GT(Character.gold(), gold);
    EXPECT_EQ(server.character()["gold"].toInt64(), Character.gold());
}

class SlimeGame : public GameTest {
protected:
    void begin()
    {
        enterVillage();
        QString code;
        main().service("ChristmasEvent2025.startMinigame", asPlayer(),
                       [&](const Value& reply) { code = reply["code"].toString(); });
        settle();
        showScreen<PetFrenzy>(main().loader, main(),
                              PetFrenzy::Menu{code, [this](int left) { energy = left; }, [this] { isBack = true; }});
    }
    std::vector<Clip> slimes() { return at("panelMC.field").children(); }

    int energy = -1;
    bool isBack = false;
};

TEST_F(SlimeGame, TapsScoreForAMinuteAndTheServerPaysByRank)
{
    begin();
    EXPECT_EQ(text("panelMC.timer"), "60s");
    for (int second = 0; second < 11; ++second) {
        const Clip foremost = slimes().back();
        click(foremost["body"]);
        click(foremost["body"]);
        wait(1000);
        EXPECT_FALSE(foremost.parent());
    }
    EXPECT_EQ(text("panelMC.t.t.t"), "22");
    server.setTime(server.time().addSecs(60));
    wait(48'900);
    EXPECT_EQ(slimes().size(), 16u); // twelve chains have filled the pond
    EXPECT_FALSE(shown("panelMC.winPopupMC"));
    wait(200);
    EXPECT_EQ(text("panelMC.timer"), "0s");
    EXPECT_EQ(at("panelMC.winPopupMC.rankMC").currentLabel(), "d");
    EXPECT_EQ(Character.getMaterialAmount("material_2231"), 1);
    EXPECT_EQ(energy, 7);
    click("panelMC.winPopupMC.btn_claim");
    EXPECT_TRUE(isBack);
    EXPECT_FALSE(screen("PetFrenzy"));
}

TEST_F(SlimeGame, AFinishThatFailsSaysSoAndGivesTheMenuBack)
{
    server.refuse("ChristmasEvent2025.finishMinigame", "The pond has thawed.");
    begin();
    wait(60'100);
    EXPECT_THAT(told(), testing::ElementsAre("The pond has thawed."));
    EXPECT_TRUE(isBack);
    EXPECT_EQ(energy, -1);
    EXPECT_FALSE(screen("PetFrenzy"));
}

TEST_F(SlimeGame, AFinishThatNeverArrivedIsToldAgain)
{
    const QString finish = "ChristmasEvent2025.finishMinigame";
    begin();
    wait(59'000);
    server.setTime(server.time().addSecs(60));
    server.breakConnection(finish);
    server.silent("SystemLogin.getAllCharacters");
    wait(1100);
    server.restoreAll();
    server.releaseHeldCalls();
    settle();
    EXPECT_TRUE(shown("panelMC.winPopupMC"));
    EXPECT_EQ(energy, 7);
}

TEST(SlimeRanks, ChangeJustPastTheirBounds)
{
    QString ranks;
    for (const int score : {0, 20, 21, 40, 41, 60, 61, 80, 81, 120, 121})
        ranks += PetFrenzy::getRank(score);
    EXPECT_EQ(ranks, "EEDDCCBBAAS");
}

} // namespace
