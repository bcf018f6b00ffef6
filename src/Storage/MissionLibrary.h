// `MissionLibrary`: the missions with their enemies, place and rewards.
#pragma once

#include "Storage/tables/Table.h"

class MissionTable : public Table {
public:
    Value getMissionInfo(const QString& id) { return lookUp(id); }
    Value getCopy(const QString& id) { return lookUp(id).copy(); }
    // Grades: "c", "b", "a", "s", "ss", "tp", "special", "daily".
    QStringList getMissionIds(const QString& grade) const { return idsWith("msn_grade", grade); }

private:
    Value build(const Value& fileRecord) const override;
};

inline MissionTable MissionLibrary;
