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

void countSeasonWin(Player& player, Call& call, const QString& event);

} // namespace server
