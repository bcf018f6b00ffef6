// `SkillLibrary`: every skill with its cost, prices and animation data. `SkillBuffs`: the effects that each applies.
#pragma once

#include "Storage/tables/Table.h"

class SkillTable : public Table {
public:
    Value getSkillInfo(const QString& id) { return lookUp(id); }
    Value getCopy(const QString& id) { return lookUp(id).copy(); }
    Value get(const QString& id) { return getCopy(id); }

    // The points by which the skill lowers its target's dodge.
    int getExtremeHitChance(const QString& id) { return lookUp(id)["skill_hit_chance"].toInt(); }

    // Types: 1 to 5 the elements, 6 taijutsu, 7 genjutsu, 9 talent, 10 special class, 11 sage mode.
    QStringList getSkillIds(const Value& type) const { return idsWith("skill_type", type.toString()); }
    QStringList getEncyIds(const Value& type) const; // those that the encyclopedia shows
    QStringList getSkillByCategory(const Value& category) const;

private:
    Value build(const Value& fileRecord) const override;
};

class SkillEffectTable : public Table {
public:
    Value getSkillBuff(const QString& skillId) { return lookUp(skillId); } // {skill_id, skill_effect}
    Value getCopy(const QString& skillId) { return lookUp(skillId).copy(); }

private:
    const char* keyField() const override { return "skill_id"; }
    Value build(const Value& fileRecord) const override;
    void complete(Value& record) const override;
};

inline SkillTable SkillLibrary;
inline SkillEffectTable SkillBuffs;
