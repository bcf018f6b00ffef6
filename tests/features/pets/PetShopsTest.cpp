/*
 * Buys pets in two shops, the wagon and the shrine, and looks at the money, the stored pets and
 * the refusals. The fixture's data decides what a buyer may have; a test changes the server's or
 * the shop's data before it opens the screen that reads them.
 */
#include "PetKeeper.h"
#include "Storage/GameData.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

using PetShops = PetKeeper;

TEST_F(PetShops, TheWagonSellsForGoldAndForTokens)
{
    enterVillage();
    tap({"btn_Scroll_Pet", "btn_PetShop"});
    wait(500);
    EXPECT_EQ(text("pet_name"), "Ink Cat");
    tap({"btn_buy", "btn_confirm"});
    expectMoney(startGold - 500, startTokens);
    // The popup lies in front of the shop and would be in the way of the search.
    screens().front().owner()->destroy(); // the reward

    type("txt_search", "BAT");
    click("btn_search");
    EXPECT_EQ(text("priceMC.txt_token"), "250");
    tap({"btn_buy", "btn_confirm"});
    expectMoney(startGold - 500, startTokens - 250);
    // Five pets come from the fixture and the Ink Cat was the sixth, so this one is at index 6.
    EXPECT_EQ(server.character()["pets"][6]["pet_swf"].toString(), "pet_10");
    EXPECT_EQ(Character.pet_count, 7);
}

TEST_F(PetShops, ASearchWithoutHitsLeavesNothingToBuy)
{
    visit("Panels.PetShop");
    type("txt_search", "heron");
    click("btn_search");
    EXPECT_EQ(text("txt_page"), "1/1");
    EXPECT_FALSE(shown("btn_buy") || shown("btn_preview") || shown("item_0"));
}

TEST_F(PetShops, ARefusalSaysWhichLevelABuyerNeeds)
{
    server.setCharacter(Value::record({{"level", 5}, {"rank", 1}}));
    visit("Panels.PetShop");
    tap({"item_4", "btn_buy", "btn_confirm"});
    EXPECT_THAT(told(), Contains("This pet follows nobody below level 20."));
    expectMoney(startGold, startTokens);
}

TEST_F(PetShops, APriceMayBeShortened)
{
    enterVillage();
    Value first = GameData.get("pet_shop")["pets"][0];
    // The entry is changed in the shared shop data before the shop opens. The k stands for
    // thousand, so 50k must cost 50,000.
    first.set("price", "gold_50k");
    open("Panels.PetShop");
    EXPECT_EQ(text("priceMC.txt_gold"), "50k");
    tap({"btn_buy", "btn_confirm"});
    EXPECT_EQ(Character.gold(), startGold - 50'000);
}

TEST_F(PetShops, APetWithoutItsMovieLeavesTheWagonButNotTheShrine)
{
    // Both shops meet a missing movie: the shrine still offers its pet for sale, while the wagon
    // hides the slot and begins with the next pet.
    for (const char* path : {"/assets/pets/pet_01.swf", "/assets/pets/pet_13.swf"})
        server.refuse(path, "Gone", 404);
    visit("Panels.TailedBeast");
    EXPECT_EQ(text("pet_name"), "One-Tailed Fox");
    EXPECT_TRUE(shown("btn_buy"));
    click("btn_petshop");
    EXPECT_FALSE(shown("item_0"));
    EXPECT_EQ(text("pet_name"), "Nut Squirrel");
}

TEST_F(PetShops, TheShrineOffersATopUpForOneLegendAndRefusesABeginner)
{
    visit("Panels.TailedBeast");
    EXPECT_THAT(listed("item_", "lvlTxt"), ElementsAre("50", "55", "60", "60"));
    // This legend can't be bought directly; the button for a top-up takes the place of price and
    // purchase.
    click("item_3");
    EXPECT_TRUE(shown("btn_recharge"));
    EXPECT_FALSE(shown("btn_buy") || shown("priceMC"));
    // The level on the slot is also the one in the refusal: item_1 is marked 55.
    tap({"item_1", "btn_buy", "btn_confirm"});
    EXPECT_THAT(told(), Contains("This pet follows nobody below level 55."));
    expectMoney(startGold, startTokens);
}

} // namespace
