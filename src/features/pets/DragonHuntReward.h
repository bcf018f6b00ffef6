#pragma once

#include "Storage/FeatureState.h"
#include "app/Screen.h"

struct DragonHuntRewardVisit {
    bool returnToCombine = false; // the combination has closed to show it, and opens again afterwards
};
inline FeatureState<DragonHuntRewardVisit> DragonHuntRewardState;

// The pets that dragons and combinations yield, in four ranks.
class DragonHuntReward : public Screen {
public:
    DragonHuntReward(Main& main, Clip content);

private:
    void closePanel();
};
