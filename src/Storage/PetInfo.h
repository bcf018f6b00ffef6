// `PetInfo`: the pets that fight beside the player.
#pragma once

#include "Storage/tables/Table.h"

class PetTable : public Table {
public:
    Value getPetStats(const QString& id) { return lookUp(id); }
    Value getCopy(const QString& id) { return lookUp(id).copy(); }
    QStringList getEncyIds() const;    // all of them
    QStringList getCombinePet() const; // those that can be combined

private:
    Value build(const Value& fileRecord) const override;
    void complete(Value& pet) const override;
};

inline PetTable PetInfo;
