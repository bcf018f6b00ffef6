#pragma once

namespace combat {

class EnemyModel;

// Lets an enemy whose record asks for it plan its turn, and plays that turn. False: the enemy chooses for itself.
bool runEnemyTurn(EnemyModel& enemy);

} // namespace combat
