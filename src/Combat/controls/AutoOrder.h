// The order in which auto battle uses a character's skills, kept on the device. A step is "C" for the class skill, or
// "S:" (equipped), "T:" (talent) or "SS:" (sage) and a skill's id.
#pragma once

#include "Storage/FeatureState.h"

#include <QStringList>

class LocalStores;

// Of the character that is being played.
QStringList autoGetOrder(LocalStores& stores);
void autoSaveOrder(LocalStores& stores, const QStringList& order);

struct AutoBattleState {
    bool autoOn = false;
    int autoPtr = 0; // the step at which the next search begins
};
inline FeatureState<AutoBattleState, Lasts::ForTheRun> AutoPlay;
