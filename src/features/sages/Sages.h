// What the sages' screens know of sage skills. A learned one is {id, level, type}, as the server lists it.
#pragma once

#include "features/talents/PointPacks.h"
#include "features/talents/UpgradeSheet.h"

// The skills of a mode, or for "other" the common ones, at the levels of a list of learned skills.
std::vector<TreeSkill> sageTree(const QString& type, const Value& learned = {});

// Without a record of that level it has the skill's name, and does nothing.
SkillFigures sageFiguresAt(const TreeSkill& skill, int level);

// With its figures if it is learned.
QString sageSkillTooltip(const TreeSkill& skill);

extern const UpgradeSheet::Kind SenjutsuLvlUP;
extern const PointPacks::Kind SenjutsuBoost;
