/*
 * Brings the differing records of skills, talents and sage skills to one shape when a Skill is
 * built, so that its kind and cooldown are read from the same fields.
 */
#include "Combat/rules/actions/Skill.h"

#include "Combat/rules/effects/Effect.h"
#include "Storage/SenjutsuInfo.h"

namespace combat {
namespace {

// The table's own record stays as it is.
Value completedSkillRecord(const QString& id, const Value& record)
{
    return Value::recordOf(record.fields())
        .set("skill_id", id)
        .set("skill_type", record["skill_type"].orElse(record["type"]).orElse(record["talent_type"]))
        .set("skill_cooldown", record["skill_cooldown"].orElse(record["cooldown"]));
}

} // namespace

// id is declared before skill_info and therefore set first; the record is completed with the
// member, because skillId has been moved from by then.
Skill::Skill(QString skillId, Value record) : id(std::move(skillId)), skill_info(completedSkillRecord(id, record)) {}

Skill::Kind Skill::kind() const
{
    const QString type = skill_info["skill_type"].toString();
    if (::SenjutsuInfo::isSenjutsuType(type) || type == u"other")
        return Kind::Senjutsu;
    if (isAmong(type, {u"secret", u"extreme"}))
        return Kind::Talent;
    return type == u"10" ? Kind::Class : Kind::Plain;
}

} // namespace combat
