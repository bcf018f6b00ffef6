// Talents, sage skills and effects may list `passive_stats`, each {field, calc, amount}: bonuses that need no rule of
// their own. One with `types`, `skills` or `taijutsu` counts only during such an attack.
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <optional>

namespace combat {

class Fighter;

enum class Calc { Any, Number, Percent };

// The sum for one field. With a base, an entry in percent gives that share of it.
double talentStat(Fighter& fighter, Key field, Calc calc = Calc::Any, std::optional<double> base = {});

} // namespace combat
