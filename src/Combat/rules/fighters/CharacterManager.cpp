/*
 * Adds to the plain record what depends on the fight: level records of learned skills, effects of
 * worn gear, and attributes changed by stolen points. The level records are looked up once at
 * construction and later found by the position of the skill in the learned lists.
 * `getAllCharacterInfo` gathers the record and the calculated pools into the flat form that the
 * model keeps.
 */
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/StatsManager.h"

namespace combat {

// The base is built first, so the equipment getters can already be used here. The model itself is
// still under construction: only its `fight` may be touched. The gear lists are references, so
// what `gearEffects` returns has to outlive this object.
CharacterManager::CharacterManager(Value record, CharacterModel& model)
    : CharacterManagerBase(std::move(record)), character_model(model),
      weaponEffects(model.fight.gearEffects(model.fight.tables.WeaponBuffs, getWeapon())),
      backItemEffects(model.fight.gearEffects(model.fight.tables.BackItemBuffs, getBackItem())),
      accessoryEffects(model.fight.gearEffects(model.fight.tables.AccessoryBuffs, getAccessory()))
{
    const Tables& tables = model.fight.tables;
    // One record is pushed for each learned entry, even when the table has none. Skipping an entry
    // would shift the later ones away from the index that `talentRecord` uses.
    for (const auto& [id, level] : getTalentsSkills())
        talentRecords.push_back(tables.TalentSkillLevel.getTalentSkillLevels(id, level));
    for (const auto& [id, level] : getSenjutsuSkills())
        sageRecords.push_back(tables.SenjutsuSkillLevel.getSenjutsuSkillLevels(id, level));
}

Value CharacterManager::talentRecord(Key id) const
{
    // A skill that was not learned gives an empty Value. With duplicates the last entry counts, as
    // it does for the level.
    const int index = indexOf(id, getTalentsSkills());
    return index < 0 ? Value() : talentRecords[index];
}

Value CharacterManager::sageRecord(Key id) const
{
    const int index = indexOf(id, getSenjutsuSkills());
    return index < 0 ? Value() : sageRecords[index];
}

bool CharacterManager::isActionsManagerLoaded() const
{
    return character_model.actions_manager.all_loaded;
}

int CharacterManager::getAttributes(Key element) const
{
    const double stolen = character_model.effects_manager.stolenAttributeDelta(element);
    // Stolen points cannot push an attribute below 0, and the gear's fire is added after that
    // floor: 10 points with 15 stolen and 3 from gear make 3.
    double total = std::max(CharacterManagerBase::getAttributes(element) + stolen, 0.0);
    if (element == u"fire")
        for (const Effect& record : gearFx(character_model, u"increase_attrib_fire"))
            total += record.whole("amount");
    return cut(total);
}

int CharacterManager::getClanBuildingLevel(const char* building) const
{
    return characterClanData()[building].toInt();
}

int CharacterManager::recalculateHP()
{
    return StatsManager::getHp(*this);
}

int CharacterManager::recalculateCP()
{
    return StatsManager::getCp(*this);
}

Value CharacterManager::getAllCharacterInfo()
{
    const Value data = character["character_data"], sets = character["character_sets"];
    const int hp = recalculateHP(), cp = recalculateCP(), sp = StatsManager::getSp(*this);
    const std::optional<Value>& examClass = character_model.fight.setup.examClass;
    // The exam's class replaces the recorded one for the main player alone.
    const bool isExamined = examClass && character_model.place == mainPlayer;

    // Pools start full, so each current value equals its maximum. The rates at the end are 0 here
    // because the model calculates them when asked.
    return Value::record({
        {"character_id", data["character_id"]},
        {"character_name", data["character_name"]},
        {"character_level", data["character_level"]},
        {"character_rank", data["character_rank"]},
        {"character_xp", data["character_xp"]},
        {"character_hp", hp},
        {"character_max_hp", hp},
        {"character_cp", cp},
        {"character_max_cp", cp},
        {"original_character_max_cp", cp},
        {"character_sp", sp},
        {"character_max_sp", sp},
        {"hair_color", sets["hair_color"]},
        {"skin_color", sets["skin_color"]},
        {"character_face", sets["face"]},
        {"character_hair", sets["hairstyle"]},
        {"character_weapon", sets["weapon"]},
        {"character_accessory", sets["accessory"]},
        {"character_back_item", sets["back_item"]},
        {"character_set", sets["clothing"]},
        {"character_equipped_skills", sets["skills"]},
        {"character_class", isExamined ? *examClass : data["character_class"]},
        {"character_agility", 0},
        {"character_dodge", 0},
        {"character_critical", 0},
        {"character_accuracy", 0},
    });
}

} // namespace combat
