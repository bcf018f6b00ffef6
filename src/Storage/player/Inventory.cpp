/*
 * Keeps the character's belongings as list texts and changes them through the `lists` helpers.
 * Additions to count lists go through `add`, removals through `take`, while hair styles and skills
 * are plain ids without a count. The ownership queries walk two tables of member pointers, so a
 * new kind of item has to be entered in one of them to be found.
 */
#include "Storage/player/Inventory.h"

#include "Storage/Lists.h"

namespace player {
namespace {

constexpr std::array plainLists = {&Inventory::character_skills, &Inventory::character_hairs,
                                   &Inventory::character_animations};
// Consumables are left out on purpose: `isItemOwned` must not find them, and `ownedCount` asks for
// them separately.
constexpr std::array lastingItems = {&Inventory::character_weapons,     &Inventory::character_back_items,
                                     &Inventory::character_accessories, &Inventory::character_sets,
                                     &Inventory::character_materials,   &Inventory::character_essentials};

lists::Entry amountOf(const QString& id, int count)
{
    // "material_01:3" gives material_01 and 3 whatever `count` says; a bare "material_01" keeps
    // `count`.
    return id.contains(':') ? lists::entryOf(id) : lists::Entry{id, count};
}

void add(QString& list, const QString& id, int count = 1)
{
    const lists::Entry amount = amountOf(id, count);
    lists::addCount(list, amount.id, amount.number);
}

void take(QString& list, const QString& id, int count)
{
    // An id that isn't in the list is left alone, so a negative count is never added for it.
    // Unlike `add`, this doesn't split a count off the id.
    if (lists::holds(list, id))
        lists::addCount(list, id, -qint64(count));
}

} // namespace

// clang-format off
void Inventory::addWeapon(const QString& id) { add(character_weapons, id); }
void Inventory::addBack(const QString& id) { add(character_back_items, id); }
void Inventory::addSet(const QString& id) { add(character_sets, id); }
void Inventory::addHair(const QString& id) { lists::addId(character_hairs, id); }
void Inventory::addMaterials(const QString& id, int count) { add(character_materials, id, count); }
void Inventory::addEssentials(const QString& id, int count) { add(character_essentials, id, count); }
void Inventory::addConsumables(const QString& id, int count) { add(character_consumables, id, count); }

void Inventory::removeWeapon(const QString& id, int count) { take(character_weapons, id, count); }
void Inventory::removeBackItem(const QString& id, int count) { take(character_back_items, id, count); }
void Inventory::removeHair(const QString& id) { lists::removeId(character_hairs, id); }
void Inventory::removeMaterials(const QString& id, int count) { take(character_materials, id, count); }
void Inventory::removeEssentials(const QString& id, int count) { take(character_essentials, id, count); }
void Inventory::removeConsumables(const QString& id, int count) { take(character_consumables, id, count); }

int Inventory::getMaterialAmount(const QString& id) const { return lists::numberOf(character_materials, id); }
int Inventory::getEssentialAmount(const QString& id) const { return lists::numberOf(character_essentials, id); }
int Inventory::getConsumableAmount(const QString& id) const { return lists::numberOf(character_consumables, id); }
QStringList Inventory::getMaterialsAsArray() const { return lists::split(character_materials); }
bool Inventory::hasSkill(const QString& id) const { return lists::holds(character_skills, id); }
// clang-format on

void Inventory::updateSkills(const QString& id, bool add)
{
    // In here `add` is the flag and hides the helper of that name.
    if (add)
        lists::addId(character_skills, id);
    else
        lists::removeId(character_skills, id);
}

void Inventory::replaceMaterials(const QString& id, int count)
{
    // Sets the count where `addMaterials` would add to it: 5 held and "material_01:3" leave 3, not
    // 8.
    const lists::Entry amount = amountOf(id, count);
    lists::setNumber(character_materials, amount.id, amount.number);
}

bool Inventory::isItemOwned(const QString& id) const
{
    const auto holds = [&](QString Inventory::*list) { return lists::holds(this->*list, id); };
    // The colon is ruled out first, so an entry with its count is never looked up.
    return !id.contains(':') && (std::ranges::any_of(plainLists, holds) || std::ranges::any_of(lastingItems, holds));
}

int Inventory::ownedCount(const QString& id) const
{
    // Count lists come first because `isItemOwned` would answer only yes or no for them. After
    // this loop a yes can come only from a plain list, which makes it 1; anything else is looked
    // for among the consumables.
    for (const auto list : lastingItems)
        if (lists::holds(this->*list, id))
            return lists::numberOf(this->*list, id);
    return isItemOwned(id) ? 1 : getConsumableAmount(id);
}

} // namespace player
