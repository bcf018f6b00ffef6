// `WeaponBuffs`, `BackItemBuffs`, `AccessoryBuffs`: the effects of worn gear. `ArenaBuffs`: those of the arena's
// squads.
#pragma once

#include "Storage/tables/Table.h"

// Records {id, effects}. The stored ones are as the file gives them.
class GearTable : public Table {
public:
    // One copy for each id, shared by all callers until `clearCached`, so that a battle can change it for its own
    // length. Its `effects` is always a list, and each effect has its defaults.
    Value getCopy(const QString& id);
    void clearCached() { cachedData.clear(); }
    void clear() override;

private:
    Value build(const Value& fileRecord) const override;

    QHash<QString, Value> cachedData;
};

struct WeaponEffectTable : GearTable {
    Value getWeaponBuff(const QString& id) { return lookUp(id); }
};

struct BackItemEffectTable : GearTable {
    Value getBackItemBuff(const QString& id) { return lookUp(id); }
};

struct AccessoryEffectTable : GearTable {
    Value getAccessoryBuff(const QString& id) { return lookUp(id); }
};

class ArenaEffectTable : public Table {
public:
    Value getArenaBuff(const QString& squadName) { return lookUp(squadName); } // {id, buff, debuff}

private:
    Value build(const Value& fileRecord) const override;
};

inline WeaponEffectTable WeaponBuffs;
inline BackItemEffectTable BackItemBuffs;
inline AccessoryEffectTable AccessoryBuffs;
inline ArenaEffectTable ArenaBuffs;
