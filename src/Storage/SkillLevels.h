// `TalentSkillLevel` and `SenjutsuSkillLevel`: the numbers and effects of each level of a talent or a sage skill.
// The records are the file's own, with whatever fields it gives them. A level that the table lacks answers false.
#pragma once

#include "Storage/tables/Table.h"

class LevelTable : public Table {
public:
    Value getCopy(const QString& skillId, const Value& level); // an empty record for a level that the table lacks

protected:
    Value levelOf(const QString& skillId, const Value& level) { return lookUp(skillId + ':' + level.toString()); }

private:
    Value build(const Value& fileRecord) const override { return fileRecord.orElse(false); }
    void complete(Value& record) const override;
};

struct TalentLevelTable : LevelTable {
    Value getTalentSkillLevels(const QString& skillId, const Value& level) { return levelOf(skillId, level); }
};

struct SageLevelTable : LevelTable {
    Value getSenjutsuSkillLevels(const QString& skillId, const Value& level) { return levelOf(skillId, level); }
};

inline TalentLevelTable TalentSkillLevel;
inline SageLevelTable SenjutsuSkillLevel;
