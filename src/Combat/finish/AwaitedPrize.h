#pragma once

#include "app/kit/WindowHold.h"

// Stands over the field from the report of a battle to its answer, and shows when that takes its time. Whoever won't
// wait for it is told what that may cost.
class AwaitedPrize : public Screen {
public:
    explicit AwaitedPrize(Main& main);

private:
    void askToLeave(const Main::Action& leave);

    WindowHold window{*this, [this] {
                          askToLeave([this] { window.letGo(); });
                          return true;
                      }};
};
