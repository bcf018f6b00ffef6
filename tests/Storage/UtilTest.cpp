/*
 * Checks text and number helpers against known results: formulas, amounts with a letter, written
 * numbers and random draws. Where an exact draw is wanted, the seed or the roll is fixed; where
 * only the spread matters, thousands of draws are counted.
 */
#include "Storage/Util.h"
#include "StorageTest.h"
#include "platform/data/Numbers.h"

#include <QSet>

using UtilTest = StorageTest;

TEST_F(UtilTest, FormulasKeepPrecedenceAndSurviveMistakes)
{
    // Powers group from the right, so 2^3^2 is 2^9 = 512, and a remainder keeps the sign of its
    // dividend. Blanks and unknown characters drop out: "1 0.5*2" is 10.5*2. A stray closing
    // bracket is forgiven, but an open one, an unknown name or a leading minus gives NaN.
    const std::pair<const char*, const char*> cases[] = {
        {"2+3*4", "14"}, {"(2+3)*4", "20"},   {"2^3^2", "512"},  {"8-3-2", "3"},        {"(0-7)%3", "-1"},
        {"10/4", "2.5"}, {"level*2+1", "21"}, {"1 0.5*2", "21"}, {"2*(3+(4-1))", "12"}, {"rank*2", "NaN"},
        {"-5", "NaN"},   {"", "NaN"},         {"1+2)*3", "9"},   {"(1+2", "NaN"},       {"2$*3", "6"},
    };
    for (const auto& [formula, result] : cases)
        EXPECT_EQ(numberText(Util::calculateFromString(formula, parsed("{'level':'10'}"))), result) << formula;
}

TEST_F(UtilTest, ARandomTextDrawsFromTheWholeAlphabetAndNothingElse)
{
    const QString text = Util::generateRandomString(5000);
    EXPECT_EQ(text.size(), 5000);
    // With 57 characters, 5000 draws give each about 88 chances, so one that is missing here can't
    // be drawn at all.
    EXPECT_EQ(QSet<QChar>(text.begin(), text.end()).size(), 57);
    EXPECT_FALSE(text.contains('n') || text.contains(QChar::Null));
}

TEST_F(UtilTest, AmountsMayEndInALetter)
{
    const std::pair<const char*, double> cases[] = {{"2.5k", 2500}, {"10M", 1e7}, {"1b", 1e9}, {"2T", 2e12},
                                                    {"3", 3},       {"k", 0},     {"", 0}};
    for (const auto& [text, number] : cases) {
        const Result<double> amount = Util::convertToNumber(text);
        ASSERT_TRUE(amount) << text;
        EXPECT_EQ(*amount, number);
    }
    // The final k passes as a suffix, but "in" is no number, whereas a bare "k" above counts as 0.
    EXPECT_EQ(Util::convertToNumber("ink").error(), "Invalid numeric value");
}

TEST_F(UtilTest, NumbersAreWrittenForPeople)
{
    // Halves go up, not away from zero: 0.25 becomes 0.3 but -0.25 becomes -0.2. As a double, 0.15
    // lies just below the half, hence 0.1. GB is the largest unit, and a rounded zero loses its
    // minus.
    const std::pair<QString, const char*> cases[] = {
        {Util::formatNumberWithDot(999), "999"},
        {Util::formatNumberWithDot(1000), "1.000"},
        {Util::formatNumberWithDot("1234567"), "1.234.567"},
        {Util::formatNumberWithDot(-123456), "-123.456"},
        {Util::formatBytesSize(1023), "1023 B"},
        {Util::formatBytesSize(1536), "1.50 KB"},
        {Util::formatBytesSize(1 << 20), "1.00 MB"},
        {Util::formatBytesSize(5LL << 40), "5120.00 GB"},
        {Util::formatDecimals(0.25, 1), "0.3"},
        {Util::formatDecimals(-0.25, 1), "-0.2"},
        {Util::formatDecimals(0.15, 1), "0.1"},
        {Util::formatDecimals(-0.01, 1), "0.0"},
    };
    for (const auto& [written, expected] : cases)
        EXPECT_EQ(written, expected);
}

TEST_F(UtilTest, TheGeneratorIsTheMinimalStandard)
{
    // Each number is the former times 16807, modulo 2^31-1, so seed 1 gives 16807 and then
    // 16807*16807 = 282475249.
    PM_PRNG generator(1);
    for (const quint32 expected : {16807u, 282475249u, 1622650073u})
        EXPECT_EQ(generator.nextInt(), expected);
}

TEST_F(UtilTest, RollsReachBothBoundsAndNoFurther)
{
    rollAlways(1e-9);
    EXPECT_EQ(NumberUtil::randomInt(-3, 3), -3);
    rollAlways(1 - 1e-9);
    EXPECT_EQ(NumberUtil::randomInt(-3, 3), 3);
    EXPECT_EQ(NumberUtil::randomInt(0, -1), 0);
    // The roll of 0.999999999 is cut to four decimals; rounding would reach the excluded 1.
    EXPECT_EQ(NumberUtil::randomNumber(0, 1), 0.9999);
}

// Each value is expected 1000 times, give or take 29: a miss of 300 doesn't happen by chance.
TEST_F(UtilTest, FreshlySeededRollsAreEven)
{
    std::map<int, int> counts;
    for (int roll = 0; roll < 6000; ++roll)
        ++counts[NumberUtil::randomInt(0, 5)];
    // The loop below can't notice a value that was never drawn, as it would have no entry in the
    // map.
    EXPECT_EQ(counts.size(), 6u);
    for (const auto& [value, count] : counts)
        EXPECT_NEAR(count, 1000, 300) << value;
}
