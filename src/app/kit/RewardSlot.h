#pragma once

#include "app/kit/Kestrova.h"

// Fills a `reward-slot` with an entry of a reward list: its icon and tooltip, "x3" if it gives more than one, and
// "Owned" if the player has it. The slot has those of `amtTxt` (or `amountTxt`) and `ownedTxt` that it is to show.
// With `countsOne`, an entry that ends in ":1" reads "x1".
void showReward(Kestrova& icons, const Clip& slot, const QString& reward, bool countsOne = false);

// The level on a thing's dark plate, in red as long as the player can't use it.
void showLevel(const Clip& text, const Value& level, bool isUsable);

// Writes into the text of a `count-tag`, and fits the ink behind it; without words there is none.
void setTagText(const Clip& text, const QString& words);
