// The table of items, and what worn items do in a fight.
#include "platform/data/Numbers.h"
#include "worldpack/Shops.h"

namespace worldpack {
namespace {

// The start of an id settles where an entry is sold, where its worn effects go and whether it
// becomes two records.
struct ItemKind {
    const char* shelf;       // none: no shop has a shelf for it
    const char* effectTable; // none: it does nothing while worn
    // The id names no gender: the entry yields a _0 and a _1 record, and the shop lists it as one
    // id with "_%s".
    bool forEachGender;
};

// By the start of the id.
const QHash<QString, ItemKind> kinds = {
    {"wpn", {"weapons", "weapon-effect"}},
    {"back", {"backs", "back_item-effect"}},
    {"accessory", {"accs", "accessory-effect"}},
    {"set", {"sets", nullptr, true}},
    {"hair", {"hairs"}},
    {"face", {}},
    {"material", {}},
    {"essential", {"essentials"}},
    {"item", {"items"}},
};

// An entry without a rarity counts as 1, alike for price, damage, shop and art.
int rarityOf(const Entry& entry)
{
    return entry["rarity"].orElse(1).toInt();
}

QString shopOf(const Entry& entry, const ItemKind& kind)
{
    // The entry's own shop wins. Otherwise a kind without a shelf is not sold, whatever its
    // rarity, and the rest go by rarity: 3 sells for gold, 4 for tokens.
    return entry["shop"].orElse(!kind.shelf ? "none" : rarityOf(entry) >= 4 ? "tokens" : "gold").toString();
}

// A consumable restores first, and then works like a skill on oneself.
Described whenUsed(const World& world, const Entry& entry)
{
    Described all = world.battleEffects.inBattle(entry, world.scale(entry.level()), {"self", "self"});
    // Counts the restores, so that they go in front of the battle effects and still keep their own
    // order.
    int place = 0;
    for (const auto& [pool, amount] : entry["restores"].fields()) {
        // An hp amount of "30%" is recorded as hp_percent, one of "30" as hp_number.
        const bool share = amount.toString().endsWith('%');
        const double points = world.scale(entry.level()).number(amount.toString(), entry);
        all.records.insertAt(place,
                             Value::record({{"name", pool + (share ? "_percent" : "_number")}, {"recover", points}}));
        // The place moves on only here, after the record has used it, so that record and sentence
        // go in at the same index.
        all.sentences.insert(place++, QString("Restores %1%2 %3.").arg(points).arg(share ? "%" : "", pool.toUpper()));
    }
    return all;
}

Value recordOf(const World& world, const Entry& entry, const QString& type, const QStringList& sentences)
{
    const Curve& curve = world.curve;
    const QString rarity = QString::number(rarityOf(entry));
    // The plain price, before any shop's rate. Both the shop price and the resale price start from
    // it, so what an item sells for doesn't depend on where it was bought.
    const double gold = curve.at("price", entry.level()) * curve.of("priceOfKind", type, entry) *
                        curve.of("priceOfRarity", rarity, entry);
    const QString shop = shopOf(entry, kinds[type]);

    Value record = joined(entry.pick("id name level mp usable"), prices(world, entry, shop, gold));
    record.set("type", type).set("description", describe(entry, sentences));
    // Gold and tokens both count as "shop". Another shop, such as pvp, lends its own name, and an
    // unsold item gets an empty text, unless the entry has a category.
    record.set("category", entry["category"].orElse(shop == "none"                       ? ""
                                                    : shop == "gold" || shop == "tokens" ? "shop"
                                                                                         : shop));
    record.set("sell_price", priceTag(gold * curve.at("resale", entry.level())));
    record.set("art", entry.pick("picture main second").set("rarity", rarityOf(entry)));
    if (type == "wpn") {
        const double damage = curve.at("weaponDamage", entry.level()) * curve.of("damageOfRarity", rarity, entry);
        record.set("damage", roundHalfUp(damage)).set("attack_type", world.timing.weaponLabel(entry));
    }
    return record;
}

void addForEachGender(World& world, const Entry& entry, const Value& record)
{
    // Works on a copy per gender, since id and picture differ: set_12 becomes set_12_0 and
    // set_12_1, with the same ending on the picture.
    for (const char* gender : {"_0", "_1"}) {
        Value variant = record.copy().set("id", entry.id() + gender);
        variant["art"].set("picture", entry.text("picture") + gender);
        world.add("library", entry, variant);
    }
}

// Shops list clothes and hair once, with "%s" for the gender.
void offer(World& world, const Entry& entry, const QString& type)
{
    const ItemKind kind = kinds[type];
    // Hair ids carry the gender themselves, so the _1 entry is skipped and its counterpart stands
    // for both.
    if (!kind.shelf || (type == "hair" && entry.id().endsWith("_1")))
        return;
    // hair_05_0 loses its last character and becomes hair_05_%s, so a hair id must end in its
    // gender digit. set_12 becomes set_12_%s.
    const QString id = type == "hair"       ? entry.id().chopped(1) + "%s"
                       : kind.forEachGender ? entry.id() + "_%s"
                                            : entry.id();
    shelve(world, shopOf(entry, kind), kind.shelf, id);
}

void addItem(World& world, const Entry& entry)
{
    entry.allow(
        "id like name text level rarity picture main second pose does restores mp usable shop premium category");
    entry.need("name");
    entry.need("picture");
    const QString type = entry.id().section('_', 0, 0);
    // Must come before the lookup, which answers an unknown type with an empty ItemKind instead of
    // failing.
    if (!kinds.contains(type))
        entry.fail(QString("\"%1\" is no kind of item").arg(type));
    const ItemKind kind = kinds[type];
    // Such a kind has no table to put the effects in. An item needs none, as it carries them in
    // its own record.
    if (entry.fields.has("does") && !kind.effectTable && type != "item")
        entry.fail("this kind of item can't do anything in a fight");

    Described effects =
        type == "item" ? whenUsed(world, entry) : world.gearEffects.worn(entry, world.scale(entry.level()));
    // Has to be added before recordOf, which puts the sentences into the description.
    if (type == "hair" && entry.fields.has("main"))
        effects.sentences << "A wig: it keeps its own colours.";
    Value record = recordOf(world, entry, type, effects.sentences);
    // An item has its effect list even when that is empty; a worn thing gets a row in its kind's
    // table only if it does something.
    if (type == "item")
        record.set("effect", effects.records);
    else if (!effects.records.isEmpty())
        world.add(kind.effectTable, entry, entry.pick("id").set("effects", effects.records));

    if (kind.forEachGender)
        addForEachGender(world, entry, record);
    else
        world.add("library", entry, record);
    offer(world, entry, type);
}

} // namespace

void addItems(World& world)
{
    std::vector<Entry> items = world.source.records("items");
    // Records and shelves are filled in this order: by level and, within a level, as in the
    // source.
    std::ranges::stable_sort(items, {}, &Entry::level);
    for (const Entry& entry : items)
        addItem(world, entry);
}

} // namespace worldpack
