/*
 * Turns a plain gold price into the money of one shop, and lists ids in that shop's catalogue.
 * Both functions go by the same table, so the price field of a record and the catalogue that shows
 * it agree. An unsold thing is not listed and keeps its prices at 0, but still has a worth in
 * gold.
 */
#include "worldpack/Shops.h"

namespace worldpack {
namespace {

struct Shop {
    const char* catalogue; // none: the shop has a list of its own
    const char* priceField;
};

const QHash<QString, Shop> shops = {
    {"gold", {"normal", "price_gold"}},
    {"tokens", {"normal", "price_tokens"}},
    {"pvp", {"pvp", "price_pvp"}},
    {"clan", {"clan", "price_prestige"}},
    {"crew", {"crew", "price_merit"}},
    {"contest", {nullptr, "price_tokens"}},
    {"contest_gold", {nullptr, "price_gold"}},
};

} // namespace

Value prices(const World& world, const Entry& entry, const QString& shop, double gold)
{
    Value fields = Value::record({{"buyable", shop != "none"},
                                  {"buyable_clan", shop == "clan"},
                                  {"premium", entry["premium"].toBool()},
                                  {"price_gold", 0},
                                  {"price_tokens", 0}});
    const bool isSold = shop != "none";
    const QString field = isSold ? shops[shop].priceField : "price_gold";
    // The rate is how much gold one unit of the shop's money stands for: 1000 gold at a rate of 50
    // comes to 20.
    const qint64 price = priceTag(isSold ? gold / world.curve.of("shop", shop, entry) : gold);
    if (isSold)
        fields.set(field, price);
    // The money is what follows "price_", so price_tokens with 20 gives tokens_20.
    return fields.set("worth", field.section('_', 1) + '_' + QString::number(price));
}

void shelve(World& world, const QString& shop, const QString& shelf, const QString& id)
{
    // An unlisted name such as "none" gives an empty Shop, so it ends here like the contest shops.
    if (!shops.value(shop).catalogue)
        return;
    Value catalogues = world.screen("shop");
    const QString name = shops[shop].catalogue;
    if (!catalogues.has(name))
        catalogues.set(name, Value::record());
    append(catalogues[name], shelf, id);
}

} // namespace worldpack
