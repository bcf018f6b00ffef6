// Waiting for what happens in real time: sockets, other threads, other processes.
#pragma once

#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>
#include <gtest/gtest.h>

#include <source_location>

// How many milliseconds to wait for what must come. Only what never does takes so long: on a crowded machine all else
// may need minutes. A test that has failed, as by waiting in vain, is less patient from then on.
inline int longPatience()
{
    return testing::Test::HasFailure() ? 20'000 : 300'000;
}

// Handles events until the condition holds. If it never does, the test fails there. With a patience of its own it may
// also not hold: that is the answer.
template <class Condition>
bool handleEventsUntil(Condition holds, std::optional<int> patience = {},
                       const std::source_location& where = std::source_location::current())
{
    QTimer lookAgain;
    lookAgain.start(2);
    for (const QDeadlineTimer deadline(patience.value_or(longPatience())); !holds();) {
        if (deadline.hasExpired()) {
            if (!patience)
                ADD_FAILURE_AT(where.file_name(), int(where.line())) << "This was waited for in vain.";
            return false;
        }
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

// Handles events until no call or load is under way.
inline bool awaitErrands(const std::source_location& where = std::source_location::current())
{
    return handleEventsUntil([] { return Clock::instance().errandsUnderWay() == 0; }, {}, where);
}
