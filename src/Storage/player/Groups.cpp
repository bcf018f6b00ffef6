/*
 * Names squads and leagues by using their number as an index from 0, so the order of each list is
 * its numbering.
 */
#include "Storage/player/Groups.h"

namespace player {
namespace {

// Both squad lists must keep the same order.
const QStringList squadNames = {"assault", "ambush", "medic", "kage", "hq"};
const QStringList squadFullNames = {"Assault Squad", "Ambush Squad", "Medic Squad", "Kage Squad", "HQ Squad"};
const QStringList leagues = {"Bronze", "Silver", "Gold", "Platinum", "Diamond", "Master", "Grand Master", "Sage"};

} // namespace

QString Groups::getSquadName(int squad)
{
    // A negative or too large number gets the fallback.
    return squadNames.value(squad, "No Squad");
}

QString Groups::getSquadFullName(int squad)
{
    return squadFullNames.value(squad, "No Squad");
}

QString Groups::getLeagueFullName(int league)
{
    return leagues.value(league, "No League");
}

} // namespace player
