#pragma once

#include "app/Screen.h"

// Six pages on how dragons are hunted.
class DragonHuntDetail : public Screen {
public:
    DragonHuntDetail(Main& main, Clip content);

private:
    void turnBy(int pages);

    const Clip panelMC;
    int currentPage = 1;
};
