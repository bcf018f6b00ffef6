/*
 * Checks how spent energy comes back as the clock moves, by looking at chosen seconds of one day.
 * Every look runs in its own transaction with a new Energy object, so the amount has to follow
 * from what was stored and the time.
 */
#include "server/common/Energy.h"

#include "server/Accounts.h"
#include "server/Game.h"
#include "support/Checkout.h"

#include <gtest/gtest.h>

namespace {

TEST(Energy, ReturnsWithTheClockHoweverOftenSomebodyLooks)
{
    struct Look {
        int second, spent, amount;
    };
    // Off the clock, the hundred seconds run from the first spending: 7 spent at 30 brings the
    // next gain at 130. On the clock, gains fall on full hundreds.
    const std::pair<bool, std::vector<Look>> cases[]{
        {false,
         {{30, 7, 3}, {129, 0, 3}, {130, 0, 5}, {280, 1, 6}, {329, 0, 6}, {330, 0, 8}, {9000, 0, 10}, {9050, 1, 9}}},
        {true, {{30, 7, 3}, {99, 0, 3}, {100, 0, 5}, {9050, 1, 9}, {9099, 0, 9}, {9100, 0, 10}}},
        {false, {{5000, 7, 3}, {20, 0, 3}, {119, 0, 3}, {120, 0, 5}}}, // the clock is set back
    };
    server::Game game({.contentFolder = inContent("server"), .passwordRounds = 1});
    game.transaction([](server::Call& call) { return settleVillage(call), Value(); });
    for (int number = 0; const auto& [onTheClock, looks] : cases) {
        // A name of its own gives each case a fresh store, full at 10.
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
                EXPECT_THROW(energy.spend(look.amount + 1, ""), server::Refusal);
                return Value();
            });
        }
    }
}

} // namespace
