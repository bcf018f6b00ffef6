#pragma once

#include "app/Screen.h"

// Shows what a battle has brought. Its one button ends the battle for good, and leads back to where it was started.
// `battleRewards` opens it, and has applied the rewards by then.
class MissionReward : public Screen {
public:
    MissionReward(Main& main, const Value& result);

private:
    void showDefeat(const QString& outcome, const QString& status);
    void showSpoils(const QStringList& entries);
    void showScores(const Value& record);
    void closePop();
};
