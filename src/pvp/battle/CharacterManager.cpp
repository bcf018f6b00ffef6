#include "pvp/battle/CharacterManager.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"

namespace pvp {
namespace {

// `element_2`, or else the second of `elements`.
Value inSlot(const Value& record, const QString& kind, int slot)
{
    const QString own = QString("%1_%2").arg(kind).arg(slot);
    if (!record[own].isNone())
        return record[own];
    const Value list = record[kind + 's'];
    return list.isList() ? list[slot - 1] : Value("");
}

// Of a colour that is left out the figure takes the player's own, so another's is drawn plain.
Value skinColorOf(const Value& record)
{
    const bool isPlayers = record["id"].toInt() == Character.char_id.toInt();
    return record["set"]["skin_color"].orElse(isPlayers ? "" : "null|null");
}

Value inTheFormOfTheBase(Value record)
{
    const Value set = record["set"], point = record["point"];
    Value data = Value::record({{"character_id", record["id"]},
                                {"character_name", record["name"]},
                                {"character_level", record["level"]},
                                {"character_rank", record["rank"]},
                                {"character_xp", record["xp"]},
                                {"character_class", record["special_class"]},
                                {"character_senjutsu", record["senjutsu"]}});
    for (int slot = 1; slot <= 3; ++slot)
        for (const QString kind : {"element", "talent"})
            data.set(QString("character_%1_%2").arg(kind).arg(slot), inSlot(record, kind, slot));
    Value points = Value::record();
    for (const char* name : {"wind", "fire", "lightning", "water", "earth", "free"})
        points.set(QString("atrrib_") + name, point[name]);

    record.set("stats", record["stat"]); // the same one, so that both names see a change
    record.set("char_id", record["id"]);
    record.set("character_data", data);
    record.set("character_points", points);
    record.set("character_sets", Value::record({{"weapon", set["weapon"]},
                                                {"back_item", set["back_item"]},
                                                {"clothing", set["clothing"]},
                                                {"hairstyle", set["hairstyle"]},
                                                {"face", set["face"]},
                                                {"hair_color", set["hair_color"]},
                                                {"skin_color", skinColorOf(record)},
                                                {"anims", set["animations"]},
                                                {"skills", set["skills"]},
                                                {"senjutsu_skills", set["senjutsus"]}}));
    record.set("character_inventory", Value::record({{"char_talent_skills", set["talents"].orElse("")},
                                                     {"char_senjutsu_skills", set["senjutsus"].orElse("")}}));
    record.set("enemy_random_skills", Value::record());
    record.set("scrolls", record["scrolls"].toInt());
    return record;
}

} // namespace

bool CharacterManager::isFighter(const Value& record)
{
    return record["stat"].isRecord() && record["set"].isRecord() && record["point"].isRecord();
}

CharacterManager::CharacterManager(const Value& record) : CharacterManagerBase(inTheFormOfTheBase(record)) {}

int CharacterManager::getMaxXP() const
{
    return StatManager.calculate_xp(getLevel());
}

void CharacterManager::updateScrolls(int count)
{
    Value(character).set("scrolls", count);
}

void CharacterManager::updateEnemyRandomSkills(const Value& skills)
{
    Value(character).set("enemy_random_skills", skills);
}

void CharacterManager::updateStats(const Value& changes)
{
    Value stats = character["stats"];
    for (const QString& name : stats.keys())
        stats.set(name, changes[name].orElse(stats[name]));
}

int CharacterManager::getID() const
{
    return substitutedId >= 0 ? substitutedId : character["char_id"].toInt();
}

} // namespace pvp
