// What an attribute may hold besides plain words: `{formulas}`, and `%` within a series.
#pragma once

#include "moviec/screens/Xml.h"

namespace moviec::screens {

// A component's parameters; within a series also "%" and "index".
using Variables = QHash<QString, QString>;

// Mistakes are reported at `where`.
QString fillIn(const QString& text, const Variables& variables, const Node& where);

// Everything but "", "no" and "0".
bool isTrue(const QString& value);

} // namespace moviec::screens
