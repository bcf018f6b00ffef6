// What a character looks like and wears, as its record keeps it.
#include "legacy/client/data/Data.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/Timeline.h"

namespace legacy {

// ---- Looks

int Character::getGender() const
{
    // This number also ends the default face and hair ids that lookOr builds, and so it has to
    // stay 0 or 1.
    return getData(DBCharacterData::GENDER).toInt();
}

void Character::setGender(int gender)
{
    // Any other number is dropped without a word, and the record keeps the gender it had.
    if (gender == 0 || gender == 1)
        updateData(DBCharacterData::GENDER, gender);
}

QString Character::getFace()
{
    return lookOr(DBCharacterData::FACE, Data::DEFAULT_FACE);
}

QString Character::getHair()
{
    return lookOr(DBCharacterData::HAIR, Data::DEFAULT_HAIR);
}

// Faces and hair come in two kinds, "face_01_0" for boys.
QString Character::lookOr(const char* key, const char* otherwise)
{
    // An empty entry is first filled in the record and then read back, so the default becomes the
    // character's own from the first look on. With "face_01" as `otherwise` and gender 1 it is
    // "face_01_1". A later change of gender doesn't touch it, since the entry is no longer empty.
    if (getData(key).toString().isEmpty())
        updateData(key, QString("%1_%2").arg(otherwise).arg(getGender()));
    return getData(key).toString();
}

void Character::setFace(const QString& id)
{
    updateData(DBCharacterData::FACE, id);
}

void Character::setHair(const QString& id)
{
    updateData(DBCharacterData::HAIR, id);
}

Value Character::getHairColor() const
{
    const Value colors = getData(DBCharacterData::HAIR_COLOR);
    // The default goes out as a copy, so that a caller who changes the result leaves the shared
    // constant as it is.
    return colors.isEmpty() ? Data::DEFAULT_HAIR_COLOR.copy() : colors;
}

int Character::getSkinColor() const
{
    return getData(DBCharacterData::SKIN_COLOR).toInt();
}

// ---- Clothes

const Value& Character::bodySets() const
{
    const GameTables& tables = the<GameTables>();
    return isGirl() ? tables.BODY_SET_GIRL : tables.BODY_SET_BOY;
}

QString Character::getBodySet()
{
    // An id is checked against the table of the present gender. After a change of gender, a set
    // that only the other table has is replaced in the record by the default.
    if (!bodySets().has(getData(DBCharacterData::BODY_SET).toString()))
        updateData(DBCharacterData::BODY_SET, Data::DEFAULT_BODY_SET);
    return getData(DBCharacterData::BODY_SET).toString();
}

void Character::setBodySet(const QString& id)
{
    // Only a free account is held back, and only from premium sets. For the others the table isn't
    // asked at all, so an unknown id can get into the record; getBodySet replaces it at the next
    // look.
    const bool isFree = the<Account>().getAccountType() == Account::FREE;
    if (!isFree || !bodySets()[id]["premium"].toBool())
        updateData(DBCharacterData::BODY_SET, id);
}

// ---- Gear. Its places on the figure have the names of its kinds in the inventory.

QString Character::getWeapon() const
{
    return wornAt(InventoryData::TYPE_WEAPON, the<GameTables>().WEAPON_DATA, Data::DEFAULT_WEAPON);
}

QString Character::getBackItem() const
{
    return wornAt(InventoryData::TYPE_BACK_ITEM, the<GameTables>().BACK_ITEM_DATA, Data::DEFAULT_BACK_ITEM);
}

QString Character::getAccessory() const
{
    return wornAt(InventoryData::TYPE_ACCESSORY, the<GameTables>().ACCESSORY_DATA, Data::DEFAULT_ACCESSORY);
}

// The answer is what is worn if `known` has it, and `otherwise` if not. The second case usually
// writes to the record too, although the method is const.
QString Character::wornAt(const char* place, const Value& known, const QString& otherwise) const
{
    const Value worn = getData(DBCharacterData::BODY_PARTS)[place];
    if (known.has(worn.toString()))
        return worn.toString();
    // Nothing is written if the place has no entry and there is no default either. An unknown id
    // is overwritten even by an empty default, so that it doesn't stay in the record.
    if (!worn.isNone() || !otherwise.isEmpty())
        wear(place, otherwise);
    return otherwise;
}

// The record is shared, and so a look at it can mend it.
void Character::wear(const char* place, const QString& id) const
{
    Value parts = getData(DBCharacterData::BODY_PARTS);
    parts.set(place, id);
    // In a const method dbChar is const as well, so the change goes through a copy of it, which
    // still leads to the same record. The whole set of parts is written back, with the other
    // places as they were.
    DBCharacter(dbChar).set(DBCharacterData::BODY_PARTS, parts);
}

Value Character::getWeaponEffectObj(const QString& type) const
{
    // The first effect of this type counts, even if the weapon has more of them. No match gives an
    // empty value.
    for (const Value& effect : the<GameTables>().WEAPON_DATA[getWeapon()]["effect"])
        if (effect["type"] == type)
            return effect;
    return nullptr;
}

bool Character::setWeapon(const QString& id, bool returnOld)
{
    // An unknown weapon, too low a level and a missing premium account are refused in this order,
    // before anything changes. Only the level is explained to the player.
    const Value weapon = the<GameTables>().WEAPON_DATA[id];
    if (weapon.isNone())
        return false;
    // A level equal to the weapon's is enough: a weapon of level 20 can be worn from level 20.
    if (int(getLevel()) < weapon["level"].toInt()) {
        the<Popups>().showInfo(the<Shell>().text(381).toString());
        return false;
    }
    if (weapon["premium"].toBool() && the<Account>().getAccountType() != Account::PREMIUM)
        return false;
    // The old weapon has to go back before wear() puts the new id in its place, since getWeapon
    // reads the record.
    if (returnOld)
        addInventory(InventoryData::TYPE_WEAPON, getWeapon());
    wear(InventoryData::TYPE_WEAPON, id);
    return true;
}

bool Character::setBackItem(const QString& id, bool returnOld)
{
    // The old item is read here, before changeWorn writes the new one, and that look may already
    // have mended the record.
    return changeWorn(InventoryData::TYPE_BACK_ITEM, the<GameTables>().BACK_ITEM_DATA, getBackItem(), id, returnOld);
}

bool Character::setAccessory(const QString& id, bool returnOld)
{
    return changeWorn(InventoryData::TYPE_ACCESSORY, the<GameTables>().ACCESSORY_DATA, getAccessory(), id, returnOld);
}

// Both may be missing: then there is nothing to do.
bool Character::changeWorn(const char* place, const Value& known, const QString& old, const QString& id, bool returnOld)
{
    // An empty id that isn't null means taking off, which needs something worn. A null id isn't
    // such a wish: it is looked up like any other, and refused if the table doesn't have it.
    const bool takesOff = id.isEmpty() && !id.isNull();
    if (takesOff ? old.isEmpty() : !known.has(id))
        return false;
    if (returnOld && !old.isEmpty())
        addInventory(place, old);
    wear(place, id);
    return true;
}

void Character::equipCharacter()
{
    if (!isMainChar())
        return;
    if (the<Movies>().checkGameStatus() == Timeline::MAP) {
        the<Party>().getMainChar()->restoreOriginalStatus();
        the<MapMenu>().updateMenu();
    }
    QStringList skills = getSkillListArr().toStringList();
    // Equipped sage skills are kept with a prefix that is cut off here: "senjutsu_skill12" is sent
    // as "skill12". The copy is needed because remove() changes the string it is called on.
    for (const QString& id : getData(DBCharacterData::SENJUTSU).toStringList())
        skills << QString(id).remove("senjutsu_");
    // The values are told apart by their order alone. The getters replace unknown gear and body
    // sets first, so what is sent agrees with the record.
    send("CharacterDAO.equipCharacter",
         {getData(DBCharacterData::ID), getBodySet(), getWeapon(), skills, getBackItem(), getAccessory()});
}

} // namespace legacy
