// Who has won how many battles of a seasonal event in a month, the villagers included. An event is named by its key
// among the `events` of world/rules/seasons.json ("christmas"), where it also has a `title`.
#pragma once

#include "server/Call.h"

namespace server {

struct SeasonScore {
    int id; // of a character that exists
    qint64 score;
};

// In the month of that day, so far; the best first, and nobody who has won nothing.
std::vector<SeasonScore> seasonScores(Call& call, const QString& event, QDate day);
bool hasPlayersWins(Call& call, const QString& event, QDate day); // costs next to nothing

void countSeasonWin(Player& player, Call& call, const QString& event);

// These two serve any board whose scores stand in order.
struct Standing {
    qint64 points = 0;
    int place = 0; // without points, none
};
Standing standingOf(const Player& player, const std::vector<SeasonScore>& scores);

// As many as a board shows, each {id, char_id, name, rank, sets} and its score under that name.
Value boardRows(Call& call, const std::vector<SeasonScore>& scores, const QString& scoreField);

} // namespace server
