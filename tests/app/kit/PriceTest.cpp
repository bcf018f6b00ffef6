#include "app/kit/Price.h"

#include "app/Probe.h"
#include "support/GameTest.h"

namespace {

using Prices = GameTest;

TEST_F(Prices, EachIsTakenFromItsOwnPurse)
{
    Character.addRewards("gold_5000000000,tokens_101,prestige_102,merit_103,tp_104,ss_105,material_01:106,"
                         "essential_01:107,item_01:108");
    Character.character_pvp_point = 109;
    const std::pair<const char*, qint64> cases[]{
        {"gold_10", 4999999970}, {"token_10", 71}, {"tokens_10", 41}, {"prestige_10", 72},
        {"merit_10", 73},        {"tp_10", 74},    {"ss_10", 75},     {"material_01:10", 76},
        {"essential_01:10", 77}, {"item_01", 105}, {"pvp_10", 79}};
    for (const auto& [text, left] : cases) {
        const Price price = Price::parse(text);
        pay(price * 3);
        EXPECT_EQ(balanceOf(price.currency), left) << text;
    }
    pay({"glod", 1});
    EXPECT_EQ(takeErrors().size(), 1);
}

TEST_F(Prices, APurchaseCountsAfterItsScreenHasClosedAndARefusalCostsNothing)
{
    Character.account_tokens = 200;
    for (const int status : {2, 1}) {
        answer("Stall.buy", Value::record({{"status", status}}));
        const auto probe = showScreen<Probe>(main().loader, main());
        probe->change("Stall.buy", asPlayer("item_01", 5), buying("item_01:5", Price{"token", 30} * 5),
                      [](const Value&) {});
        probe->destroy();
        settle();
    }
    EXPECT_EQ(Character.account_tokens, 50);
    EXPECT_EQ(Character.getConsumableAmount("item_01"), 5);
}

} // namespace
