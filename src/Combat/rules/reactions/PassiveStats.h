// Talents, sage skills and effects may list `passive_stats`, each {field, calc, amount}: bonuses that need no rule of
// their own. One with `types`, `skills` or `taijutsu` counts only during such an attack.
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <optional>

namespace combat {

class Fighter;

enum class Calc { Any, Number, Percent };

// An entry as it has been read.
struct PassiveStat {
    QString field;
    Calc calc; // Any if it says neither
    double amount;
    Value conditions; // the entry itself, if it has any and they count
};

// The sum for one field. With a base, an entry in percent gives that share of it.
double talentStat(Fighter& fighter, Key field, Calc calc = Calc::Any, std::optional<double> base = {});

// The field's percentage of the base, rounded down, and its flat amount, rounded.
int passiveShareOf(Fighter& fighter, Key field, int base);

// What the sage skills add to the maxima, apart from their entries in percent.
double maxHpBonus(Fighter& fighter, int base);
double maxCpPct(Fighter& fighter);

} // namespace combat
