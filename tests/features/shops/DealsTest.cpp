#include "Storage/Library.h"
#include "features/shops/Costumes.h"
#include "features/shops/Customer.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

TEST_F(Customer, AShopThatIsRefusedItsListSaysWhyAndCloses)
{
    for (const auto& [shop, method] : {std::pair{"LimitedStore", "MysteriousMarket.getPackageData"},
                                       {"SpecialDeals", "SpecialDeals.getDeals"},
                                       {"RedeemTicket", "RedeemTicket.getData"},
                                       {"MonolithSet", "ExoticPackage.get"}}) {
        server.refuse(method, QString("No ") + shop);
        visit(shop);
        EXPECT_THAT(told(), Contains(QString("No ") + shop));
        EXPECT_FALSE(screen(shop));
        EXPECT_TRUE(shown("btn_EventMenu"));
    }
}

TEST_F(Customer, OneDealIsUnderWayAtATime)
{
    visit("SpecialDeals");
    server.silent("SpecialDeals.buy");
    EXPECT_EQ(agreeTo("item_0.buyBtn"), "Are you sure that you want to buy Ticket Roll for 240 tokens?");
    agreeTo("item_0.buyBtn");
    wait(100);
    EXPECT_THAT(told(), ElementsAre("One moment: the last one is still under way."));
    server.releaseHeldCalls();
    wait(100);
    EXPECT_EQ(tokensSpent(), 240);
    EXPECT_EQ(owned("material_2063"), 3);
    EXPECT_EQ(reads("tokenMc.tokenTxt").toInt(), Character.account_tokens);
}

TEST_F(Customer, ADealsRewardsStandInColumnsThatAreDragged)
{
    const QStringList items{"skill_06", "item_02:12", "item_03:1", "wpn_79", "gold_5", "item_04", "item_05"};
    const Value full = Value::record({{"items", items}}), small = Value::record({{"items", items.mid(0, 1)}});
    answer("SpecialDeals.getDeals", Value::record({{"status", 1}, {"deals", {full, full, full, full, small}}}));
    visit("SpecialDeals");
    const Clip grid = part("item_0.scrollPaneHolder.pane.view.content");
    ASSERT_EQ(grid.childCount(), 7);
    EXPECT_EQ(grid.childAt(3).position(), QPointF(125, 140));
    EXPECT_EQ(grid.childAt(4).position(), QPointF(250, 0));
    EXPECT_EQ(grid.childAt(0)["ownedTxt"].text(), "Owned");
    EXPECT_EQ(grid.childAt(1)["amtTxt"].text(), "x12");
    EXPECT_EQ(grid.childAt(2)["amtTxt"].text(), "");

    drag("panelMC.item_0.scrollPaneHolder", {-300, 0});
    EXPECT_NEAR(grid.x() + grid.width(), 365, 5);
    tap("btnNextPage");
    EXPECT_EQ(grid.childCount(), 1);
    EXPECT_EQ(grid.x(), 0);
    EXPECT_FALSE(shows("item_1"));
}

TEST_F(Customer, TheContestShopSellsAllThatItShowsAtThePriceOnItsPlinth)
{
    visit("ContestShop");
    const qint64 goldBefore = Character.gold();
    int sold = 0;
    QHash<QString, int> asked;
    for (const char* tab : {"mcWeapon", "mcBackItem"}) {
        tap(tab);
        for (int page = 1; page <= 4; ++page, tap("btn_next"))
            for (int slot = 0; slot < 5 && part("item_" + QString::number(slot)).isVisible(); ++slot, ++sold) {
                const QString plinth = QString("item_%1.").arg(slot);
                const bool isForGold = shows(plinth + "goldMC");
                EXPECT_NE(shows(plinth + "tokenMC"), isForGold);
                const QString money = isForGold ? "gold" : "token", box = plinth + money + "MC." + money;
                const QString price = reads(box + "Txt");
                asked[money] += price.toInt();
                EXPECT_TRUE(agreeTo(box + "Buy").contains(" for " + price + (isForGold ? " Gold" : " Token")));
                EXPECT_EQ(reads(plinth + "ownedTxt"), "Owned");
            }
    }
    EXPECT_EQ(sold, 17 + 16);
    EXPECT_THAT(asked.keys(), testing::UnorderedElementsAre("gold", "token"));
    EXPECT_EQ(tokensSpent(), asked["token"]);
    EXPECT_EQ(goldBefore - Character.gold(), asked["gold"]);
    EXPECT_EQ(server.character()["gold"].toInt64(), Character.gold());
    EXPECT_EQ(owned("back_2066"), 1);
}

TEST_F(Customer, APurchaseCountsAfterItsShopHasClosed)
{
    for (const auto& [shop, method, button, ware] :
         {std::tuple{"SpecialDeals", "SpecialDeals.buy", "item_0.buyBtn", "material_2063"},
          {"ContestShop", "PackageEvent.buyDesignContest", "item_0.tokenMC.tokenBuy", "wpn_2078"}}) {
        visit(shop);
        server.silent(method);
        agreeTo(button);
        tap("closeBtn");
        server.releaseHeldCalls();
        wait(100);
        EXPECT_GT(tokensSpent(), 0) << shop;
        EXPECT_GT(owned(ware), 0) << shop;
    }
}

