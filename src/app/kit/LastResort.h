#pragma once

#include "app/kit/ScreenPart.h"

// For a screen whose only way out leads past the server. The first failure is only told; from the second on, the player
// is asked whether to leave without saving.
class LastResort : public ScreenPart {
public:
    // `unsaved` is what would be lost: "your gear".
    LastResort(Screen& screen, QString unsaved, Main::Action leave);

    // At each failure. Answers whether the player has been asked.
    bool offer(const QString& reason = "The server still can't be reached.");

private:
    const QString unsaved;
    const Main::Action leave;
    bool hasFailed = false;
};
