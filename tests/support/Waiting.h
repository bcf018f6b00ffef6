// Waiting for what happens in real time: sockets, other threads, other processes.
#pragma once

#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

// Milliseconds. Only what never comes takes so long: on a crowded machine all else may need minutes.
constexpr int longPatience = 300'000;

// Handles events until the condition holds; false if patience ends before.
template <class Condition>
bool handleEventsUntil(Condition holds, int patience = longPatience)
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
