#pragma once

#include "legacy/utils/NumberUtil.h"

#include <gtest/gtest.h>

#include <deque>

// Chance, laid out beforehand: each draw takes the next of these fractions, from 0 to just below 1. One too many or one
// too few fails the test.
class Dice {
public:
    explicit Dice(std::deque<double> rolls) : rolls(std::move(rolls))
    {
        legacy::NumberUtil::source = [this] { return seedOf(next()); };
    }
    ~Dice()
    {
        legacy::NumberUtil::source = before;
        EXPECT_TRUE(rolls.empty()) << rolls.size() << " rolls are left over";
    }
    Dice(const Dice&) = delete;
    Dice& operator=(const Dice&) = delete;

    // Each draw multiplies its seed by 16807; this is the seed that gives the roll.
    static double seedOf(double roll)
    {
        constexpr quint64 modulus = 2147483647, inverse = 1407677000;
        return (double(quint64(roll * modulus) * inverse % modulus) + 0.5) / (modulus - 1);
    }

private:
    double next()
    {
        if (rolls.empty()) {
            ADD_FAILURE() << "one roll too many";
            return 0;
        }
        const double roll = rolls.front();
        rolls.pop_front();
        return roll;
    }

    std::deque<double> rolls;
    const std::function<double()> before = legacy::NumberUtil::source;
};

// Each roll is a half, where a test lays out no dice: all damage is as it is written, and what is sure comes.
class EvenLuck {
public:
    EvenLuck()
    {
        legacy::NumberUtil::source = [] { return Dice::seedOf(0.5); };
    }
    ~EvenLuck() { legacy::NumberUtil::source = nullptr; }
    EvenLuck(const EvenLuck&) = delete;
};
