// Small routines on the numbers, formulas and lists of the game data.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

namespace Util {

// "level*2+1" with {"level": 10} gives 21. It knows + - * / % ^ and brackets, but no sign in front of a number. An
// unknown name is dropped; an operator without its operands gives not-a-number.
double calculateFromString(const QString& formula, const Value& variables = {});

// An amount that may end in k, m, b or t: "2.5k" gives 2500.
Result<double> convertToNumber(const QString& text);

QString formatNumberWithDot(const Value& number);    // "1.234.567", of a whole number or its decimal text
QString formatNumberWithComma(const Value& number);  // "1,234,567"
QString formatBytesSize(qint64 bytes);               // "1.50 KB"
QString formatDecimals(double number, int decimals); // the nearest such text; of two, the larger

QString generateRandomString(int length); // of letters and digits, for the one-time codes of requests

inline Value copy(const Value& value)
{
    return value.copy();
}

} // namespace Util
