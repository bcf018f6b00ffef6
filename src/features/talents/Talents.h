// What the talents' screens know of talents.
#pragma once

#include "features/talents/PointPacks.h"
#include "features/talents/UpgradeSheet.h"

// In the player's state: the extreme talent, then the two secret ones.
std::array<QString*, 3> talentPlaces();

// The first `count` skills of a talent, at the levels of a list of {item_id, item_level, talent_type}.
std::vector<TreeSkill> talentTree(const QString& talent, int count, const Value& learned = {});

extern const UpgradeSheet::Kind TalentLvlUP;
extern const PointPacks::Kind TalentBoost;
