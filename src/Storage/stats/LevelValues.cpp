/*
 * Finds a talent's figure for a level and adds up the figures of the talents the character has
 * learnt. Each call to `sum` reads the list anew, so nothing needs refreshing when it changes.
 */
#include "Storage/stats/LevelValues.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"

namespace talents {

double LevelValues::operator()(const QString& talent, int level) const
{
    // The first row for a talent wins. Levels count from 1, so level 4 reads index 3.
    for (const Row& row : rows)
        if (talent == QLatin1String(row.talent) && level >= 1 && level <= std::ssize(row.byLevel))
            return row.byLevel[level - 1];
    return 0;
}

// A level counts only as the server writes it: "05" is none.
double LevelValues::ofEntry(const QString& entry) const
{
    const auto [talent, level] = lists::entryOf(entry);
    return entry.section(':', 1, 1) == QString::number(level) ? (*this)(talent, level) : 0;
}

double LevelValues::sum() const
{
    double sum = 0;
    for (const QString& entry : lists::split(Character.character_talent_skills))
        sum += ofEntry(entry);
    return sum;
}

} // namespace talents
