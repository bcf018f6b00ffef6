#include "server/services/pvp/Loadout.h"

#include "server/common/SkillSets.h"

namespace server::pvp {
namespace {

// "offense", "defense", "control" or "hybrid", as the library's book of effects has it.
QString purposeOf(Call& call, const Value& effect)
{
    const Value book = call.world.table("gamedata")["encyclopedia"]["data"]["effect"];
    for (const Value& entry : book[effect["type"] == "Buff" ? "buffs" : "debuffs"])
        if (entry["name"] == effect["effect_name"])
            return entry["category"].toString();
    return {};
}

// A blow is offense whatever else it does. Without one, a skill is for what its first effect is for.
bool isOffense(Call& call, const Value& skill)
{
    if (skill["damage"].toNumber() > 0)
        return true;
    const QString purpose =
        purposeOf(call, call.world.table("skill-effect")[skill["id"].toString()]["skill_effect"][0]);
    return skill["target"] == "Self" ? purpose != "defense" : purpose == "offense";
}

} // namespace

Value skillPool(Call& call, const Player& player)
{
    const Value skills = call.world.table("skills");
    Value pool = Value::list();
    for (const QString& id : player.state["inventory"].keys()) {
        const Value skill = skills[id];
        if (belongsInSet(skill) &&
            (skill["level"].toInt() <= player.level() || player.state["equipped_skills"].contains(id)))
            pool.push(Value::record(
                {{"id", id}, {"type", skill["target"] == "Self" ? 1 : 2}, {"cat", isOffense(call, skill) ? 1 : 2}}));
    }
    return pool;
}

QStringList skillsFor(const Player& player, const QStringList& chosen)
{
    QStringList skills = chosen;
    skills.removeIf([&](const QString& id) { return player.amountOf(id) <= 0; });
    return skills.isEmpty() ? player.state["equipped_skills"].toStringList() : skills;
}

} // namespace server::pvp
