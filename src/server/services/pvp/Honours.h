// What live battles bring, and what is remembered of them: trophies, points, the season, and both loadouts.
// A player's notes on "pvp": {trophy, won, lost, disconnected, season, season_battles, emptied (the season's barrels),
// news}.
#pragma once

#include "server/common/Villagers.h"
#include "server/services/events/SeasonScores.h"
#include "server/services/pvp/Match.h"

namespace server::pvp {

int trophiesOf(Call& call, const Villager& villager); // they follow from the time
int trophiesOf(Call& call, const Player& player);
int leagueOf(Call& call, int trophies); // an index in the rule "leagues"

// Everybody who has trophies, the best first.
std::vector<SeasonScore> trophyStandings(Call& call);

// The first three of each past season as they stood at its end, by its number: {id, name, rank, level, trophy, league,
// set}. A new game remembers the villagers of the seasons before it.
Value hallOfFame(Call& call);

// The player's notes in the running season. The one before is closed, and its league pays by letter.
Value notesOf(Call& call, Player& player);

struct Fought {
    QString battle, mode; // "ranked" or "casual"
    int host, enemy;
    std::map<int, QStringList> skills; // what each has fought with
    Match::Result result;
};

// The same two are paid only so often a day. Empty while the next battle between them still is.
QString whyUnpaid(Call& call, const Player& player, const Player& opponent);

// Books the battle. Answers what "Battle.ended" tells each of the players: {id: the winner, battle_id, trophy, rewards
// {gold, xp, points, etc}, xp and level as they are now, level_up, note: why it has brought nothing}.
std::map<int, Value> settle(Call& call, const Fought& fought);

} // namespace server::pvp
