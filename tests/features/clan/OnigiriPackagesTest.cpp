#include "features/shops/Customer.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

TEST_F(Customer, FoodIsBoughtFromTheClansServiceAtThePriceThatWasAsked)
{
    enterVillage();
    click("clanBtn"); // which logs in
    visit("Popups.OnigiriPackages", "");
    tap("convertBtn");
    EXPECT_THAT(told(), ElementsAre("Please choose the onigiri package first"));
    screen("GetNotice").owner()->destroy();

    int food = 0, spent = 0;
    for (const char* bundle : {"p3", "p1", "p2"}) {
        tap(bundle);
        const QStringList words = agreeTo("convertBtn").split(' ');
        EXPECT_EQ(owned("material_69"), food += words[8].toInt());
        EXPECT_EQ(tokensSpent(), spent += words[11].toInt());
    }
    EXPECT_EQ(reads("info_mc.onigiriTxt"), "800");

    server.setAccount(Value::record({{"tokens", 5}}));
    agreeTo("convertBtn");
    EXPECT_THAT(told(), Contains("You don't have enough tokens."));
    EXPECT_EQ(owned("material_69"), 800);
}

} // namespace
