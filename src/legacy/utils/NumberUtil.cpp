#include "legacy/utils/NumberUtil.h"

#include "platform/data/Numbers.h"

#include <QRandomGenerator>

namespace legacy {

// The minimal standard generator of Park and Miller.
double NumberUtil::getRandom()
{
    constexpr quint64 multiplier = 16807, modulus = 2147483647;
    const double fraction = source ? source() : QRandomGenerator::global()->generateDouble();
    const quint64 seed = quint64(fraction * (modulus - 1));
    return double(seed * multiplier % modulus) / modulus;
}

double NumberUtil::randomNumber(double low, double high)
{
    return std::floor((low + getRandom() * (high - low)) * 10000) / 10000;
}

// The range is widened by nearly a half at each end, which gives the bounds their share.
int NumberUtil::randomInt(int low, int high)
{
    const double from = low - 0.4999, to = high + 0.4999;
    return std::min(high, std::max(low, int(roundHalfUp(from + (to - from) * getRandom()))));
}

} // namespace legacy
