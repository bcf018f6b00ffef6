#include "app/kit/Ranks.h"

#include "Storage/Character.h"
#include "Storage/Reward.h"

namespace {

using enum Reward::Kind;

// Rewards of other kinds are only shown.
void promote(Main& main, const QString& rank, const Value& rewards, const QList<Reward::Kind>& applied)
{
    const std::vector<Reward> entries = Reward::parseList(rewards, Character.character_gender);
    if (entries.empty())
        return;
    Character.character_rank = rank;
    for (const Reward& reward : entries)
        if (applied.contains(reward.kind))
            Character.addReward(reward);
    main.refreshHud();
    main.giveReward(Main::Gift::Got, rewards);
}

} // namespace

void makeChunin(Main& main, const Value& rewards)
{
    promote(main, "3", rewards, {Weapon, Set, Skill, Tokens});
}

void makeJounin(Main& main, const Value& rewards)
{
    promote(main, "5", rewards, {Weapon, Set, Skill, Material, Tokens});
}
