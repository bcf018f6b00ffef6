#pragma once

#include "app/Registry.h"
#include "tour/Walkers.h"

// Tries the last of these taps, which a view's steps lead to. Twice, as a hurried hand does, it must do what it does
// once. If it changes anything on the server, the replies to its requests are lost, each in a game of its own, which
// then goes on as the player is advised: what they are told must be true, and cost no more than on a good line.
// Without a tap it only says which there are, and with one, which it leads to.
Visit tryTaps(const QString& contentFolder, const Registry::Steps& steps, const QStringList& taps);

// The same for every button of the views whose name has that word, and for those that come up behind them, with so many
// walkers at once. Answers whether there was no fault.
bool tapEverywhere(const QString& word, int walkers);

// What a copy of this program does that was started with "--walker".
void walkToTap(const QString& contentFolder);
