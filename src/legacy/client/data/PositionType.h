#pragma once

namespace legacy {

// From where a fighter acts: beside its target, further off, on the other half of the stage, or over the target and
// where it stands itself. The battle screen computes the point.
struct PositionType {
    using Text = const char*;

    static constexpr Text MELEE_1 = "melee1", MELEE_2 = "melee2", MELEE_3 = "melee3", MELEE_4 = "melee4";
    static constexpr Text RANGE_1 = "range1", RANGE_2 = "range2", RANGE_3 = "range3";
    static constexpr int RANGE_2_OFFSET = 600; // "melee4" goes by it, too
    static constexpr int MELEE_4_OFFSET = 600; // nothing does by this
};

} // namespace legacy
