#pragma once

#include "platform/time/Clock.h"
#include "platform/time/Scope.h"

#include <QString>

// How the player hears that the connection is gone, and how a request that must arrive is tried again.
struct Trouble {
    using Hold = std::shared_ptr<void>;

    std::function<Hold(const QString& text)> showMessage; // it stays for as long as somebody keeps the hold
    std::function<void(std::function<void()> reconnect)> askToReconnect;

    // After that many failures in a row: the first few times by itself, then whenever the player says. Whoever keeps
    // what this returns until the answer comes lets the player see for how long the connection is gone.
    Hold tryAgain(Scope& scope, int failures, const std::function<void()>& again) const
    {
        if (failures > maxReconnectAttempt) {
            askToReconnect(scope.guard(again));
            return nullptr;
        }
        scope.after(reconnectDelay, again);
        return showMessage("Reconnecting...");
    }

    // On a dead line a try takes its time before it fails. It counts for as many as would have failed at once, so that
    // the player is asked just as soon.
    static int failuresSince(qint64 first) { return 1 + int((Clock::instance().now() - first) / reconnectDelay); }

private:
    static constexpr int maxReconnectAttempt = 6, reconnectDelay = 5000;
};
