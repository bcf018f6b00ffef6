#include "Storage/NumberUtil.h"

#include "platform/data/Numbers.h"

#include <QDateTime>
#include <QRandomGenerator>

namespace {

constexpr quint32 modulus = 2147483647;
constexpr quint64 multiplier = 16807;

std::function<double()> replacedSource;

// The range is widened by nearly a half at each end, which gives the bounds their share.
qint64 wholeNumberAt(double part, double min, double max)
{
    const double low = min - 0.4999;
    const double high = max + 0.4999;
    return roundHalfUp(low + (high - low) * part);
}

} // namespace

PM_PRNG::PM_PRNG()
    : seed(quint32(QDateTime::currentMSecsSinceEpoch()) ^ QRandomGenerator::global()->bounded(modulus / 40))
{
    // The generator would never leave 0.
    if (seed % modulus == 0)
        seed = 1;
}

quint32 PM_PRNG::nextInt()
{
    return seed = quint32(seed * multiplier % modulus);
}

double PM_PRNG::nextDouble()
{
    return double(nextInt()) / modulus;
}

namespace NumberUtil {

double getRandom()
{
    return replacedSource ? replacedSource() : PM_PRNG().nextDouble();
}

double randomNumber(double min, double max)
{
    return std::floor((min + getRandom() * (max - min)) * 10000) / 10000;
}

// Not std::clamp: the bounds of an empty list's last index come the wrong way round, and then `min` wins.
int randomInt(int min, int max)
{
    return int(std::max<qint64>(min, std::min<qint64>(max, wholeNumberAt(getRandom(), min, max))));
}

void replaceSource(std::function<double()> source)
{
    replacedSource = std::move(source);
}

} // namespace NumberUtil
