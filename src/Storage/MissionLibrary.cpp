/*
 * Builds mission records under `msn_` names, filling what the file leaves out: a mission without
 * `grade` and `level` gets grade "a" and level 1, and stays invisible unless `visible` says
 * otherwise.
 */
#include "Storage/MissionLibrary.h"

namespace {

const std::vector<TableField> missionFields = {
    {"msn_id", "id", "null"},
    {"msn_enemy", "enemies", Value::list()},
    {"msn_bg", "bg", "null"},
    {"msn_grade", "grade", "a"},
    {"msn_name", "name", "null"},
    {"msn_description", "description", "null"},
    {"msn_level", "level", 1},
    {"msn_premium", "premium", false},
    {"msn_dialog", "dialog", Value::list()},
    {"msn_visible", "visible", false},
    {"msn_rewards", "rewards", Value::list()},
};

} // namespace

Value MissionTable::build(const Value& fileRecord) const
{
    return buildRecord(missionFields, fileRecord);
}
