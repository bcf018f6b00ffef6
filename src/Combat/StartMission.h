#pragma once

class Main;
class QString;

// Asks the server for the mission and, given its code, begins the battle. A refusal is told.
void startMission(Main& main, const QString& missionId);
