// `Library`: every item that the player can own, wear, use or buy.
#pragma once

#include "Storage/tables/Table.h"

class ItemTable : public Table {
public:
    Value getItemInfo(const QString& id) { return lookUp(id); }

    // The available items of a type ("wpn", "set" …). The gender counts for clothing and hair only.
    QStringList getItemIds(const QString& type = "wpn", int gender = 0, const QString& category = "default") const;
    QStringList getFoodIds() const;
    QStringList getConsumableIds() const;

private:
    Value build(const Value& fileRecord) const override;
};

inline ItemTable Library;
