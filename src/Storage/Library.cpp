/*
 * Turns the file's short member names into the `item_` names that the rest of the game reads, and
 * picks ids out of the finished table. The selections work on both the id's text and the item's
 * members, so the form of an id matters here.
 */
#include "Storage/Library.h"

namespace {

// Each row has the name in the table, the name in the file and, if there is one, the default. An
// item without `sellable` can therefore be sold, but one without `buyable` can't be bought.
const std::vector<TableField> itemFields = {
    {"item_id", "id", "null"},
    {"item_type", "type", "null"},
    {"item_name", "name", "null"},
    {"item_level", "level", 0},
    {"item_description", "description", ""},
    {"item_damage", "damage", 0},
    {"item_premium", "premium", false},
    {"item_buyable", "buyable", false},
    {"item_sellable", "sellable", true},
    {"item_buyable_clan", "buyable_clan", false},
    {"item_price_gold", "price_gold", 0},
    {"item_price_tokens", "price_tokens", 0},
    {"item_price_prestige", "price_prestige", 0},
    {"item_price_pvp", "price_pvp", 0},
    {"item_price_merit", "price_merit", 0},
    {"item_sell_price", "sell_price", 0},
    {"item_mp", "mp", 0},
    {"category", "category", ""},
    {"item_na", "na"},
    {"item_usable", "usable"},
    {"effect", "effect"},
    {"attack_type", "attack_type"},
};

} // namespace

Value ItemTable::build(const Value& fileRecord) const
{
    return buildRecord(itemFields, fileRecord);
}

QStringList ItemTable::getItemIds(const QString& type, int gender, const QString& category) const
{
    const QString marker = type + '_';
    // The last digit of a set's or hair's id is its gender: "hair_05_1" passes for gender 1 only.
    // The marker is tested first, so `back` never meets an empty id.
    const bool isGendered = type == "set" || type == "hair";
    return idsWhere([&](const QString& id, const Value& item) {
        return id.contains(marker) && (!isGendered || id.back().digitValue() == gender) && !item["item_na"].toBool() &&
               (category == "default" || item["category"].toString().contains(category));
    });
}

QStringList ItemTable::getFoodIds() const
{
    // Food has no type of its own in the id; a nonzero `item_mp` makes an item food.
    return idsWhere([](const QString&, const Value& item) { return item["item_mp"].toNumber() != 0; });
}

QStringList ItemTable::getConsumableIds() const
{
    return idsWhere([](const QString& id, const Value&) { return id.contains("item_"); });
}
