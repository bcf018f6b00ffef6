#pragma once

#include "legacy/client/base/Fighter.h"
#include "platform/data/Numbers.h"
#include "platform/data/Value.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace legacy {

// The attacker's action on its way to one target.
//
// Its damage is a change of HP, 0 or below, whatever is taken off it. Each step takes what the one before it left, and
// rounds for itself, halves up: so it matters whether it rounds the damage or its size.
struct Blow {
    FighterPtr target;
    Value action; // the attacker's, with an effect that is this target's own
    Value skill;  // the record of the one that it uses; missing if it uses none
    Value entry;  // what comes of it, for the screen: a `damageEntry`
    int damage = 0;
    int given = 0;          // the HP that the target's talents have given it beside the blow
    int reboundPercent = 0; // what goes back to the attacker, if any does
    bool isDirect = false;  // past all protection

    double size() const { return std::abs(double(damage)); }
    void stop() { damage = 0; }

    // By so many percent …
    void strengthen(double percent) { add(-rounded(size() * percent / 100)); }
    void weaken(double percent) { add(rounded(size() * percent / 100)); }
    void reduce(double percent) { add(-rounded(damage * percent / 100)); } // as `weaken`, but for halves
    // … to so many percent …
    void scale(double percent) { become(rounded(damage * percent / 100)); }
    void scaleAndCut(double percent) { become(damage * percent / 100); }
    // … and by so many points.
    void add(double change) { become(damage + change); }
    void deepen(double points) { add(-points); }

    void become(double change)
    {
        damage = wrapToInt32(std::clamp<double>(change, -std::numeric_limits<int>::max(), 0));
    }

    static double rounded(double number) { return double(roundHalfUp(number)); }
};

} // namespace legacy
