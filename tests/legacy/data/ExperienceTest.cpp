/*
 * Compares the level formulas with fixed thresholds and with their own inverse, then checks how
 * far a dice roll moves a damage value. getXpByLv gives the experience at which a level begins,
 * and getLvByXp searches back from experience to a level. A Dice supplies the roll for as long as
 * it is in scope.
 */
#include "legacy/client/data/Formula.h"
#include "legacy/support/Dice.h"

#include <limits>

namespace {

using legacy::Formula;

TEST(OldExperience, LevelsBeginWhereTheyAlwaysDid)
{
    // A pet needs about a fifth, but its column can't be derived from the rounded character
    // figures: 72498 / 5 is 14499.6, yet the pet value is 14499.
    const struct {
        unsigned level, character, pet;
    } thresholds[] = {
        {0, 0, 0},
        {1, 0, 0},
        {2, 141, 28},
        {3, 445, 89},
        {5, 1649, 330},
        {10, 9742, 1948},
        {20, 72498, 14499},
        {40, 996891, 199378},
        {60, 8179672, 1635933},
        {80, 55735935, 11147184},
        {100, 346305328, 69261063},
        {101, 378805328, 75761063},
    };
    for (const auto& [level, character, pet] : thresholds) {
        EXPECT_EQ(Formula::getXpByLv(level), character) << level;
        EXPECT_EQ(Formula::getPetXpByLv(level), pet) << level;
    }
    // Starts at 2 because levels 0 and 1 both begin at 0, and taking one from an unsigned 0 would
    // wrap round to the largest number.
    for (unsigned level = 2; level <= 128; ++level) {
        EXPECT_EQ(Formula::getLvByXp(Formula::getXpByLv(level)), level);
        EXPECT_EQ(Formula::getLvByXp(Formula::getXpByLv(level) - 1), level - 1);
        EXPECT_EQ(Formula::getPetLvByXp(Formula::getPetXpByLv(level)), level);
    }
}

TEST(OldExperience, TheSearchEndsHoweverMuchThereIs)
{
    constexpr unsigned most = std::numeric_limits<unsigned>::max();
    // The search stops at level 128 even for the largest amount, and a level far too high gives
    // the largest amount instead of overflowing.
    EXPECT_EQ(Formula::getLvByXp(most), 128u);
    EXPECT_EQ(Formula::getXpByLv(most), most);
}

TEST(OldDamage, AValueSpreadsByAFifth)
{
    // A roll of 0 gives 80% and one near 1 gives 120%, rounded to the nearest whole number: 100
    // becomes 119.496 at 0.9874, so 119, and 119.504 at 0.9876, so 120.
    const struct {
        double value, roll;
        int result;
    } cases[] = {{100, 0, 80}, {100, 0.5, 100}, {100, 0.9874, 119}, {100, 0.9876, 120}, {3, 0, 2},  {3, 0.999, 4},
                 {1, 0, 1},    {1, 0.999, 1},   {0, 0.5, 0},        {-10, 0.999, -12},  {2.9, 0, 2}};
    for (const auto& [value, roll, result] : cases) {
        const Dice dice({roll});
        EXPECT_EQ(Formula::randomizeValue(value), result) << value << ", " << roll;
    }
}

} // namespace
