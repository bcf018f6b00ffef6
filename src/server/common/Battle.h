// The one battle that a character has open. Every mode starts and finishes through here. This is the other end of the
// example in src/Combat/README.md:
//
//     // [.., zone]
//     Value startBattle(Player& player, Call& call)
//     {
//         const Value terms = Value::record({{"zone", call[2].toInt()}});
//         const BattleStart start{.mode = "marsh", .price = "material_509:5", .terms = terms};
//         return success({{"code", openBattle(player, call, start)}});
//     }
//
//     // [character id, zone, code, total damage, digest, report, session key]
//     Value finishBattle(Player& player, Call& call)
//     {
//         return settleBattle(player, {"marsh", call[2], call[4], call[5]}, [&](const Value& battle) {
//             return victory(player, call, call.world.rules("marsh")["prizes"][battle["terms"]["zone"].toInt()]);
//         });
//     }
//
//     const Service marsh("Marsh", {{"startBattle", startBattle}, {"finishBattle", finishBattle, keyAt(6)}});
#pragma once

#include "server/Call.h"
#include "server/common/Energy.h"

#include <functional>

namespace server {

struct BattleStart {
    QString mode;       // only a finish of the same mode settles it
    Value price;        // a reward list, paid now; a defeat doesn't bring it back
    Value terms;        // what the finish must know, so that it need not believe the game
    QString code;       // where the game chooses it; else ten random characters
    QString run;        // where there are only so many a day: the name under which `runsToday` counts this one
    SpentEnergy energy; // what `Energy::spend` has answered
};

int runsToday(Player& player, const QString& run);
void countRun(Player& player, const QString& run, int change); // for one that is skipped, or given back

// Answers the code. The game doesn't report a defeat, so a battle that is still open counts as lost; one that
// was never entered is given back, whatever its mode.
QString openBattle(Player& player, Call& call, const BattleStart& start);

struct BattleFinish {
    QString mode;
    Value code;
    Value digest; // `battleDigest` of the character, the code and the report
    Value report;
    bool countsAsWon = true; // else `pay` decides that, for a battle that is reported even if it is lost
};

// Closes the open battle and answers what `pay` answers; refuses unless mode, code and digest are right. `pay` is given
// {terms, started: in seconds since 1970, used: [the ids of the consumables]}. The game sends a finish again after a
// lost connection: that one pays nothing and gets the same reply.
Value settleBattle(Player& player, const BattleFinish& finish, const std::function<Value(const Value& battle)>& pay);

// The player's notes "battles_won" are {mode: how many}. `settleBattle` counts its own; this is for a win that needed
// no battle, and for live ones.
void countWins(Player& player, const QString& mode, int wins);
void countWins(Player& player, const QString& mode, int wins, int thisMonth); // some of them longer ago

// All wins of a month, of whatever mode, are the count of the `Milestones` that are named by this and, say, "2026-03".
inline const QString wonIn = "won in ";

// What a won battle brings in any mode: the rewards, the levels that they reach, experience for the pet. The recruits
// go home. Answers the reply that the reward screen reads: {status, xp, level, level_up, result: [xp, gold, [the
// rest]]}.
Value victory(Player& player, Call& call, const Value& rewards);
Value victoryAlone(Player& player, Call& call, const Value& rewards); // the recruits weren't let in, and stay

// As far as experience and rank allow after a battle, which may bring more than one level.
bool riseInLevel(Player& player);

// A battle that couldn't begin is closed, and its price, run and energy are given back: the one whose code the game
// names, or one of that mode for which the game has never asked for the player's record, as when the start's reply was
// lost.
void cancelBattle(Player& player, const Value& code);
void cancelUnenteredBattle(Player& player, const QString& mode);
bool wasCancelled(const Player& player, const Value& code); // for a mode that has more to give back; of the last one

// Without an open battle, as in a test battle, these do nothing.
void noteBattleEntered(Player& player);
void noteItemUsed(Player& player, const QString& item);
void abandonBattle(Player& player);

// A live match takes its items itself. The game reports each of them all the same, and must not pay again.
void takeItemInMatch(Player& player, const QString& item);
bool wasTakenInMatch(Player& player, const QString& item); // once for each, until the next battle begins

// The text in which a start request describes its enemies: "id:ene_01|hp:0|agility:0#id:…", as the table has them.
QString enemyStatText(World& world, const QStringList& enemies);

} // namespace server
