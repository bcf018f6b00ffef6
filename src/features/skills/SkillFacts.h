// What the screens about skills have in common: a skill's facts on a panel, and the tabs of the character's elements.
#pragma once

#include "app/kit/Kestrova.h"

// The names of a panel's parts.
struct SkillFactNames {
    QString icon = "iconMC", name = "txt_name", level = "txt_level", cost = "txt_cp", damage = "txt_dmg";
    QString cooldown = "txt_cd", description = "txt_description";
};

// Also shows the panel, and the skill's type on its `iconType`.
void showSkillFacts(Kestrova& icons, const Clip& panel, const QString& skillId, const SkillFactNames& names = {});

// On a `skill-type`, which hides for a type that has no picture.
void showSkillType(const Clip& mark, int type);

constexpr int taijutsuType = 6, genjutsuType = 7;
std::array<int, 3> characterElements(); // 0 for an empty place
QString skillTypeName(int type);

// Answers the art's tabs, `element_mc0` and on. The first three get the pictures and names of the character's elements;
// those of empty places hide, and the rest close ranks.
std::vector<Clip> arrangeElementTabs(Kestrova& icons, const Clip& art);
