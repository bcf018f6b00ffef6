/*
 * Gives each pose of the file a record with a fixed set of fields and gathers the poses of a
 * category. build applies the field list to one record, and getCategory finds the matching ids
 * first and then looks up each.
 */
#include "Storage/AnimationLibrary.h"

namespace {

const std::vector<TableField> poseFields = {
    {"id", "id", ""},
    {"name", "name", ""},
    {"price", "price", 0},
    {"buyable", "buyable", false},
    {"premium", "premium", false},
    {"loop", "loop", false},
    {"category", "category", ""},
    {"label", "label", ""},
};

} // namespace

Value PoseTable::build(const Value& fileRecord) const
{
    return buildRecord(poseFields, fileRecord);
}

Value PoseTable::getCategory(const QString& category)
{
    Value poses = Value::list();
    for (const QString& id : idsWith("category", category))
        poses.push(lookUp(id));
    return poses;
}

Value PoseTable::defaultPoses()
{
    // The values are ids to look up, not pose records.
    return Value::record({{"dodge", "ani_1"},
                          {"dead", "ani_3"},
                          {"standby", "ani_5"},
                          {"win", "ani_7"},
                          {"charge", "ani_9"},
                          {"hit", "ani_10"},
                          {"run", "ani_11"}});
}
