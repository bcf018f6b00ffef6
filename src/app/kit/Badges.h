// What a character is, at a glance. Each function takes the kit's badge of that name, and a field of a character's
// record as it comes.
#pragma once

#include "app/Main.h"

// For 0 or nothing, a badge shows its frame "none", or hides if it has no such frame.
void showRank(const Clip& badge, const Value& rank);
void showElement(const Clip& badge, const Value& element);

// Without a talent it shows a free place, or else a lock.
void showTalent(Main& main, const Clip& badge, const Value& talentId, bool isLocked = false);

// A base class has a frame of the badge. Any other class is shown by the icon of its skill, in place of the badge's
// art; texts and `changeClassBtn` stay.
void showClass(const Clip& badge, const Value& classId);

namespace SpecialClass {

// A class is named by the id of its skill. These five are chosen in the special jounin exam.
inline const QStringList CLASS_SKILL_ARR{"skill_4002", "skill_4004", "skill_4001", "skill_4003", "skill_4000"};
bool isBaseClass(const Value& classId);
QString classFrame(const Value& classId);
QString skillName(const Value& classId);
QString className(const Value& givenName, const Value& classId);

} // namespace SpecialClass
