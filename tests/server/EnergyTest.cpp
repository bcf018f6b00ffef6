#include "server/common/Energy.h"

#include "server/Accounts.h"
#include "server/Game.h"
#include "support/Checkout.h"

#include <gtest/gtest.h>

namespace {

TEST(Energy, ReturnsWithTheClockHoweverOftenSomebodyLooks)
{
    struct Look {
        int second, spent, amount, secondsToNext;
    };
    const std::pair<bool, std::vector<Look>> cases[]{
        {false,
         {{30, 7, 3, 100}, {129, 0, 3, 1}, {130, 0, 5, 100}, {280, 1, 6, 50}, {9000, 0, 10, 0}, {9050, 1, 9, 100}}},
        {true, {{30, 7, 3, 70}, {100, 0, 5, 100}, {9050, 1, 9, 50}}},
        {false, {{5000, 7, 3, 100}, {20, 0, 3, 100}, {120, 0, 5, 100}}}, // the clock is set back
    };
    server::Game game({.contentFolder = inContent("server"), .passwordRounds = 1});
    game.transaction([](server::Call& call) { return settleVillage(call), Value(); });
    for (int number = 0; const auto& [onTheClock, looks] : cases) {
        const QString name = QString::number(++number);
        const Value rule =
            Value::record({{"most", 10}, {"gain", 2}, {"everySeconds", 100}, {"onTheClock", onTheClock}});
        for (const Look& look : looks) {
            SCOPED_TRACE(name.toStdString() + " at " + std::to_string(look.second));
            game.setTime(QDate(2026, 3, 10).startOfDay(utc).addSecs(look.second));
            game.transaction([&](server::Call& call) {
                server::Player player = call.character(LocalServer::readyId);
                server::Energy energy(player, call, name, rule);
                energy.spend(look.spent, "");
                EXPECT_EQ(energy.amount(), look.amount);
                EXPECT_EQ(energy.secondsToNext(), look.secondsToNext);
                EXPECT_THROW(energy.spend(look.amount + 1, ""), server::Refusal);
                return Value();
            });
        }
    }
}

} // namespace
