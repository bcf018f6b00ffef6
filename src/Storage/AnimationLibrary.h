// `AnimationLibrary`: the battle poses that a character can own. Each names the label that its clip plays.
#pragma once

#include "Storage/tables/Table.h"

class PoseTable : public Table {
public:
    Value getAnimation(const QString& id) { return lookUp(id); }
    Value getCategory(const QString& category); // a list of the poses of one kind: records, not ids

    // A new record of the pose that every character owns for each of the seven kinds.
    static Value defaultPoses();

private:
    Value build(const Value& fileRecord) const override;
};

inline PoseTable AnimationLibrary;
