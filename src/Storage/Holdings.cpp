/*
 * Takes a count of all that the loaded character has and subtracts an earlier count from it. A
 * caller keeps the result of `now` from before an event, takes another afterwards and asks the
 * later one for the difference, as numbers or as a reward list.
 */
#include "Storage/Holdings.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"

namespace {

const QStringList standing{"level", "rank", "pets"}; // no reward list has them

} // namespace

Holdings Holdings::now()
{
    Holdings all;
    all.counts = {{"gold", Character.gold()},
                  {"tokens", Character.account_tokens},
                  {"tp", Character.tp()},
                  {"ss", Character.character_ss},
                  {"xp", Character.xp()},
                  {"prestige", Character.prestige()},
                  {"merit", Character.character_merit},
                  {"pvp", Character.character_pvp_point},
                  {"level", Character.level()},
                  {"rank", Character.rank()},
                  {"pets", Character.pet_count}};
    // An entry without ":" counts as 1, since `entryOf` would give it 0.
    for (const QString& list :
         {Character.character_weapons, Character.character_back_items, Character.character_accessories,
          Character.character_sets, Character.character_hairs, Character.character_materials,
          Character.character_essentials, Character.character_consumables, Character.character_skills,
          Character.character_animations})
        for (const QString& entry : lists::split(list))
            all.counts[lists::entryOf(entry).id] = entry.contains(':') ? lists::entryOf(entry).number : 1;
    return all;
}

// Experience begins anew with each level.
Holdings::Counts Holdings::changesSince(const Holdings& before) const
{
    // An id that only the earlier count has starts from 0 here, so three lost pieces of it come
    // out as -3.
    Counts changes = counts;
    for (const auto& [id, count] : before.counts)
        changes[id] -= count;
    // The lookup adds a "level" of 0 if there was none; the erasure of zeros below removes it
    // again.
    if (changes["level"] != 0)
        changes.erase("xp");
    std::erase_if(changes, [](const auto& change) { return change.second == 0; });
    return changes;
}

QStringList Holdings::gainsSince(const Holdings& before) const
{
    QStringList gains;
    // An id with "_" takes its number after ":", one without takes it after "_": "wpn_02:3", but
    // "gold_500".
    for (const auto& [id, more] : changesSince(before))
        if (more > 0 && !standing.contains(id))
            gains << QString(id.contains('_') ? "%1:%2" : "%1_%2").arg(id).arg(more);
    return gains;
}
