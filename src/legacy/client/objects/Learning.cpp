// What a character has learned: skills, talents, sage skills and attribute points.
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/SNS.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"

namespace legacy {

// ---- Skills

bool Character::hasSkill(const QString& id) const
{
    return getInventory(InventoryData::TYPE_SKILL).contains(id);
}

// Counts the learned skills by type: two of type "a" and one of "b" give {a: 2, b: 1}. A type
// without skills has no entry, which is what hasSkillType relies on.
Value Character::getSkillTypes(bool ninjutsuOnly) const
{
    const Value known = the<GameTables>().SKILL_DATA;
    Value counts = Value::record();
    for (const QString& id : getInventory(InventoryData::TYPE_SKILL).toStringList()) {
        if (!known.has(id)) {
            Out::error(getName(), "getSkillTypes :: there is no skill " + id);
            // One unknown id gives up the whole count, and the caller gets an empty value, not the
            // part counted so far.
            return {};
        }
        const QString type = known[id]["type"].toString();
        if (!ninjutsuOnly || (type != SkillData::TYPE_TAIJUTSU && type != SkillData::TYPE_GENJUTSU))
            counts.set(type, counts[type].toInt() + 1);
    }
    return counts;
}

bool Character::hasSkillType(const QString& type) const
{
    return getSkillTypes().has(type);
}

// A skill that is already known is neither announced nor added again, but `done` and the
// achievement checks still have their turn.
void Character::addNewSkill(const QString& id, const Done& done)
{
    bool isEquipped = false;
    if (!hasSkill(id)) {
        const Value skill = the<GameTables>().SKILL_DATA[id];
        const QString name = skill["name"].toString();
        the<Popups>().showInfo(replaceFirst(the<Shell>().text(383).toString(), "[valskillname]", name));
        the<SNS>().publishFeed(SNSData::FEED_SKILL, name);
        addInventory(InventoryData::TYPE_SKILL, id);
        // If equip() succeeds, it has passed `done` on to setSkillList. In all other cases
        // isEquipped stays false and `done` is called below, so it isn't lost or called twice from
        // here.
        isEquipped = skill["level"].toInt() < int(getLevel()) && equip(id, done);
    }
    if (!isEquipped && done)
        done();
    // These checks come after addInventory, when the new skill already counts as learned.
    for (const int kind : {AchievementData::SKILL_TRAINED, AchievementData::KINJUTSU_TRAINED})
        the<Achievement>().checkSpecialAchievement(kind);
}

// Unlike addNewSkill, this tells nobody about the skill and equips it without looking at its
// level.
void Character::addEventSkill(const QString& id, const Done& done)
{
    if (!hasSkill(id)) {
        addInventory(InventoryData::TYPE_SKILL, id);
        // A false from equip() means that it left `done` alone, so it is called here.
        if (!equip(id, done) && done)
            done();
    }
    updateDB(0, 0, Value::list(), {}, 0, getConstructor());
}

// False if there is no place left.
bool Character::equip(const QString& id, const Done& done)
{
    // The new id is pushed to a copy, so the list in use stays as it is until setSkillList takes
    // over the longer one.
    Value equipped = getSkillListArr().copy();
    // A full list is refused before `done` is used; the caller then has to see to it.
    if (equipped.size() >= Data::MAX_SKILL_NUMBER)
        return false;
    setSkillList(equipped.push(id), done);
    return true;
}

void Character::resetSkill(const QString& id)
{
    removeInventory(InventoryData::TYPE_SKILL, id);
}

// ---- Talents and sage skills. An entry that the tables don't know is left out.

Value Character::getSecretListArr() const
{
    // Both conditions are needed: the skill itself has to be active, and the line it belongs to
    // has to be a secret one. The tables are keyed by prefix and number, so skill_id 12 is looked
    // up as "bloodline_skill12".
    const GameTables& tables = the<GameTables>();
    Value secret = Value::list();
    for (const Value& learned : getData(DBCharacterData::BLOODLINE_SKILL)) {
        const Value skill = tables.BLOODLINE_SKILL_DATA["bloodline_skill" + learned["skill_id"].toString()];
        const Value line = tables.BLOODLINE_DATA["bloodline" + learned["bloodline_id"].toString()];
        if (skill["bloodline_type"].toInt() == BloodlineData::SKILL_TYPE_ACTIVE &&
            line["type"].toInt() == BloodlineData::SKILL_TYPE_SECRET)
            secret.push(learned);
    }
    return secret;
}

Value Character::getPassiveListArr() const
{
    constexpr int copiedBloodline = 1;
    const GameTables& tables = the<GameTables>();
    Value passive = Value::list();
    // Talents and sage skills pass the same test and differ only in their tables and in the field,
    // `kind`, that says whether a skill is passive. Both the skill and its line must be known.
    const auto take = [&](const Value& learned, const Value& skill, const Value& line, const char* kind) {
        if (!skill.isNone() && !line.isNone() && skill[kind].toInt() == BloodlineData::SKILL_TYPE_PASSIVE)
            passive.push(learned);
    };
    for (const Value& learned : getData(DBCharacterData::BLOODLINE_SKILL))
        if (learned["bloodline_id"].toInt() != copiedBloodline || hasCopiedTalents())
            take(learned, tables.BLOODLINE_SKILL_DATA["bloodline_skill" + learned["skill_id"].toString()],
                 tables.BLOODLINE_DATA["bloodline" + learned["bloodline_id"].toString()], "bloodline_type");
    for (const Value& learned : getData(DBCharacterData::SENJUTSU_SKILL))
        take(learned, tables.SENJUTSU_SKILL_DATA["senjutsu_skill" + learned["skill_id"].toString()],
             tables.SENJUTSU_DATA["senjutsu" + learned["senjutsu_id"].toString()], "senjutsu_type");
    return passive;
}

// One line only works while it copies. In a network battle it does from the start, until the player has been revived.
bool Character::hasCopiedTalents() const
{
    return isBattleBuffActive(QString(BloodlineData::EFFECT_COPY_JUTSU) + ".skill1023") ||
           (the<Battle>().type == Battle::TYPE_NETWORK && !the<BattleFlags>().resurrection);
}

Value Character::getBloodline() const
{
    // Entries of level 0 are left out here, while getSecretListArr and getPassiveListArr don't
    // look at the level.
    Value learned = Value::list();
    for (const Value& talent : getData(DBCharacterData::BLOODLINE_SKILL))
        if (talent["level"].toInt() != 0)
            learned.push(talent);
    return learned;
}

void Character::addNewSenjutsu(const Value& learned, const Done& done, bool equip)
{
    const QString number = learned["skill_id"].toString();
    Value all = getData(DBCharacterData::SENJUTSU_SKILL).orElse(Value::list());
    // The numbers are compared as text, so it doesn't matter whether one is stored as a number and
    // the other as a string. A skill that is already there keeps its old entry, and with it its
    // old level.
    if (std::ranges::none_of(all, [&](const Value& known) { return known["skill_id"].toString() == number; }))
        all.push(learned);
    updateData(DBCharacterData::SENJUTSU_SKILL, all);
    // The member has to follow the record, which has just got the same list.
    senjutsu = all;

    Value equipped = getData(DBCharacterData::SENJUTSU).orElse(Value::list());
    // Number 12 becomes "senjutsu_skill12", the form whose prefix equipCharacter cuts off again. A
    // skill that is already equipped isn't added twice.
    if (const QString id = "senjutsu_skill" + number; equip && !equipped.contains(id))
        updateData(DBCharacterData::SENJUTSU, equipped.push(id));
    if (done)
        done();
}

// ---- Attribute points

unsigned Character::apInvested() const
{
    // The points of all elements together; an element with 3 and another with 4 give 7.
    unsigned sum = 0;
    for (const char* element : DBCharacterData::ALL_ATTRIBUTE_POINTS)
        sum += unsigned(getData(element).toInt());
    return sum;
}

void Character::resetAP(unsigned tokens)
{
    // The points are set to 0 here at once, without waiting for an answer to the request below.
    for (const char* element : DBCharacterData::ALL_ATTRIBUTE_POINTS)
        updateData(element, 0);
    the<AMFConnector>().service("CharacterDAO.saveResetAP", {the<Account>().getAccountSessionKey(), tokens}, {});
}

} // namespace legacy
