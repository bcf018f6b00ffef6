#pragma once

#include "app/Screen.h"

// Where the screens send a player who wants more tokens or gold. It sells nothing itself: it opens the server's page.
class Recharge : public Screen {
public:
    explicit Recharge(Main& main);
};
