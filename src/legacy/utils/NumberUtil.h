#pragma once

#include <functional>

namespace legacy {

// The old client's chance. Each draw takes the first step of a generator of its own.
struct NumberUtil {
    static double getRandom();                           // from 0, which may come, to 1, which doesn't
    static double randomNumber(double low, double high); // with at most four decimals
    static int randomInt(int low, int high);             // both included

    // Fractions below 1 that seed the generators; a test may put its own in place of chance.
    static inline std::function<double()> source;
};

} // namespace legacy
