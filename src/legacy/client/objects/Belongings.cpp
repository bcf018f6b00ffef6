/*
 * Keeps what a character owns, as one record in its data with an entry for each kind. Most kinds
 * are lists of ids in which a second copy is a second entry; missions and magatama are records of
 * counts. Changes are mostly written back through setInventory, while removeInventory changes the
 * kept list itself. Pets are the exception: their list is made from the pets at hand. Worn gear is
 * not in the lists, so hasItem and the usage counts add it separately.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Texts.h"

namespace legacy {

namespace {

// Sorts the list in place, so the kept one is in order afterwards, too. The order is that of text:
// "item10" comes before "item9". A list already in order is not written to.
Value sortedByText(Value list)
{
    if (std::ranges::is_sorted(list, {}, &Value::toString))
        return list;
    std::vector<Value> items(list.begin(), list.end());
    std::ranges::stable_sort(items, {}, &Value::toString);
    for (int index = 0; index < list.size(); ++index)
        list.setAt(index, items[size_t(index)]);
    return list;
}

} // namespace

// ---- What there is

Value Character::getInventory(const QString& kind) const
{
    const Value stored = getData(DBCharacterData::INVENTORY)[kind];
    if (kind == InventoryData::TYPE_MISSION)
        return stored.orElse(Value::record({{"success", 0}, {"fail", 0}}));
    if (kind == InventoryData::TYPE_DAILY_TASK || kind == InventoryData::TYPE_MAGATAMA)
        return stored.orElse(nullptr);
    return sortedByText(kind == InventoryData::TYPE_PET ? petKinds() : stored.orElse(Value::list()));
}

Value Character::petKinds() const
{
    Value kinds = Value::list();
    for (const PetPtr& pet : pets())
        kinds.push(QString("pet%1").arg(pet->id));
    return kinds;
}

bool Character::hasItem(const QString& kind, const QString& id, bool worn)
{
    if (getInventory(kind).contains(id))
        return true;
    if (!worn)
        return false;
    // Worn gear is compared kind by kind; for other kinds being worn makes no difference.
    return (kind == InventoryData::TYPE_BACK_ITEM && id == getBackItem()) ||
           (kind == InventoryData::TYPE_ACCESSORY && id == getAccessory()) ||
           (kind == InventoryData::TYPE_BODY_SET && id == getBodySet()) ||
           (kind == InventoryData::TYPE_WEAPON && id == getWeapon());
}

unsigned Character::getItemCount(const QString& kind, const QString& id) const
{
    return unsigned(std::ranges::count(getInventory(kind), Value(id)));
}

unsigned Character::usage(const char* kind) const
{
    return unsigned(getInventory(kind).size());
}

unsigned Character::calcInventoryUsage() const
{
    return usage(InventoryData::TYPE_ITEM);
}

unsigned Character::calcMaterialInventoryUsage() const
{
    return usage(InventoryData::TYPE_MATERIAL);
}

unsigned Character::calcEssenceInventoryUsage() const
{
    return usage(InventoryData::TYPE_ESSENCE);
}

unsigned Character::calcWeaponUsage() const
{
    // A weapon counts as worn without a check, and so does a body set, while the back item and
    // accessory add a place only if there is one.
    return usage(InventoryData::TYPE_WEAPON) + 1;
}

unsigned Character::calcBodySetUsage() const
{
    return usage(InventoryData::TYPE_BODY_SET) + 1;
}

unsigned Character::calcBackItemUsage() const
{
    return usage(InventoryData::TYPE_BACK_ITEM) + !getBackItem().isEmpty();
}

unsigned Character::calcAccessoryUsage() const
{
    return usage(InventoryData::TYPE_ACCESSORY) + !getAccessory().isEmpty();
}

// ---- What comes and goes

void Character::setInventory(const QString& kind, const Value& inventory)
{
    // The whole inventory is handed to updateData, with the other kinds left as they were.
    Value all = getData(DBCharacterData::INVENTORY);
    all.set(kind, inventory);
    updateData(DBCharacterData::INVENTORY, all);
}

void Character::clearInventory(const QString& kind)
{
    setInventory(kind, nullptr);
}

void Character::addInventory(const QString& kind, const QString& id)
{
    // If the bag is full the item is dropped, and the caller isn't told.
    if (!id.isNull() && (kind != InventoryData::TYPE_ITEM || hasRoomForItem()))
        addInventoryForce(kind, id);
}

// Only the bag of consumables has an end here.
bool Character::hasRoomForItem() const
{
    // The limit itself is the last count allowed: with 20 places, 19 taken leave room and 20
    // don't. Free accounts are refused silently, premium ones get a message, and other types have
    // no limit.
    const Data& data = the<Data>();
    const unsigned account = the<Account>().getAccountType(), used = calcInventoryUsage();
    if (account == Account::FREE)
        return int(used) < data.INV_SPACE_FREE;
    if (account != Account::PREMIUM || int(used) < data.INV_SPACE_PREMIUM)
        return true;
    the<Popups>().showInfo(replaceFirst(the<Shell>().text(51).toString(), "[valInvSpacePrenium2]",
                                        QString::number(data.INV_SPACE_PREMIUM)));
    return false;
}

void Character::addInventoryForce(const QString& kind, const QString& id)
{
    if (kind.isNull() || id.isNull())
        return;
    Value list = getData(DBCharacterData::INVENTORY)[kind];
    // Written back because a kind without a list so far has none in the record that could be
    // changed.
    setInventory(kind, list.push(id));
}

void Character::removeInventory(const QString& kind, const QString& id)
{
    Value list = getData(DBCharacterData::INVENTORY)[kind];
    // Takes out the first match and leaves further copies; an id that isn't there changes nothing.
    if (const Value* found = std::ranges::find(list, Value(id)); found != list.end())
        list.removeAt(int(found - list.begin()));
}

void Character::addMagatama(int number)
{
    Value counts = getInventory(InventoryData::TYPE_MAGATAMA);
    const QString key = QString::number(number);
    // A number not owned before counts as 0, so the first one makes it 1.
    setInventory(InventoryData::TYPE_MAGATAMA, counts.set(key, counts[key].toInt() + 1));
}

// ---- Missions

void Character::addMissionRecord(const QString& missionId, const QString& field)
{
    const int now = the<LoginState>().serverTime;
    Value missions = getData(DBCharacterData::INVENTORY)[InventoryData::TYPE_MISSION], record = missions[missionId];
    // The first try sets the time even if it failed. After that only a success moves it.
    if (record.isNone())
        record = Value::record({{"success", 0}, {"fail", 0}, {"time", now}});
    record.set(field, record[field].toInt() + 1);
    if (field == "success")
        record.set("time", now);
    setInventory(InventoryData::TYPE_MISSION, missions.set(missionId, record));
}

Value Character::checkMissionRecord(const QString& missionId)
{
    Value missions = getData(DBCharacterData::INVENTORY)[InventoryData::TYPE_MISSION], record = missions[missionId];
    if (record.isNone())
        record = Value::record({{"success", 0}, {"fail", 0}});
    // Callers can read all three fields without checking: a mission never tried gives zeros, which
    // promoteGenin relies on.
    if (record["time"].isNone())
        record.set("time", 0);
    missions.set(missionId, record); // kept only if the character has tried any mission yet
    return record;
}

} // namespace legacy
