/*
 * Ties the prefix of an id to a kind of gear, and the kind to the fields of Character that hold
 * what is owned and worn. The table stores pointers to members, so the same few functions serve
 * the eight kinds: gearKindOf finds the row, and its pointer reaches the field. What is worn can
 * also come from the caller as a function, so that a list can be sorted by an outfit other than
 * the character's own. isWearable has its own table of prefixes, to be kept in step with this one.
 */
#include "features/gear/GearKinds.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "app/figures/OutfitManager.h"

namespace {

using player::Inventory;

// clang-format off
constexpr GearKind carriedKinds[]{
    {"mcWeapon", "wpn", "Weapon", &Inventory::character_weapons, &Inventory::character_weapon, nullptr, true},
    {"mcSet", "set", "Clothes", &Inventory::character_sets, &Inventory::character_set, nullptr, true},
    {"mcBackItem", "back", "Back Item", &Inventory::character_back_items, &Inventory::character_back_item, "back_00", true},
    {"mcAccessory", "accessory", "Accessories", &Inventory::character_accessories, &Inventory::character_accessory, "accessory_00", true},
    {"mcEssentials", "essential", "Essentials", &Inventory::character_essentials},
    {"mcMaterials", "material", "Material", &Inventory::character_materials},
    {"mcItems", "item", "Consumables", &Inventory::character_consumables},
    {"mcHairstyle", "hair", "Hairstyle", &Inventory::character_hairs, &Inventory::character_hair},
};
// clang-format on

// While either the back item or the accessory is taken off, both of these lists keep their order.
void putWornFirst(QStringList& entries, const GearKind& kind, const WornGear& worn)
{
    // The back item and the accessory alone have an id for wearing none, so the other kinds pass
    // this test and are sorted regardless.
    const auto isBare = [&](const GearKind& each) { return each.none && worn(each) == each.none; };
    if (kind.none && std::ranges::any_of(carriedKinds, isBare))
        return;
    const auto first =
        std::ranges::find(entries, worn(kind), [](const QString& entry) { return lists::entryOf(entry).id; });
    // Rotating leaves the rest in order: with c worn, the list a, b, c becomes c, a, b.
    if (first != entries.end())
        std::rotate(entries.begin(), first, first + 1);
}

} // namespace

std::span<const GearKind> gearKinds()
{
    return carriedKinds;
}

const GearKind* gearKindOf(const QString& id)
{
    // The id is cut at its first underscore, so back_00 gives back.
    for (const GearKind& kind : carriedKinds)
        if (id.section('_', 0, 0) == kind.prefix)
            return &kind;
    // Callers have to expect null for an unknown prefix.
    return nullptr;
}

QString wornByCharacter(const GearKind& kind)
{
    // Essentials, materials and consumables have no worn field, so the pointer is tested before it
    // is used.
    return kind.worn ? Character.*kind.worn : QString();
}

QStringList ownedGear(const GearKind& kind, const QString& sort, const WornGear& worn)
{
    QStringList entries = lists::split(Character.*kind.owned);
    // The first sort takes the list as it is. Another is put in lower case without spaces to ask
    // the library for its ids, and entries not among them are dropped, while the others keep their
    // order.
    if (sort != gearSorts.first()) {
        const QStringList ids = Library.getItemIds(kind.prefix, Character.character_gender, sort.toLower().remove(' '));
        entries.removeIf([&](const QString& entry) { return !ids.contains(lists::entryOf(entry).id); });
    }
    putWornFirst(entries, kind, worn);
    return entries;
}

bool isGearWorn(const QString& id)
{
    const GearKind* kind = gearKindOf(id);
    return kind && kind->worn && Character.*kind->worn == id;
}

void removeGear(const QString& id, int count)
{
    // Hair goes through removeHair, which isn't told the count. Other gear has the count added as
    // a negative, and an unknown prefix changes nothing.
    if (id.startsWith("hair_"))
        Character.removeHair(id);
    else if (const GearKind* kind = gearKindOf(id))
        lists::addCount(Character.*kind->owned, id, -count);
}

bool isWearable(const QString& id, const Clip& movie)
{
    // A set needs every piece in char_bodyArray. The accessory's empty list passes whatever the
    // movie holds, because all_of is true of an empty range, while a prefix that is missing here,
    // such as essential, is refused.
    static const QHash<QString, QStringList> pieces{{"wpn", {"weapon"}},
                                                    {"back", {"back_item"}},
                                                    {"hair", {"hair"}},
                                                    {"set", OutfitManager::char_bodyArray},
                                                    {"accessory", {}}};
    const auto needed = pieces.find(id.section('_', 0, 0));
    return needed != pieces.end() &&
           std::ranges::all_of(*needed, [&](const QString& piece) { return bool(movie.find(piece)); });
}

QString gearTooltip(const QString& id)
{
    const GearKind* kind = gearKindOf(id);
    if (!kind)
        return {};
    const Value item = Library.getItemInfo(id);
    const QString damage = "\n<font color=\"#ff0000\">Damage: " + item["item_damage"].toString() + "</font>";
    // The damage line is left out unless the id is a weapon's.
    return item["item_name"].toString() + "\n(" + kind->label + ")\n\nLevel " + item["item_level"].toString() +
           (id.startsWith("wpn_") ? damage : "") + "\n\n" + item["item_description"].toString();
}
