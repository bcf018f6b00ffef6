#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// Takes a battle off its screen. What goes wrong in one step doesn't keep the others from being taken.
class TearDown : BattlePart {
public:
    using BattlePart::BattlePart;

    void battleFinish(); // for good; where the player goes next is the caller's

    // Players fight again on the same screen: its clip stays, and begins anew.
    void deleteBattleLikeFinish();
    void callMcToReload();

private:
    void releaseFighters() const;
    void clearScreen() const;
    void forgetBattle() const;
};

} // namespace legacy
