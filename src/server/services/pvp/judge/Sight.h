// A fight in the words of the clients, who draw what they are told and work nothing out.
#pragma once

#include "server/services/pvp/judge/Duel.h"

namespace server::judge {

Value statsOf(combat::CharacterModel& fighter); // {hp, maxHp, cp, maxCp, sp, maxSp, agility}

// {skill id: {cd: turns left, or -1 for one that can't be used, cost}}
Value cooldownsOf(combat::CharacterModel& fighter);

// [{id, txt}, {id, icon: "h", amount}], each with its colour, if it has one of its own.
Value overlaysOf(const std::vector<Duel::Text>& texts);

// The event by which all play the deed that the duel has to show.
Value deedOf(Duel& duel, int otherId);

Value recordOf(combat::CharacterModel& fighter, int scrolls); // `pvp::CharacterManager` lists its fields

} // namespace server::judge
