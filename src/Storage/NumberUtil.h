// The game's rolls of chance. Each roll takes the first value of a freshly seeded generator.
#pragma once

#include <QtGlobal>

#include <functional>

// The minimal standard generator of Park and Miller.
class PM_PRNG {
public:
    PM_PRNG(); // seeded by the clock and the system's randomness
    explicit PM_PRNG(quint32 seed) : seed(seed) {}

    quint32 nextInt();
    double nextDouble();

    quint32 seed;
};

namespace NumberUtil {

double getRandom();                          // strictly between 0 and 1
double randomNumber(double min, double max); // with at most four decimals
int randomInt(int min, int max);             // both included

// Takes the place of `getRandom` under every roll, so that a test goes the same way each time; empty: chance again.
void replaceSource(std::function<double()> source);

} // namespace NumberUtil
