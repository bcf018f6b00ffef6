// What the starters of special battles leave for them.
#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"

// A panel makes a world boss or a Kage active, for one battle.
struct WorldBossFields {
    bool ACTIVE = false;
    Value BOSS_ID;
    int MAX_TURNS = 0;
    double REF_HP = 0, LOCAL_HP = 0;
};

struct KageFields {
    bool ACTIVE = false;
    Value CODE;
};

// Of the last dragon hunt. The new year's boss is captured within the same range.
struct CaptureFields {
    int CAPTURE_RANGE_START = 0, CAPTURE_RANGE_END = 0; // percent of the boss's life
    int DH_MODE = -1;
};

struct GradeSFields {
    int gsMap = 1;    // the map that was opened last
    Value gsEnemyMap; // which enemy stands in for which on it
};

inline FeatureState<WorldBossFields> WorldBossState;
inline FeatureState<KageFields> KageState;
inline FeatureState<CaptureFields> CaptureState;
inline FeatureState<GradeSFields> GradeSState;
