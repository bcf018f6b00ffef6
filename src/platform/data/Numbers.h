// The ways in which a number becomes a whole number or a text. Not-a-number and the infinities become 0.
#pragma once

#include <QString>

qint32 wrapToInt32(double number);   // cuts the fraction, then keeps the low 32 bits
qint64 roundHalfUp(double number);   // 2.5 gives 3, -2.5 gives -2; held within 64 bits
qint64 cutTowardZero(double number); // -2.9 gives -2; held within 64 bits

// The shortest decimal text that reads back as the number: no exponent, no ".0". Also "NaN" and "Infinity".
QString numberText(double number);

// The number that a whole text spells, blanks around it aside; 0 for the empty text, not-a-number for anything else.
double readNumber(const QString& text);
