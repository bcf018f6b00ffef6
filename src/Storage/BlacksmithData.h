// `BlacksmithData`: the weapons that the blacksmith forges, and what each takes.
#pragma once

#include "platform/data/Value.h"

inline constexpr struct BlacksmithRecipes {
    static const QStringList weaponList; // in the order in which the forge shows them

    // A new record {item_materials, item_mat_price, gold_price, token_price, req_weapon}; empty without a recipe.
    static Value getForgeItems(const QString& weaponId);
} BlacksmithData;
