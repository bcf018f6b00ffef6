#pragma once

#include "platform/time/Scope.h"

#include <QString>

// How the player hears that the connection is gone, and how a request that must arrive is tried again.
struct Trouble {
    std::function<void(const QString& text)> showMessage;
    std::function<void(std::function<void()> reconnect)> askToReconnect;

    // After that many failures in a row: the first few times by itself, then whenever the player says.
    void tryAgain(Scope& scope, int failures, const std::function<void()>& again) const
    {
        constexpr int maxReconnectAttempt = 6, reconnectDelay = 5000;
        if (failures > maxReconnectAttempt)
            return askToReconnect(scope.guard(again));
        showMessage("Reconnecting...");
        scope.after(reconnectDelay, again);
    }
};
