/*
 * Turns numbers into display text and typed amounts back into numbers, and makes random strings.
 * The comma form is built from the dot form, and byte sizes get their two decimals from
 * `formatDecimals`.
 */
#include "Storage/Util.h"

#include "Storage/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace Util {

Result<double> convertToNumber(const QString& text)
{
    // The place in "kmbt" plus one is the power of 1000: "2.5k" gives 1 and so 2500, and no suffix
    // gives 0, a factor of 1. `back()` needs a character, hence the test for empty text.
    const qsizetype thousands = text.isEmpty() ? 0 : QString("kmbt").indexOf(text.back().toLower()) + 1;
    const double number = readNumber(thousands > 0 ? text.chopped(1) : text);
    if (std::isnan(number))
        return Failure{"Invalid numeric value"};
    return number * std::pow(1000.0, thousands);
}

QString formatNumberWithDot(const Value& number)
{
    QString text = QString::number(number.toInt64());
    const qsizetype firstDigit = text.startsWith('-') ? 1 : 0;
    // Working from the right keeps the places still to come valid. "-1234567" gets dots at 5 and
    // 2; "-123" gets none, as 1 isn't beyond the sign.
    for (qsizetype at = text.size() - 3; at > firstDigit; at -= 3)
        text.insert(at, '.');
    return text;
}

QString formatNumberWithComma(const Value& number)
{
    return formatNumberWithDot(number).replace('.', ',');
}

QString formatBytesSize(qint64 bytes)
{
    // Largest first, since the first unit that fits is taken.
    constexpr std::pair<qint64, const char*> units[] = {{1 << 30, " GB"}, {1 << 20, " MB"}, {1 << 10, " KB"}};
    for (const auto& [size, unit] : units)
        if (bytes >= size)
            return formatDecimals(double(bytes) / double(size), 2) + unit;
    return QString::number(bytes) + " B";
}

// In the wider type the product is exact, so a number just below a tie isn't taken for one.
QString formatDecimals(double number, int decimals)
{
    const long double scale = std::pow(10.0L, decimals);
    return QString::number(double(std::floor(number * scale + 0.5L) / scale), 'f', decimals);
}

QString generateRandomString(int length)
{
    constexpr std::string_view alphabet = "abcdefghijklmopqrtuvwyzABCDEFGHIJKLMOPQRSTUVWYZ0123456789";
    QString text;
    while (text.size() < length)
        text += alphabet[size_t(NumberUtil::randomInt(0, int(alphabet.size()) - 1))];
    return text;
}

} // namespace Util
