#pragma once

#include <random>

namespace combat {

// All the chance that there is in a battle.
class Dice {
public:
    virtual ~Dice() = default;

    virtual double random() = 0;              // from 0 up to, but not including, 1
    virtual int randomInt(int low, int high); // both included

    int roll() { return randomInt(1, 100); }
    bool chance(double percent) { return percent >= roll(); }
    int indexIn(size_t count) { return randomInt(0, int(count) - 1); }
};

// The same seed gives the same battle.
class SeededDice : public Dice {
public:
    explicit SeededDice(unsigned seed) : engine(seed) {}

    double random() override { return double(engine()) / 0x1p32; }

private:
    std::mt19937 engine;
};

} // namespace combat
