// What skills, talents, sage skills and creatures' attacks have in common: whom they strike, how hard, and what
// follows.
#pragma once

#include "worldpack/World.h"

namespace worldpack {

struct Deed {
    Deed(const World& world, const Entry& entry, const Scale& scale, const QString& buffsReach = "self");

    static constexpr const char* keys = "name text aim power hits cooldown does effect main second";
    static constexpr const char* skillKeys = " id picture says shows splash clones throws position"; // besides those

    QString target() const { return onSelf ? "Self" : onAll ? "All" : "Single"; }

    bool onSelf;
    bool onAll;
    int hits;
    int cooldown;
    double power;    // of each hit on each target, in plain blows
    double exertion; // how much more than a plain blow it costs
    Value effects;
    QString description;
};

// The record of the skill table, with the art and the timing of its clip but without numbers and prices.
Value skillRecord(const World& world, const Entry& entry, const QString& element, double size);

// "", " II", " III" ...
QString rankSuffix(int rank);

} // namespace worldpack
