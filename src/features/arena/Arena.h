// What the arena's screens share: their service, and the pictures of squads and leagues.
#pragma once

#include "app/Call.h"

inline const QString arenaService = "ShadowWar.executeService";

// The arguments of one of its actions.
template <class... More>
Value arenaAction(const char* action, const More&... more)
{
    return Value::list({action, asPlayer(more...)});
}

QString arenaSeasonNumber();

void showSquad(const Clip& badge, const Value& squad); // on a `squad-badge`, which hides for an unknown one
void showLeague(const Clip& badge, const Value& league);

int standingOf(const Value& squad); // from 1, in the latest status; 0 if that doesn't list it
Value squadEffects(const Value& squad);
QString describeSquadEffects(const Value& squad); // as HTML

// A row of either board: {id, name, trophy, rank}, and `squad` if the art has a `squadMc`.
void showContender(const Clip& row, const Value& player, int index);
