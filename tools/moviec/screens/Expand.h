// Writes a screen out in full: likes, series, conditions, formulas and components. Only plain elements remain.
#pragma once

#include "moviec/screens/Vocabulary.h"

namespace moviec::screens {

// A preview has samples where the game will put texts and icons.
enum class Purpose { Game, Preview };

std::vector<Node> expand(const Vocabulary& vocabulary, Purpose purpose);

} // namespace moviec::screens
