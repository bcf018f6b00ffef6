// Waiting for what happens in real time: sockets, other threads, other processes.
#pragma once

#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

// Handles events until the condition holds; false if it doesn't within a minute, or so many milliseconds.
template <class Condition>
bool handleEventsUntil(Condition holds, int patience = 60'000)
{
    QTimer lookAgain;
    lookAgain.start(2);
    for (const QDeadlineTimer deadline(patience); !holds();) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

// Handles events until no call or load is under way.
inline bool awaitErrands()
{
    return handleEventsUntil([] { return Clock::instance().errandsUnderWay() == 0; });
}
