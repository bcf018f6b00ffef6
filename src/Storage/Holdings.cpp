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
    for (const QString& list :
         {Character.character_weapons, Character.character_back_items, Character.character_accessories,
          Character.character_sets, Character.character_hairs, Character.character_materials,
          Character.character_essentials, Character.character_consumables, Character.character_skills,
          Character.character_animations})
        for (const lists::Entry& entry : lists::entries(list))
            all.counts[entry.id] = std::max(1, entry.number);
    return all;
}

qint64 Holdings::countOf(const QString& id) const
{
    const auto found = counts.find(id == "token" ? "tokens" : id);
    return found == counts.end() ? 0 : found->second;
}

// Experience begins anew with each level.
bool Holdings::lacksAnyOf(const Holdings& before) const
{
    return std::ranges::any_of(
        before.counts, [this](const auto& had) { return had.first != "xp" && countOf(had.first) < had.second; });
}

QStringList Holdings::gainsSince(const Holdings& before) const
{
    QStringList gains;
    for (const auto& [id, count] : counts)
        if (const qint64 more = count - before.countOf(id); more > 0 && !standing.contains(id))
            gains << QString(id.contains('_') ? "%1:%2" : "%1_%2").arg(id).arg(more);
    return gains;
}
