#pragma once

#include "app/Screen.h"

// The trophies that a battle in the arena has brought.
class ShadowWarReward : public Screen {
public:
    ShadowWarReward(Main& main, const Value& trophies);

private:
    void closePop();
};
