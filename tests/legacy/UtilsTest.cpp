/*
 * Checks the old client's helpers for clips, records, logging and random numbers. Out and
 * NumberUtil keep static state, so the log is cleared before its lines are counted, and the source
 * of chance is put back after it was replaced.
 */
#include "legacy/utils/GF.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using legacy::GF;
using legacy::NumberUtil;
using legacy::Out;
using LegacyUtils = StageTest;

TEST_F(LegacyUtils, AClipComesToTheFrontOrToAFixedPlace)
{
    const Clip table = Clip::container();
    std::vector<Clip> plates;
    for (int number = 0; number < 20; ++number)
        plates.push_back(table.add(Clip::of(sketch::plate())));
    GF::moveToFront(plates[2]);
    EXPECT_EQ(table.indexOf(plates[2]), 19);
    // The healing copy uses a fixed place, 13, even with 20 clips on the table, where the front is
    // 19.
    GF::moveToFront(plates[3], legacy::copies::healing);
    EXPECT_EQ(table.indexOf(plates[3]), 13);
    GF::moveToFront({});
}

TEST_F(LegacyUtils, AStillIsADrawingOfTheClipOnItsBackground)
{
    const Clip plate = Clip::of(sketch::plate({0, 0, 10, 10}));
    // The width of 15 counts before scaling, so 15 by 2 gives 30; the height comes from the plate,
    // 10 by 2.
    const Clip still = GF::cloneAsBitmap(plate, 2, {10, 0}, {.width = 15, .background = Qt::red});
    EXPECT_EQ(QSizeF(still.width(), still.height()), QSizeF(30, 20));
    EXPECT_EQ(still.childCount(), 1);
}

TEST_F(LegacyUtils, RecordsAreToldInWords)
{
    const Value nested = Value::record({{"a", 1}, {"b", Value::record({{"c", 2}})}});
    EXPECT_TRUE(GF::printObject(nested).startsWith("[a] => 1\n[b] => "));
    EXPECT_TRUE(GF::printObject(nested).endsWith(" {\n\t[c] => 2\n}\n"));
    EXPECT_EQ(GF::objectToString(Value::record({{"a", 1}, {"b", "x"}})), "a::1, b::x");
    // An empty record gives a null string, an empty Value the word null.
    EXPECT_TRUE(GF::objectToString(Value::record()).isNull());
    EXPECT_EQ(GF::objectToString({}), "null");
    EXPECT_EQ(GF::objectToArray(nested)[0], 1);
}

TEST(LegacyOut, TheLastFiftyLinesOfEachKindAreKept)
{
    Out::logger.clear();
    for (int line = 1; line <= 51; ++line) {
        Out::error("Map", QString::number(line));
        Out::data("Map", QString::number(line));
    }
    Out::debug("Map", "52");
    EXPECT_EQ(Out::logger.size(), 50);
    EXPECT_TRUE(Out::getLoggerDump().startsWith("Out :: Error :: Map :: 2\n"));
    EXPECT_TRUE(Out::getLoggerDump().endsWith(":: 51"));
    EXPECT_TRUE(Out::dataLogger().startsWith("Out :: Data :: Map :: 2\n"));
}

TEST(LegacyChance, EveryNumberOfARangeComesAndNoneOutsideIt)
{
    std::map<int, int> drawn;
    for (int draw = 0; draw < 8000; ++draw)
        ++drawn[NumberUtil::randomInt(3, 6)];
    EXPECT_EQ(drawn.size(), 4u);
    // 8000 draws over four numbers give 2000 each on average, with a standard deviation of about
    // 39, so 300 leaves ample room for chance.
    for (const auto& [number, times] : drawn)
        EXPECT_NEAR(times, 2000, 300) << number;
    EXPECT_EQ(drawn.begin()->first, 3);

    NumberUtil::source = [] { return 0.0; };
    EXPECT_EQ(NumberUtil::getRandom(), 0);
    EXPECT_EQ(NumberUtil::randomInt(1, 40), 1);
    NumberUtil::source = nullptr;
}

} // namespace
