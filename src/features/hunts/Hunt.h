// What all the hunts do alike.
#pragma once

#include "app/Screen.h"
#include "platform/data/Integrity.h"

inline const QString bossPicture = "StatichuntingHouse"; // a symbol of every enemy's movie

// Tells the player if the answer is no.
bool hashFits(Main& main, const Value& reply, const Value& signedParts, const QString& otherwise);

inline const QString invalidHash = "Invalid hash, please try again or re-logout";
QString resultOrUnknown(const Value& reply);

// For whoever has hired a team and is about to fight without it.
inline const QString aloneQuestion = "You fight this one alone, and your teammates stay behind. Fight now?";

// The `apply` of a start that changes nothing here. The server has charged for it, so a lost reply must be followed up.
inline void chargedThere(const Value&) {}

// Shows a slot for each reward, as far as they go, and hides the others.
void showDrops(Kestrova& icons, const std::vector<Clip>& slots, const Value& rewards);
void darken(const Clip& row, bool isDark);
void showLevels(const Clip& lvMc, int low, int high);
// Keeps the text at "1/2" for as long as the answer is held.
Main::Hold followRecruits(Main& main, const Clip& text);
