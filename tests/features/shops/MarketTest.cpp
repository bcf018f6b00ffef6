#include "app/kit/ToolTip.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

Value recipe(const QString& item, const QStringList& parts = {}, const Value& counts = Value::list())
{
    return Value::record({{"item", item}, {"requirements", Value::record({{"materials", parts}, {"qty", counts}})}});
}

class MarketTest : public GameTest {
protected:
    void visit(const QString& market, const Value& recipes = {})
    {
        if (recipes.isList())
            for (const char* method : {"MaterialMarket.getItems", "HuntingHouse.getItems"})
                answer(method, Value::record({{"status", 1}, {"items", recipes}}));
        enterVillage();
        open("Panels." + market);
    }

    void tap(const QString& path)
    {
        click(path);
        wait(200);
    }

    QString amounts(int slot, int cell)
    {
        const QString path = QString("item_%1.requirements.item_%2.").arg(slot).arg(cell);
        return text(path + "txt1") + '/' + text(path + "txt2");
    }

    bool isReady(int slot)
    {
        const Clip art = screens().front().numbered("item_", slot);
        EXPECT_EQ(art["statusMC"].currentFrame(), art["forgeBtn"].isVisible() ? 1 : 2);
        return art["forgeBtn"].isShown();
    }
};

TEST_F(MarketTest, TheMaterialMarketAsksAndThenForges)
{
    enterVillage();
    tap("btn_Scroll_Hunting");
    tap("btn_MaterialMarket");
    tap("mcMaterial");
    EXPECT_EQ(amounts(0, 0), "40/5");
    tap("item_0.forgeBtn");
    EXPECT_EQ(text("txtMc.txt"), "Are you sure want to forge Copper Ore ?");
    tap("btn_close");
    EXPECT_THAT(server.calls("MaterialMarket.forgeItem"), ElementsAre());

    tap("item_0.forgeBtn");
    tap("btn_confirm");
    EXPECT_EQ(amounts(0, 0), "35/5");
    EXPECT_EQ(amounts(1, 0), "26/5");
    for (const char* id : {"material_01", "material_02", "material_13"})
        EXPECT_EQ(server.character()["inventory"][id], Character.ownedCount(id)) << id;

    server.refuse("MaterialMarket.forgeItem", "The fire is out.");
    tap("item_0.forgeBtn");
    tap("btn_confirm");
    EXPECT_TRUE(screen("GetNotice"));
    EXPECT_THAT(told(), ElementsAre("The fire is out."));
    EXPECT_EQ(amounts(0, 0), "35/5");
}

TEST_F(MarketTest, ARecipeIsReadyWhenAllIsThereEvenWhatHasNoCell)
{
    Value ones = Value::list();
    for (int each = 0; each < 11; ++each)
        ones.push(1);
    visit("MaterialMarket", {recipe("wpn_03", {"material_04", "skill_01", "wpn_20"}, {8, 1, 1}),
                             recipe("wpn_04", {"material_04"}, Value::list({9})),
                             recipe("wpn_05", QStringList(10, "material_01") << "skill_601", ones), recipe("wpn_06")});
    EXPECT_TRUE(isReady(0));
    EXPECT_EQ(text("item_0.ownedTxt"), "Owned");
    EXPECT_EQ(text("item_0.endTxt"), "Unavailable");
    EXPECT_FALSE(isReady(1));
    EXPECT_EQ(amounts(1, 0), "8/9");
    EXPECT_FALSE(isReady(2));

    tap("nextPageBtn");
    tap("mcWeapon"); // it is selected already
    EXPECT_EQ(text("pageTxt"), "2/2");
    EXPECT_TRUE(isReady(0));
    EXPECT_FALSE(shown("item_1"));
    EXPECT_FALSE(shown("item_0.requirements"));
}

