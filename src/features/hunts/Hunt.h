// What all the hunts do alike.
#pragma once

#include "app/Screen.h"
#include "platform/data/Integrity.h"

inline const QString bossPicture = "StatichuntingHouse"; // a symbol of every enemy's movie

// Tells the player if the answer is no. Then the battle never begins, and what the server has charged for it comes
// back.
bool hashFits(Main& main, const Value& reply, const Value& signedParts, const QString& otherwise);

inline const QString invalidHash = "Invalid hash, please try again or re-logout";
QString resultOrUnknown(const Value& reply);

// For whoever has hired a team and is about to fight without it.
inline const QString aloneQuestion = "You fight this one alone, and your teammates stay behind. Fight now?";

// Shows a slot for each reward, as far as they go, and hides the others.
void showDrops(Kestrova& icons, const std::vector<Clip>& slots, const Value& rewards);
void darken(const Clip& row, bool isDark);
void showLevels(const Clip& lvMc, int low, int high);
// Keeps the text at "1/2" for as long as the answer is held.
Main::Hold followRecruits(Main& main, const Clip& text);
