// Small questions that the battle and the screens around it share.
#pragma once

#include "platform/display/Event.h"

namespace SenjutsuInfo {

// Whether the key goes into a text that the player is writing.
bool typingKey(const Event& key);

// Without the trainings of which the mission room's reply says that no run is left today.
QStringList filterDoneTraining(QStringList missionIds, const Value& reply);

} // namespace SenjutsuInfo
