// `NpcInfo`: the teammates that can be recruited.
#pragma once

#include "Storage/tables/Table.h"

class NpcTable : public Table {
public:
    Value getNpcStats(const QString& id) { return lookUp(id); }
    // For a caller that changes the stats, as when a teammate loses health: the stored record
    // keeps its values.
    Value getCopy(const QString& id) { return lookUp(id).copy(); }
    QStringList getEncyIds() const { return idsUnless("npc_na"); }

private:
    Value build(const Value& fileRecord) const override;
    // Adds `npc_max_hp` and `npc_combustion`, which `build` doesn't take from the file.
    void complete(Value& npc) const override;
};

inline NpcTable NpcInfo;
