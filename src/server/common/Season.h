// Clans, crews and the arena share one calendar: a season is a month.
#pragma once

#include "server/Call.h"

namespace server {

inline QDate firstSeason(const Call& call)
{
    return QDate::fromString(call.world.rules("server")["firstSeason"].toString(), "yyyy-MM");
}

struct Season {
    explicit Season(Call& call) : Season(call, call.now.date()) {}
    Season(Call& call, QDate day) // the one to which that day belongs
        : firstDay(day.year(), day.month(), 1), lastDay(firstDay.addMonths(1).addDays(-1)),
          secondsLeft(call.now.secsTo(call.startOf(lastDay.addDays(1))))
    {
        const QDate first = firstSeason(call);
        number = std::max(1, (firstDay.year() - first.year()) * 12 + firstDay.month() - first.month() + 1);
    }

    QDate firstDayOf(int season) const { return firstDay.addMonths(season - number); }

    QDate firstDay;
    QDate lastDay;
    qint64 secondsLeft;
    int number;
};

} // namespace server
