/*
 * Checks that Accent rewords server replies as each Habit demands, and then that the game doesn't
 * notice. The first two tests compare single replies, and the last takes the tour through chosen
 * views with a habit switched on.
 */
#include "platform/data/Json.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "tour/TakeTour.h"

#include <gtest/gtest.h>

namespace {

class Accents : public testing::TestWithParam<std::tuple<Habit, const char*>> {};

} // namespace

TEST(Accent, SaysTheSameInOtherWords)
{
    const auto said = [](Habit habit, const QByteArray& reply) {
        Accent accent;
        // An earlier reply from the same path but for its number. Its "left" is what Habit::Null
        // brings back below as null, while "errorMessage" stays out.
        accent.say(habit, "/clan/member/7/kick", Value::record({{"errorMessage", "No."}, {"left", 1}}));
        return json::write(accent.say(habit, "/clan/member/8/kick", *json::read(reply))).toStdString();
    };
    const QByteArray reply = R"({"count":0,"rows":[{"id":7,"pet":1.5},{"id":8}],"by":{"9":1}})";
    EXPECT_EQ(said(Habit::None, reply), reply.toStdString());
    // Numbers turn into text, except the 0, and the list of rows becomes a record with the keys
    // "0" and "2".
    EXPECT_EQ(said(Habit::Text, reply),
              R"({"count":0,"rows":{"0":{"id":"7","pet":"1.5"},"2":{"id":"8"}},"by":{"9":"1"}})");
    // The second row gets the "pet" that the first one has.
    EXPECT_EQ(said(Habit::Null, reply),
              R"({"count":0,"rows":[{"id":7,"pet":1.5},{"id":8,"pet":null}],"by":{"9":1},"left":null})");
}

TEST(Accent, LeavesOutAStatusThatNobodyReads)
{
    const auto hasStatus = [](const char* mode) {
        return Accent()
            .reply(Habit::Null, "CharacterService.getInfo", Value::list({7, "key", 8, mode}),
                   Value::record({{"status", 1}}))
            .has("status");
    };
    EXPECT_FALSE(hasStatus("PVP"));
    EXPECT_TRUE(hasStatus("crew_shop"));
}

// The tour can take all views so. These stand for the remote calls, the web services and the sockets.
TEST_P(Accents, AreNotNoticed)
{
    const QTemporaryDir pictures;
    const auto [habit, view] = GetParam();
    EXPECT_TRUE(takeTour({inContent(""), pictures.path(), view, 1, habit}));
}

// Two habits times four views make eight tests.
INSTANTIATE_TEST_SUITE_P(Tour, Accents,
                         testing::Combine(testing::Values(Habit::Text, Habit::Null),
                                          testing::Values("HuntingHouse-badges", "DailyStamp-claimed",
                                                          "CrewMiniGame-won", "PvP-guest")));
