/*
 * Converts between doubles, whole numbers and texts, and checks the range before each cast from a
 * double, because C++ leaves a cast undefined when the target can't hold the value. Rounding picks
 * its whole number first and then goes through the cutting function, so both have the same limits.
 */
#include "platform/data/Numbers.h"

#include <QLocale>

#include <cmath>
#include <limits>

qint32 wrapToInt32(double number)
{
    if (!std::isfinite(number))
        return 0;
    // The remainder by 2^32 keeps the low 32 bits and brings a huge number into range of the first
    // cast. The second cast wraps: 3000000000 gives -1294967296.
    return qint32(qint64(std::abs(number) < 0x1p63 ? number : std::fmod(number, 0x1p32)));
}

qint64 roundHalfUp(double number)
{
    // Adding a half first would round 0.49999999999999994 up.
    const double below = std::floor(number);
    return cutTowardZero(number - below >= 0.5 ? below + 1 : below);
}

qint64 cutTowardZero(double number)
{
    if (!std::isfinite(number))
        return 0;
    // 2^63 is one more than a qint64 holds, so it must be caught too.
    if (number >= 0x1p63)
        return std::numeric_limits<qint64>::max();
    if (number <= -0x1p63)
        return std::numeric_limits<qint64>::min();
    return qint64(number);
}

QString numberText(double number)
{
    if (std::isnan(number))
        return QStringLiteral("NaN");
    if (std::isinf(number))
        return number > 0 ? QStringLiteral("Infinity") : QStringLiteral("-Infinity");
    if (std::abs(number) < 0x1p53 && number == std::trunc(number))
        return QString::number(qint64(number));
    return QString::number(number, 'f', QLocale::FloatingPointShortest);
}

double readNumber(const QString& text)
{
    constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();
    QStringView digits = QStringView(text).trimmed();
    if (digits.isEmpty())
        return 0;
    const double sign = digits.front() == u'-' ? -1 : 1;
    if (digits.front() == u'-' || digits.front() == u'+')
        digits = digits.mid(1);
    if (digits == u"Infinity")
        return sign * std::numeric_limits<double>::infinity();
    if (digits.isEmpty() || !(digits.front().isDigit() || digits.front() == u'.'))
        return notANumber;

    bool ok = false;
    const double number =
        digits.startsWith(u"0x", Qt::CaseInsensitive) ? double(digits.toULongLong(&ok, 16)) : digits.toDouble(&ok);
    // A number too big for a double fails with an infinite result, which is kept: "1e999" is
    // infinity.
    return ok || std::isinf(number) ? sign * number : notANumber;
}
