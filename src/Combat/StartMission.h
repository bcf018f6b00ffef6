#pragma once

#include <functional>

class Main;
class QString;

// Asks the server for the mission and, given its code, begins the battle and then calls `begun`. A refusal is told.
void startMission(Main& main, const QString& missionId, std::function<void()> begun = {});
