// What the game says about an item, a skill, a pet or an amount of money.
#pragma once

#include "platform/data/Value.h"

// The tooltip of an icon, as HTML. `id` has no count, and its gender is filled in.
QString itemTooltip(const QString& id);

QString skillTooltip(const Value& skill); // the same, of a record of the SkillLibrary

// Two class skills leave a gap in their text for an amount that grows with the level. This fills it for the player.
QString skillDescription(const Value& skill);
// That amount: what the healer heals, and what the sword master deals to somebody unhurt.
double classSkillAmount(const QString& id, double level);

// The plainer text that some screens show in its place.
QString getTooltipTextForItem(const QString& id);

QString capitalizeFirstLetter(const QString& text);

// "\nYou can use it from level 40.", behind every question about buying something; empty if the player can use it now.
// Of a reward list it names the level for all of it.
QString whenUsable(const Value& wares);

// What stands on the icon of a reward: "x3" for "material_01:3", and "Owned" for a skill or item that the player has.
// The first is empty without a count, the second with one.
QString countLabel(const QString& reward);
QString ownedLabel(const QString& reward);
