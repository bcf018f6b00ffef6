// Small questions that the battle and the screens around it share.
#pragma once

#include "Storage/FeatureState.h"
#include "platform/display/Event.h"

struct GradeSFields {
    int gsMap = 1;    // the map that was opened last
    Value gsEnemyMap; // which enemy stands in for which on it
};
inline FeatureState<GradeSFields> GradeSState;

namespace SenjutsuInfo {

// The enemy that stands in for this one since a grade-S map was last opened; mostly itself.
QString gsEnemy(const QString& enemyId);

// Whether the key goes into a text that the player is writing.
bool typingKey(const Event& key);

// Without the trainings of which the mission room's reply says that no run is left today.
QStringList filterDoneTraining(QStringList missionIds, const Value& reply);

} // namespace SenjutsuInfo
