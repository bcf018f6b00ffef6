// Universal time, which says nothing of anybody's day: `day.startOfDay(utc)`. Newer Qts want a time zone where older
// ones know only this name for it.
#pragma once

#include <QTimeZone>

#if QT_VERSION < QT_VERSION_CHECK(6, 5, 0)
constexpr Qt::TimeSpec utc = Qt::UTC;
#else
constexpr QTimeZone::Initialization utc = QTimeZone::UTC;
#endif
