#include "server/services/pvp/Loadout.h"

#include "server/common/SkillSets.h"

namespace server::pvp {
namespace {

// What each effect is for, by its name, as the library's book has it: "offense", "defense", "control" or "hybrid".
std::map<QString, QString> purposesOf(Call& call)
{
    std::map<QString, QString> purposes;
    for (const auto& [kind, effects] : call.world.table("gamedata")["encyclopedia"]["data"]["effect"].fields())
        for (const Value& effect : effects)
            purposes[effect["name"].toString()] = effect["category"].toString();
    return purposes;
}

// A blow is offense whatever else it does. Without one, a skill is for what its first effect is for.
bool isOffense(const Value& skill, const Value& effects, const std::map<QString, QString>& purposes)
{
    const auto purpose = purposes.find(effects[0]["effect_name"].toString());
    if (skill["damage"].toNumber() > 0 || purpose == purposes.end())
        return true;
    return skill["target"] == "Self" ? purpose->second != "defense" : purpose->second == "offense";
}

} // namespace

Value skillPool(Call& call, const Player& player)
{
    const Value skills = call.world.table("skills"), effects = call.world.table("skill-effect");
    const auto purposes = purposesOf(call);
    Value pool = Value::list();
    for (const QString& id : player.state["inventory"].keys()) {
        const Value skill = skills[id];
        if (belongsInSet(skill) &&
            (skill["level"].toInt() <= player.level() || player.state["equipped_skills"].contains(id)))
            pool.push(Value::record({{"id", id},
                                     {"type", skill["target"] == "Self" ? 1 : 2},
                                     {"cat", isOffense(skill, effects[id]["skill_effect"], purposes) ? 1 : 2}}));
    }
    return pool;
}

QStringList skillsFor(const Player& player, const QStringList& chosen)
{
    const QStringList skills = stillOwned(player, chosen);
    return skills.isEmpty() ? player.state["equipped_skills"].toStringList() : skills;
}

} // namespace server::pvp
