// What follows a battle: its one finish request, the next step of its chain or exam, or the word that it was lost.
//
// Where another feature takes over, it is asked for by name (`Registry::continuation`). Exams, grade-S runs, event
// chains and the clan enter theirs; the tables in this folder have the names.
#pragma once

#include "app/Main.h"

namespace combat {
class Fight;
}

// All that is still needed of a battle, which may be gone before its finish is through.
struct Outcome {
    bool won = false;
    QString mode;
    double totalDamage = 0;
    int turns = 0;           // everybody's
    int playerTurnsLeft = 0; // where they are counted
    QStringList team;        // the fighters' ids
    int capturedAt = -1;
    Value remainingStatus = Value::list();

    bool againstWorldBoss = false;
    double wbEffect = 0;
    int wbHits = 0, wbAllHits = 0;
};

Outcome outcomeOf(const combat::Fight& fight, bool won);

// Ends with `resetGameModes`.
void finishBattle(Main& main, const Outcome& outcome);

// For a battle that couldn't begin: the server gives back what its start has cost.
void cancelBattle(Main& main);

// Clears the flags that hold for one battle. Those of a chain stay until the reward screen closes.
void resetGameModes(Main& main);

// If nobody has entered the continuation, the reward screen opens, with nothing in it.
void continueOrReward(Main& main, const QString& continuation, const Value& argument = {});