TEST_F(MarketTest, TabsAndArrowsRestAfterADrawing)
{
    visit("MaterialMarket");
    click("mcMaterial");
    click("nextPageBtn");
    click("mcPet");
    EXPECT_EQ(text("pageTxt"), "1/2");
    EXPECT_EQ(at("mcMaterial").currentFrame(), 1);
    wait(100);
    click("nextPageBtn");
    EXPECT_EQ(text("pageTxt"), "2/2");
}

TEST_F(MarketTest, OnlyTheMaterialMarketMindsGenderAndOwnedSkills)
{
    for (const bool isHunting : {false, true}) {
        visit(isHunting ? "HuntingMarket" : "MaterialMarket",
              {recipe("set_02_1"), recipe("set_02_0"), recipe("skill_01")});
        tap("mcSet");
        EXPECT_EQ(shown("item_1"), isHunting);
        tap("mcSkill");
        EXPECT_EQ(isReady(0), isHunting);
        tap("btn_close");
    }
}

TEST_F(MarketTest, TheHuntersForgeAtOnceAndWhatTheyTakeComesOff)
{
    server.grant({"back_14:2", "material_64:4"});
    server.setCharacter(Value::record({{"wears", server.character()["wears"].set("back_item", "back_14")}}));
    visit("HuntingMarket");
    tap("mcBackItem");
    tap("item_1.forgeBtn");
    EXPECT_EQ(text("item_1.ownedTxt"), "Owned");
    EXPECT_EQ(amounts(1, 0), "1/1");
    EXPECT_FALSE(isReady(1));
    EXPECT_EQ(Character.character_back_item, "back_01");
    EXPECT_EQ(server.character()["wears"]["back_item"], "back_01");

    tap("mcPet");
    hover("item_0.iconMc");
    EXPECT_TRUE(main().tooltip().clip["label_txt"].text().contains("(Pet)\n\nLevel 20\n\n"));
    hover("btn_close");
    EXPECT_FALSE(main().tooltip().clip.isShown());
}

TEST_F(MarketTest, TheClanForgeTakesNoClothes)
{
    server.grant({"set_05_0", "accessory_02"});
    for (const bool isClan : {false, true}) {
        visit(isClan ? "ClanItemUpgrade" : "MaterialMarket", {recipe("wpn_03", {"set_05_0", "accessory_02"}, {1, 1}),
                                                              recipe("wpn_04", {"skill_01"}, Value::list({1}))});
        EXPECT_EQ(amounts(0, 0), isClan ? "0/1" : "1/1");
        EXPECT_EQ(isReady(0), !isClan);
        EXPECT_TRUE(isReady(1));
    }
}

TEST_F(MarketTest, AForgeWhoseReplyIsLostShowsAllTheSame)
{
    server.grant({"back_14", "material_64:4"});
    server.setCharacter(Value::record({{"wears", server.character()["wears"].set("back_item", "back_14")}}));
    visit("HuntingMarket");
    server.loseReply("HuntingHouse.forgeItem");
    tap("mcBackItem");
    click("item_1.forgeBtn");
    wait(1000);
    EXPECT_EQ(text("item_1.ownedTxt"), "Owned");
    EXPECT_EQ(amounts(1, 0), "0/1");
    EXPECT_EQ(Character.character_back_item, "back_01") << "the forge has the other";
}

TEST_F(MarketTest, WithoutACatalogueOneStandsEmptyAndTheOtherCloses)
{
    server.refuse("MaterialMarket.getItems", "Low tide.");
    server.refuse("HuntingHouse.getItems", "Gone hunting.");
    visit("MaterialMarket");
    EXPECT_THAT(told(), ElementsAre("Low tide."));
    screen("GetNotice").owner()->destroy();
    tap("mcPet");
    EXPECT_EQ(at("mcPet").currentFrame(), 3);
    tap("btn_close");

    open("Panels.HuntingMarket");
    EXPECT_THAT(told(), ElementsAre("Gone hunting."));
    EXPECT_FALSE(screen("HuntingMarket"));
    EXPECT_TRUE(shown("btn_Scroll_Shop"));
}

} // namespace
