/*
 * Turns lists of entries into recipes keyed by the item they make, and answers questions about
 * them. recipeOf accepts an entry only if it names both materials and counts. The market takes its
 * list once and ignores later ones, while the clan's recipes are built anew from each list, with
 * the built-in table filling in what an entry leaves out.
 */
#include "Storage/ForgeData.h"

#include "Storage/Character.h"
#include "Storage/tables/Table.h"

namespace {

// Weapon numbers: the result, and the two that it is forged from.
constexpr std::array<int, 3> clanWeapons[] = {
    {6004, 6001, 4001}, {6006, 6002, 4002}, {6008, 6003, 4003}, {6010, 6005, 4004}, {6012, 6007, 4005},
    {6014, 6009, 4006}, {6016, 6011, 4007}, {6018, 6013, 4008}, {6029, 6015, 4009}, {6030, 6017, 4010},
    {6031, 6019, 4011}, {6035, 6020, 4012}, {6036, 6021, 4013}, {6037, 6022, 4014}, {6038, 6023, 4015},
    {6039, 6024, 4016}, {6040, 6025, 4017}, {6041, 6026, 4018}, {6042, 6027, 4019}, {6043, 6028, 4020},
    {6044, 6032, 4021}, {6045, 6033, 4022}, {6046, 6034, 4023}, {6056, 6047, 4024}, {6057, 6048, 4025},
    {6058, 6049, 4026}, {6065, 6050, 4027}, {6066, 6051, 4028}, {6067, 6052, 4029}, {6068, 6053, 4030},
    {6069, 6054, 4031}, {6077, 6055, 4032}, {6078, 6059, 4033}, {6079, 6060, 4034}, {6080, 6061, 4035},
    {6081, 6062, 4036}, {6087, 6063, 4040}, {6088, 6064, 4041}, {6089, 6070, 4042}, {6090, 6071, 4043},
    {6091, 6072, 4044},
};
constexpr int clanWeaponPrestige = 50000;

Value recipeFrom(const Value& materials, const Value& counts)
{
    // The count at a position belongs to the material at the same position.
    return Value::record({{"item_materials", materials}, {"item_mat_price", counts}});
}

// Missing for an entry that doesn't say what it takes.
Value recipeOf(const Value& entry)
{
    // One of the two alone is not enough. The missing Value lets callers tell "says nothing" from
    // a recipe that takes nothing.
    const Value materials = entry["requirements"]["materials"];
    const Value counts = entry["requirements"]["qty"];
    return materials.isList() && counts.isList() ? recipeFrom(materials, counts) : Value();
}

} // namespace

Value RecipeTable::recipeOr(const QString& id, const std::vector<Value::Field>& ownDefaults) const
{
    // A stored recipe is returned as it is. The defaults of the caller go only into the empty
    // recipe that stands for an unknown id.
    if (data.has(id))
        return data[id];
    Value recipe = recipeFrom(Value::list(), Value::list());
    fillMissing(recipe, ownDefaults);
    return recipe;
}

QStringList RecipeTable::idsOf(const QString& category) const
{
    // The underscore closes the category's name, so that "set" doesn't match "setup_1".
    return data.keys().filter(category + '_');
}

void MarketRecipes::constructData(const Value& items)
{
    // The flag is set before anything is read, so even an empty first list counts as the one and
    // only.
    if (std::exchange(isBuilt, true))
        return;
    for (const Value& entry : items) {
        Value recipe = recipeOf(entry);
        // Skipped entries are not stored, so recipeOr answers for them with the caller's defaults.
        if (recipe.isMissing() || entry["item"].isNone())
            continue;
        if (entry.has("end"))
            recipe.set("item_mat_end", entry["end"]);
        data.set(entry["item"].toString(), recipe);
    }
}

// The third piece of an id is a gender, except in a pet's.
QStringList MaterialRecipes::getItemByCategory(const QString& category) const
{
    QStringList ids = idsOf(category);
    if (category != "pet")
        ids.removeIf([](const QString& id) {
            // "hair_12_1" splits into three pieces and stays only for gender 1. An id of two
            // pieces has no gender and stays for both.
            const QStringList pieces = id.split('_');
            return pieces.size() > 2 && pieces[2] != QString::number(Character.character_gender);
        });
    return ids;
}

void ClanRecipes::constructData(const Value& items)
{
    // The old recipes go first, so whatever the new list doesn't name is gone afterwards, built-in
    // weapons included.
    const Value known = builtIn();
    data = Value::record();
    for (const Value& entry : items) {
        const QString id = entry["item"].toString();
        // The first entry that yields a recipe wins. One that yields none leaves its id open to a
        // later entry.
        if (entry["item"].isNone() || data.has(id))
            continue;
        // The entry's own prestige comes before the built-in one: wpn_6004 with materials but no
        // prestige still costs 50000. An entry without materials takes the whole built-in recipe
        // if there is one.
        if (Value recipe = recipeOf(entry); !recipe.isMissing())
            data.set(id, recipe.set("item_prestige", entry["prestige"].orElse(known[id]["item_prestige"]).toInt()));
        else if (known.has(id))
            data.set(id, known[id]);
    }
}

Value ClanRecipes::builtIn()
{
    const auto weapon = [](int number) { return QString("wpn_%1").arg(number); };
    Value recipes = Value::record();
    // The first row makes wpn_6004 out of one wpn_6001 and one wpn_4001.
    for (const auto& [result, first, second] : clanWeapons) {
        Value recipe = recipeFrom({weapon(first), weapon(second)}, {1, 1});
        recipes.set(weapon(result), recipe.set("item_prestige", clanWeaponPrestige));
    }
    return recipes;
}
