#pragma once

#include "platform/data/Value.h"

namespace combat {

// One skill of one fighter, for the length of a battle.
struct Skill {
    // A skill's record, or a level record of a talent or sage skill. It is given `skill_id`, and `skill_type` and
    // `skill_cooldown` where it has them under other names.
    Skill(QString id, Value record);

    enum class Kind { Plain, Talent, Senjutsu, Class };

    const QString id;
    const Value skill_info;
    int cooldown = 0; // turns left
    QString slot;     // on the action bar: "skill_0", "bl_1", "se_4", "senjutsu_2", "btnClassSkill_1"; or none

    Kind kind() const;
    int type() const { return skill_info["skill_type"].toInt(); }
    bool isReady() const { return cooldown <= 0; }
    void handleCooldown() { cooldown = skill_info["skill_cooldown"].toInt(); }
};

using Skills = std::vector<std::shared_ptr<Skill>>;

} // namespace combat
