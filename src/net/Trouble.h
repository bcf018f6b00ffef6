#pragma once

#include "platform/time/Clock.h"
#include "platform/time/Scope.h"

#include <QString>

#include <optional>

// How the player hears that the connection is gone, and how a request that must arrive is tried again.
struct Trouble {
    using Hold = std::shared_ptr<void>;

    std::function<Hold(const QString& text)> showMessage; // it stays for as long as somebody keeps the hold
    std::function<void(std::function<void()> reconnect)> askToReconnect;

    // One such request. While it lasts, the player sees that the connection is gone.
    struct Attempt {
        std::optional<qint64> firstFailure;
        Hold notice;
    };

    // The first few times by itself, then whenever the player says. On a dead line a try takes its time before it
    // fails: it counts for as many as would have failed at once, so that the player is asked just as soon.
    void tryAgain(Scope& scope, Attempt& attempt, const std::function<void()>& again) const
    {
        constexpr int maxReconnectAttempt = 6, reconnectDelay = 5000;
        const qint64 now = Clock::instance().now();
        attempt.firstFailure = attempt.firstFailure.value_or(now);
        if ((now - *attempt.firstFailure) / reconnectDelay >= maxReconnectAttempt) {
            attempt.notice.reset();
            return askToReconnect(scope.guard(again));
        }
        if (!attempt.notice)
            attempt.notice = showMessage("Reconnecting...");
        scope.after(reconnectDelay, again);
    }
};
