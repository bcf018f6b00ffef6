// `GameData`: catalogues and event settings by key ("shop", "academy" …). The screen that reads a key knows its shape.
// `TalentInfo` and `TalentSkillDescriptions` read the talents' texts and prices out of it.
#pragma once

#include "Storage/tables/Table.h"

class KeyedTable : public Table {
public:
    // The data itself; for an unknown key, a record that has none of the members asked for.
    Value get(const QString& key) { return has(key) ? lookUp(key)["data"] : lookUp(key); }

private:
    Value build(const Value& fileRecord) const override;
};

inline KeyedTable GameData;

inline constexpr struct TalentTexts {
    static Value getTalentInfos(const QString& talentId) { return GameData.get("talent_info")[talentId]; }
} TalentInfo;

inline constexpr struct TalentSkillTexts {
    // The key is "talent_<talent id>_skill_<place from 1>".
    static Value getTalentSkillDescriptions(const QString& key) { return GameData.get("talent_description")[key]; }
} TalentSkillDescriptions;
