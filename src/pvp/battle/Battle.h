#pragma once

#include "app/Screen.h"

namespace pvp {

class Hub;

// The scene of a live battle.
class Battle final : public Screen {
public:
    Battle(Main& main, Hub& hub, const Value& record);

    void begin();

    Hub& hub;
    const Value record;

private:
    LoadQueue backgrounds;
};

} // namespace pvp
