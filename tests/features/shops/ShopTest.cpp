#include "Storage/GameData.h"
#include "Storage/Library.h"
#include "app/kit/ToolTip.h"
#include "features/shops/Ware.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

const QString buyItem = "CharacterService.buyItem";

class ShopTest : public GameTest {
protected:
    ShopTest() { enterVillage(); }

    // The item shop with these as its weapons.
    void openWith(const QStringList& ids)
    {
        GameData.get("shop")["normal"].set("weapons", ids);
        open("Panels.Shop");
    }

    QStringList buyButtons(const QString& slot)
    {
        QStringList names;
        for (const QString currency : {"merit", "prestige", "pvp", "token", "gold"})
            if (shown(slot + ".btn_buy_" + currency))
                names << currency;
        return names;
    }

    QString tooltipOf(const QString& slot)
    {
        hover(slot + ".clickMask");
        return main().tooltip().clip["label_txt"].text();
    }

    void expectTheServersBalances()
    {
        const Value saved = server.character();
        EXPECT_EQ(saved["gold"], Character.gold());
        EXPECT_EQ(saved["prestige"], Character.prestige());
        EXPECT_EQ(saved["merit"], Character.character_merit);
        EXPECT_EQ(saved["pvp_points"], Character.character_pvp_point);
        EXPECT_EQ(server.account()["tokens"], Character.account_tokens);
    }
};

TEST_F(ShopTest, FromTheVillageToAPurchaseAndBack)
{
    click("btn_Scroll_Shop");
    click("btn_Shop");
    EXPECT_FALSE(screen("Scroll_Shop"));
    EXPECT_FALSE(shown("btn_Scroll_Shop"));
    EXPECT_FALSE(shown("mcSkill"));

    const Value food = Library.getItemInfo("item_02");
    const qint64 gold = Character.gold(), total = 11 * food["item_price_gold"].toInt();
    click("mcItems");
    click("item_0.btn_buy_gold");
    click("btn_next_10");
    EXPECT_EQ(text("txt_gold"), QString::number(total));
    click("btn_buy");
    EXPECT_THAT(told(), ElementsAre("11 " + food["item_name"].toString() + " successfully bought!"));
    EXPECT_FALSE(screen("ItemBuyConfirmation"));
    EXPECT_EQ(text("txt_gold"), QString::number(gold - total));
    EXPECT_TRUE(tooltipOf("item_0").contains("(Consumables)"));
    EXPECT_TRUE(tooltipOf("item_0").contains("Owned: 21"));
    expectTheServersBalances();

    click("btn_close");
    EXPECT_TRUE(shown("btn_Scroll_Shop"));
}

TEST_F(ShopTest, WhatIsOutOfReachSaysSoBeforeItIsBought)
{
    const std::pair<const char*, QString> cases[]{{"26", "?"}, {"25", "?\nYou can use it from level 26."}};
    for (const auto& [level, ending] : cases) {
        Character.character_lvl = level;
        openWith({"wpn_26"});
        click("item_0.btn_buy_gold");
        EXPECT_TRUE(text("desctxt").endsWith(ending)) << text("desctxt").toStdString();
        click("btn_close");
        click("btn_close");
    }
}

TEST_F(ShopTest, EveryShopChargesWhatItsTagsSay)
{
    GameData.get("shop")["normal"].set("weapons", QStringList{"wpn_56"});
    GameData.get("shop")["pvp"].set("skills", QStringList{"skill_601"});
    GameData.get("shop")["clan"].set("weapons", QStringList{"wpn_1138"});
    GameData.get("shop")["crew"].set("hairs", QStringList{"hair_09_%s"});
    const std::array<QString, 4> cases[]{
        {"Shop", "mcWeapon", "token", "wpn_56"},
        {"PvpShop", "mcSkill", "pvp", "skill_601"},
        {"ClanShop", "mcWeapon", "prestige", "wpn_1138"},
        {"CrewShop", "mcHairstyle", "merit", "hair_09_0"},
    };
    for (const auto& [shop, tab, currency, id] : cases) {
        SCOPED_TRACE(shop.toStdString());
        open("Panels." + shop);
        click(tab);
        ASSERT_THAT(buyButtons("item_0"), ElementsAre(currency));
        EXPECT_EQ(text("item_0.amtTxt"), "");
        const qint64 left = balanceOf(currency) - text("item_0.btn_buy_" + currency + ".txt_price").toInt();
        click("item_0.btn_buy_" + currency);
        if (id.startsWith("hair_") || id.startsWith("skill_"))
            click("btn_next_10"); // there is only one to be had
        click("btn_buy");

        EXPECT_EQ(text("currencyType.txt"), QString::number(left));
        EXPECT_EQ(text("item_0.amtTxt"), "Owned");
        EXPECT_EQ(Character.ownedCount(id), 1);
        EXPECT_EQ(server.character()["inventory"][id], 1);
        expectTheServersBalances();
        click("btn_close");
    }
}