TEST_F(Customer, OfTwoPurchasesAtOnceALostOneShowsItsOwnWareAlone)
{
    visit("ContestShop");
    server.silent("PackageEvent.buyDesignContest");
    agreeTo("item_0.tokenMC.tokenBuy");
    agreeTo("item_1.tokenMC.tokenBuy");
    server.releaseHeldCall(LocalServer::Arrival::Whole);
    server.releaseHeldCall(LocalServer::Arrival::Nothing);
    wait(2000);
    EXPECT_EQ(owned("wpn_2078") + owned("wpn_2077"), 2);
    EXPECT_THAT(
        told().join(' ').toStdString(),
        testing::HasSubstr("1 " + Library.getItemInfo("wpn_2077")["item_name"].toString().toStdString() + " more."));
}

TEST_F(Customer, EachButtonOfTheCatalogueSellsTheCostumeThatItNames)
{
    visit("ExoticPackage");
    int asked = 0;
    for (int index = 0; index < int(std::size(costumes)); ++index) {
        inside = "panelMC.";
        if (index == 5)
            tap("pageMC.btn_next");
        const QString button = "exoticMC.content.btn_" + QString::number(index % 5);
        const QString name = reads(button + ".txt");
        tap(button);
        inside = "panelMC.panelMC.";
        EXPECT_EQ(reads("titleTxt"), name);
        asked += reads("tokenMC.tokenTxt").toInt();
        agreeTo("tokenMC.tokenBuy");
        EXPECT_EQ(owned(QString("set_%1_0").arg(8801 + index)), 1);
        tap("btnClose");
    }
    EXPECT_EQ(tokensSpent(), asked);
    EXPECT_EQ(text("panelMC.pageMC.txt_page"), "2/2");
}

TEST_F(Customer, ACostumeThatIsOwnedSaysSoAndASecondBringsWhatItsHairIsWorth)
{
    visit("HanyaoniSet", "panelMC.panelMC.");
    const int price = reads("tokenMC.tokenTxt").toInt();
    EXPECT_EQ(reads("icon_1.ownedTxt"), "");
    agreeTo("tokenMC.tokenBuy");
    EXPECT_EQ(reads("icon_1.ownedTxt"), "Owned");
    EXPECT_EQ(tokensSpent(), price);
    const qint64 gold = server.character()["gold"].toInt64();
    agreeTo("tokenMC.tokenBuy");
    EXPECT_EQ(owned("set_8809_0"), 2);
    EXPECT_EQ(owned("hair_8809_0"), 1);
    EXPECT_GT(server.character()["gold"].toInt64(), gold);
}

TEST_F(Customer, EverySellerSaysFromWhichLevelAWareCanBeUsed)
{
    server.setCharacter(Value::record({{"level", 5}, {"rank", 1}}));
    const struct {
        const char *shop, *panel;
        QStringList buttons;
    } sellers[]{
        {"ContestShop", "panelMC.", {"item_0.tokenMC.tokenBuy"}},
        {"SummerTraining", "panelMC.", {"contentMC.Item_0.skill.buyBtn_2.buyBtn"}},
        {"ConfrontingDeathMenu", "panelMC.", {"menuMC.btn_training", "trainingMC.skill_0.btn_buy_1"}},
        {"FeastOfGratitudeMenu", "panelMC.", {"menuMC.btn_package", "packageMC.priceMC.emblemMC.btn_buy"}},
        {"MonolithSet", "panelMC.panelMC.", {"tokenMC.tokenBuy"}},
        {"ChuninPackages", "panelMC.", {"chuninPackage.btn_buy"}},
        {"Panels.Friendship_Shop", "", {"btn_fk8"}},
        {"Panels.Blacksmith", "panel.", {"nextPageBtn", "nextPageBtn", "item_2.buyBtn"}},
    };
    for (const auto& [shop, panel, buttons] : sellers) {
        visit(shop, panel);
        for (const QString& button : buttons)
            tap(button);
        EXPECT_TRUE(text("txtMc.txt").contains(QRegularExpression("\\nYou can use (all of )?it from level \\d+\\.$")))
            << shop << ": " << text("txtMc.txt").toStdString();
        restart();
    }
}

TEST_F(Customer, ThreeBillionTokensAreNoDebt)
{
    server.setAccount(Value::record({{"tokens", 3'000'000'000}}));
    visit("ContestShop");
    EXPECT_EQ(reads("tokenTxt"), "3000000000");
    const int price = reads("item_0.tokenMC.tokenTxt").toInt();
    agreeTo("item_0.tokenMC.tokenBuy");
    EXPECT_EQ(reads("tokenTxt"), QString::number(3'000'000'000 - price));
    EXPECT_EQ(tokensSpent(), price);
}

TEST_F(Customer, ACostumesErrorIsAToastAndALostReplyStillCounts)
{
    visit("HanyaoniSet", "panelMC.panelMC.");
    answer("ExoticPackage.buy", Value::record({{"status", 0}, {"error", 41}}));
    agreeTo("tokenMC.tokenBuy");
    EXPECT_THAT(told(), ElementsAre("41"));
    EXPECT_EQ(tokensSpent(), 0);

    server.loseReply("ExoticPackage.buy");
    agreeTo("tokenMC.tokenBuy");
    wait(1000);
    EXPECT_EQ(tokensSpent(), reads("tokenMC.tokenTxt").toInt());
    EXPECT_EQ(owned("wpn_8809"), 1);
}

} // namespace
