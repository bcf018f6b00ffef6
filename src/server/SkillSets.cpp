/*
 * Answers questions about a player's skills and swaps one skill for another wherever the player's
 * state holds it.
 */
#include "server/SkillSets.h"

namespace server {

Value skillPresetsOf(Player& player)
{
    return player.notes("skill_presets");
}

bool ownsItOrAHigherRank(const Player& player, Call& call, const QString& id)
{
    const Value skills = call.world.table("skills");
    // Walks from each owned id down its "follows" links. If c follows b and b follows a, owning c
    // answers true for a. Ids without a link end the walk, and a circle of links would never end.
    for (QString rank : player.state["inventory"].keys())
        for (; !rank.isEmpty(); rank = skills[rank]["follows"].toString())
            if (rank == id)
                return true;
    return false;
}

void replaceSkill(Player& player, const QString& skill, const QString& successor)
{
    const auto replacedIn = [&](const Value& set) {
        QStringList ids = set.toStringList();
        std::ranges::replace(ids, skill, successor);
        // An empty successor has just taken the skill's place, so this removes the skill
        // altogether. A successor already in the set would now stand twice.
        ids.removeAll(QString());
        ids.removeDuplicates();
        return ids;
    };
    player.state["inventory"].remove(skill);
    if (!successor.isEmpty())
        player.grant(successor);
    player.state.set("equipped_skills", replacedIn(player.state["equipped_skills"]));
    for (const auto& [id, set] : skillPresetsOf(player).fields())
        skillPresetsOf(player).set(id, replacedIn(set));
}

bool belongsInSet(const Value& skill)
{
    return skill["type"].toInt() >= 1 && skill["type"].toInt() <= 7;
}

int forAccountOf(const Player& player, const Value& rule)
{
    return rule[player.isPremium() ? "premium" : "free"].toInt();
}

} // namespace server
