// `EnemyInfo`: the enemies, and their numbers for the battle at hand.
#pragma once

#include "Storage/tables/Table.h"

// A number of an enemy's record that follows the player's level may be a list: one for every ten levels, from 0 on.
double numberAtLevel(const Value& number, int level);

class EnemyTable : public Table {
public:
    Value getEnemyStats(const QString& id) { return lookUp(id); } // as the file gives them
    // Scaled to the character and the kind of battle; a boss's level is drawn anew at each call. It also has
    // `enemy_max_hp`, and its `attacks` is always a list.
    Value getCopy(const QString& id);
    QStringList getEncyIds() const { return idsUnless("enemy_na"); }

private:
    Value build(const Value& fileRecord) const override;
};

inline EnemyTable EnemyInfo;
