#pragma once

#include "platform/data/Value.h"

namespace legacy {

// The words of a battle's rules, as they stand in `GameTables::battleRuleArr`: {attribute, type, amount}, or
// {attribute, amount_over, amount_less} for a boss that can be sealed while its HP, in percent, is between the two.
struct EnemyAttributeData {
    using Text = const char*;

    static constexpr Text HP = "hp", CP = "cp", ROUND = "round", SEAL_GAN = "seal_gan";
    static constexpr int OVER = 1, LESS = 0; // at least the amount, at most the amount

    static inline const QStringList SEAL_BOSS_LIST{"enemy289", "enemy290", "enemy291", "enemy292", "enemy393"};
    static inline const QStringList SEAL_BOSS_LIST_EASTER{"enemy338", "enemy339", "enemy340", "enemy341", "enemy342"};

    // The rules that come with an enemy, a list; an empty one, and a line in the log, for an enemy that has none.
    static Value getEnemyAttributeById(const QString& id);
};

} // namespace legacy
