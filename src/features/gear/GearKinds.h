// The kinds of things that a character carries, as the gear screen sorts them.
#pragma once

#include "Storage/player/Inventory.h"

#include <functional>
#include <span>

struct GearKind {
    using Text = QString player::Inventory::*;

    const char* tab;
    const char* prefix; // of its ids, before the "_"
    const char* label;
    Text owned;
    Text worn = nullptr;
    const char* none = nullptr; // what is worn in place of one, if it can be taken off
    bool hasCategories = false;
};

std::span<const GearKind> gearKinds(); // in the order of their tabs
const GearKind* gearKindOf(const QString& id);

// What somebody wears of a kind: the character, or one of the arena's defenders.
using WornGear = std::function<QString(const GearKind& kind)>;
QString wornByCharacter(const GearKind& kind);

// The entries that the character owns of a kind, what is worn first. A category is one of `gearSorts`.
inline const QStringList gearSorts{"Default", "Clan", "Shadow War", "Crew", "Package", "Spending", "Leaderboard"};
QStringList ownedGear(const GearKind& kind, const QString& sort = "Default", const WornGear& worn = wornByCharacter);

bool isGearWorn(const QString& id);
void removeGear(const QString& id, int count);

// Whether an item's movie has all that a figure needs to wear it.
bool isWearable(const QString& id, const class Clip& movie);

QString gearTooltip(const QString& id); // as HTML