TEST_F(ShopTest, TheFirstPriceWinsAndAMissingIconLeavesAGap)
{
    Library.getItemInfo("wpn_01").set("item_price_tokens", 200);
    Library.getItemInfo("wpn_02").set("item_price_tokens", 50).set("item_price_merit", 10);
    openWith({"wpn_01", "wpn_02", "wpn_99999", "material_07", "wpn_56"});
    EXPECT_THAT(buyButtons("item_0"), ElementsAre("token"));
    EXPECT_EQ(text("item_0.btn_buy_token.txt_price"), "200");
    EXPECT_THAT(buyButtons("item_1"), ElementsAre("merit"));
    EXPECT_FALSE(shown("item_2"));
    EXPECT_THAT(buyButtons("item_3"), ElementsAre());
    EXPECT_TRUE(tooltipOf("item_3").contains("Owned: 0"));
    EXPECT_FALSE(shown("item_0.emblemMC"));
    EXPECT_TRUE(shown("item_4.emblemMC"));

    answer(buyItem, Value::record({{"status", 1}, {"data", Value::record({{"character_merit", 40}})}}));
    click("item_1.btn_buy_merit");
    click("btn_buy");
    EXPECT_EQ(Character.character_merit, 40);
}

TEST_F(ShopTest, AfterARefusalTheDialogSendsWhatItShows)
{
    openWith({"wpn_03"});
    click("item_0.btn_buy_gold");
    click("btn_next_10");
    server.refuse(buyItem, "Not today.");
    click("btn_buy");
    EXPECT_THAT(told(), ElementsAre("Not today."));
    EXPECT_EQ(text("txt_quality"), "1");
    expectTheServersBalances();

    server.restoreAll();
    click("btn_next");
    click("btn_buy");
    EXPECT_EQ(server.calls(buyItem).back()[3], 2);
    EXPECT_EQ(Character.ownedCount("wpn_03"), 3);
}

TEST_F(ShopTest, APurchaseCountsOnceWhateverBecomesOfItsReply)
{
    openWith({"wpn_04", "wpn_05"});
    server.loseReply(buyItem);
    click("item_0.btn_buy_gold");
    click("btn_buy");
    wait(1000);
    EXPECT_FALSE(screen("ItemBuyConfirmation"));
    EXPECT_EQ(text("item_0.amtTxt"), "Owned");
    expectTheServersBalances();
    screen("GetReward").owner()->destroy();

    server.silent(buyItem);
    click("item_1.btn_buy_gold");
    click("btn_buy");
    EXPECT_FALSE(canClick("btn_buy"));
    screen("Shop").owner()->destroy();
    server.releaseHeldCalls();
    wait(100);
    EXPECT_EQ(Character.ownedCount("wpn_05"), 1);
    expectTheServersBalances();
}

TEST_F(ShopTest, TryingOnChangesOnlyTheMirror)
{
    open("Panels.Shop");
    const auto mirror = [&] { return picture().copy(1400, 200, 520, 730); };
    const QImage own = mirror();
    for (const char* tab : {"mcWeapon", "mcSet", "mcBackItem", "mcHairstyle"}) {
        click(tab);
        click("item_2.clickMask");
        EXPECT_NE(mirror(), own) << tab;
        click("btn_clear");
        EXPECT_EQ(mirror(), own) << tab;
    }
    EXPECT_EQ(Character.character_weapon, "wpn_38");
}

TEST_F(ShopTest, TheCrewShopShowsTenAndAsksForTheMerit)
{
    GameData.get("shop")["crew"].set("weapons", QStringList(11, "wpn_01"));
    server.setCharacter(Value::record({{"merit", 77}}));
    open("Panels.CrewShop");
    EXPECT_EQ(text("currencyType.txt"), "77");
    EXPECT_EQ(text("txt_page"), "1/2");
    EXPECT_TRUE(shown("item_9"));
    EXPECT_FALSE(shown("item_10"));
    click("btn_close");

    server.refuse("CharacterService.getInfo", "Later.");
    open("Panels.CrewShop");
    EXPECT_EQ(text("currencyType.txt"), "77");
    EXPECT_THAT(told(), ElementsAre());
}

TEST_F(ShopTest, MoreMoneyIsOnTheTopUpPageOrInTheArena)
{
    open("Panels.Shop");
    click("currencyType.getMore");
    click("package_1");
    click("package_6");
    click("btn_BonusRecharge");
    const QUrl page(server.url() + "/go/topup");
    EXPECT_THAT(browsed, ElementsAre(page, page));
    EXPECT_THAT(told(), ElementsAre("Coming Soon!"));
    EXPECT_FALSE(canClick("btn_RedeemTicket"));
    click("btn_close");
    EXPECT_FALSE(screen("Recharge"));
    click("btn_close");

    server.refuse("PvPService.checkAccess", "The arena is being swept.");
    open("Panels.PvpShop");
    click("currencyType.getMore");
    EXPECT_FALSE(screen("PvpShop"));
    EXPECT_THAT(told(), testing::Contains("The arena is being swept."));
}

} // namespace
