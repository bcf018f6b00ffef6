// What follows a battle: the word that it was lost, the next one of its chain, or the one request that reports it.
#pragma once

#include "Storage/player/Battle.h"
#include "app/Main.h"

namespace combat {
class Fight;
}

// All that is still needed of a battle, which may be gone before its finish is through.
struct BattleOutcome {
    player::BattleKind kind;
    bool won = false;
    double totalDamage = 0;
    int turns = 0;                 // everybody's
    int playerTurnsLeft = 0;       // where they are counted
    QStringList team;              // the fighters' ids
    Value actions = Value::list(); // the player's
    int capturedAt = -1;
    Value remainingStatus = Value::list();

    double wbEffect = 0;
    int wbHits = 0, wbAllHits = 0;
};

BattleOutcome outcomeOf(const combat::Fight& fight, bool won);

void finishBattle(Main& main, const BattleOutcome& outcome);

// For a battle that couldn't begin: the server gives back what its start has cost.
void cancelBattle(Main& main);

// ---- For a kind that is reported to a service of its own: its `next` makes the request and takes the answer.

// What the battle brought about, and the proof that it belongs to this battle.
struct Report {
    explicit Report(const BattleOutcome& outcome);

    QString text; // JSON: the turns, the damage, and the player's actions
    QString digest;
};

// Until it is answered, the player reads that the prize is awaited.
void sendReport(Main& main, const Request& request, Main::OnReply take);

// Who has fought goes home. Whoever wasn't let in stays, unless the server has sent them home, too.
void sendHome(Main& main, const QStringList& team = {});
