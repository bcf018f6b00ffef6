// The recipes that the server offers, each table filled from its market's reply: `ForgeData` for the material market,
// `ForgeDataHunting` for the hunting house, `ForgeDataClan` for the clan's item upgrade.
//
// A recipe has `item_materials` and, in the same order, their counts in `item_mat_price`.
#pragma once

#include "platform/data/Value.h"

class RecipeTable {
protected:
    Value recipeOr(const QString& id, const std::vector<Value::Field>& ownDefaults) const;
    QStringList idsOf(const QString& category) const; // in the server's order

    Value data = Value::record();
};

// The first list of a run stays for the whole run.
class MarketRecipes : public RecipeTable {
public:
    void constructData(const Value& items);

private:
    bool isBuilt = false;
};

struct MaterialRecipes : MarketRecipes {
    QStringList getItemByCategory(const QString& category = "wpn") const; // for the character's gender
    // With `item_mat_end`, if the offer has an end.
    Value getForgeItems(const QString& id) const { return recipeOr(id, {{"item_mat_end", ""}}); }
};

struct HuntingRecipes : MarketRecipes {
    QStringList getItemByCategory(const QString& category = "wpn") const { return idsOf(category); }
    Value getForgeItems(const QString& id) const { return recipeOr(id, {}); }
};

// Holds the last list received. Its recipes also cost `item_prestige`.
struct ClanRecipes : RecipeTable {
    void constructData(const Value& items);
    QStringList getItemByCategory(const QString& category = "wpn") const { return idsOf(category); }
    Value getForgeItems(const QString& id) const { return recipeOr(id, {{"item_prestige", 0}}); }

    // Recipes by weapon id, which fill the gaps in the entries of the server's list.
    static Value builtIn();
};

inline MaterialRecipes ForgeData;
inline HuntingRecipes ForgeDataHunting;
inline ClanRecipes ForgeDataClan;
