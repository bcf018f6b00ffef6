#include "app/kit/Ranks.h"

#include "Storage/Character.h"
#include "Storage/Reward.h"

namespace {

// Rewards of other kinds are only shown.
void takeExamReward(const QString& entry, bool withMaterials)
{
    if (entry.contains("wpn_"))
        Character.addWeapon(entry);
    else if (entry.contains("set_"))
        Character.addSet(entry);
    else if (entry.contains("skill_"))
        Character.updateSkills(entry);
    else if (withMaterials && entry.contains("material_"))
        Character.addMaterials(entry);
    else if (entry.contains("tokens_"))
        Character.addTokens(Value(entry.section('_', 1, 1)).toInt64());
}

void promote(Main& main, const QString& rank, const Value& rewards, bool withMaterials)
{
    const QStringList entries = Character.fillRewards(Reward::entriesOf(rewards));
    if (entries.isEmpty())
        return;
    Character.character_rank = rank;
    for (const QString& entry : entries)
        takeExamReward(entry, withMaterials);
    main.refreshHud();
    main.giveReward(Main::Gift::Got, rewards);
}

} // namespace

void makeChunin(Main& main, const Value& rewards)
{
    promote(main, "3", rewards, false);
}

void makeJounin(Main& main, const Value& rewards)
{
    promote(main, "5", rewards, true);
}
