#pragma once

#include "app/Registry.h"
#include "tour/Walkers.h"

// Presses every button that these steps lead to: once, and in another such game twice, as a hurried hand does. Answers
// how many there were, and names those after which the player has something else.
Visit tapEveryButton(const QString& contentFolder, const Registry::Steps& steps);

// The same from every view of the registry whose name has that word, with so many walkers at once. Answers whether two
// taps did nowhere what one doesn't.
bool tapEverywhere(const QString& word, int walkers);

// What a copy of this program does that was started with "--walker".
void walkToTap(const QString& contentFolder);
