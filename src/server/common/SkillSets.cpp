/*
 * Keeps a character's skills in step across the inventory, the equipped set, the presets and the
 * arena defenders. A skill that is replaced or lost has to change in all four, which
 * `replaceSkill` does in one go. `checkSkillSet` judges a new set before it is stored, while
 * `stillOwned` thins out an old one without a refusal.
 */
#include "server/common/SkillSets.h"

#include "server/Refusal.h"
#include "server/common/Defenders.h"

namespace server {

Value skillPresetsOf(Player& player)
{
    return player.notes("skill_presets");
}

bool ownsItOrAHigherRank(const Player& player, Call& call, const QString& id)
{
    const Value skills = call.world.table("skills");
    // Walks down from everything owned: if C follows B and B follows A, owning C answers for A and
    // B too. The walk ends where "follows" is empty, so the table must hold no circle.
    for (QString rank : player.state["inventory"].keys())
        for (; !rank.isEmpty(); rank = skills[rank]["follows"].toString())
            if (rank == id)
                return true;
    return false;
}

QStringList stillOwned(const Player& player, QStringList skills)
{
    skills.removeIf([&](const QString& id) { return player.amountOf(id) <= 0; });
    return skills;
}

void replaceSkill(Player& player, const QString& skill, const QString& successor)
{
    // Without a successor the skill becomes an empty id, which is then removed. If the successor
    // was in the set already, one of the two goes: A, B, C with A replaced by B gives B, C.
    const auto replacedIn = [&](const Value& set) {
        QStringList ids = set.toStringList();
        std::ranges::replace(ids, skill, successor);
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
    // Each defender is a record that is changed in place, so it needn't be put back as the presets
    // above are.
    for (auto [id, defender] : savedDefenders(player).fields())
        defender.set("skills", replacedIn(defender["skills"]));
}

bool belongsInSet(const Value& skill)
{
    return skill["type"].toInt() >= 1 && skill["type"].toInt() <= 7;
}

void checkSkillSet(Call& call, const Player& player, QStringList set, const Value& before)
{
    const int most = call.world.rules("skills")["setSize"].toInt();
    require(!set.isEmpty(), "Take at least one skill.");
    require(set.size() <= most, QString("A set holds %1 skills at most.").arg(most));
    // Answers how many were removed, so 0 means that no skill stood there twice.
    require(set.removeDuplicates() == 0, "A set holds each skill once.");
    for (const QString& id : set) {
        const Value skill = call.world.table("skills")[id];
        const QString name = skill["name"].toString();
        require(belongsInSet(skill), "Something in this set is no skill that can be equipped.");
        require(player.amountOf(id) > 0, "You haven't learned " + name + ".");
        // `before` excuses only the level. Owning the skill and its kind are checked even if it
        // was in the set already.
        require(skill["level"].toInt() <= player.level() || before.contains(id),
                name + " needs level " + skill["level"].toString() + ".");
    }
}

int forAccountOf(const Player& player, const Value& rule)
{
    return rule[player.isPremium() ? "premium" : "free"].toInt();
}

} // namespace server
