#include "app/kit/Countdown.h"

Countdown::TimeLeft Countdown::TimeLeft::of(qint64 seconds)
{
    return {.days = seconds / 86400, .hours = seconds / 3600 % 24, .minutes = seconds / 60 % 60};
}

QString Countdown::TimeLeft::text() const
{
    return QString("%1d %2h %3m").arg(days).arg(hours).arg(minutes);
}

void Countdown::start(const Deadline& end, Show show, Ended ended)
{
    constexpr int step = 10'000;
    stop();
    const qint64 left = end.secondsLeft();
    if (left > 0)
        nextTick = scope.after(step, [this, end, show, ended] {
            if (end.secondsLeft() > 0)
                return start(end, show, ended);
            if (ended)
                nextTick = scope.after(step, ended);
            show({});
        });
    show(TimeLeft::of(left));
}

void Countdown::startSeason(const Clip& text, int season, qint64 secondsLeft, Ended ended)
{
    start(
        Deadline(secondsLeft), [text, season](const TimeLeft& left) { Clip(text).setText(seasonText(season, left)); },
        std::move(ended));
}

QString seasonText(int number, const Countdown::TimeLeft& left)
{
    return QString("Season %1 ends in %2d %3h").arg(number).arg(left.days).arg(left.hours);
}
