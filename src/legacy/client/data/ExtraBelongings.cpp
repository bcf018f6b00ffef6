/*
 * Brings the character's skills, pets, weapons and body sets in line with the account and the data
 * tables. `ExtraDataReader::apply` runs these methods one after another, and they change
 * `character` directly. Training and pets come from the server's reply in `data`, while the others
 * go through what the character owns and remove what the tables don't know or the account may not
 * hold.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/data/ExtraDataReader.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/utils/Out.h"

#include <stdexcept>

namespace legacy {

// A friend teaches a skill, and another may be in training.
void ExtraDataReader::takeTraining()
{
    const Value status = data["get_learning_status"].isList() ? data["get_learning_status"] : Value();
    // The skill's id is the second entry. The check comes before anything is stored, so an unknown
    // skill leaves the old status untouched.
    if (const QString skill = status[1].toString(); !status.isEmpty() && !the<GameTables>().SKILL_DATA.has(skill))
        throw std::invalid_argument("there is no skill " + skill.toStdString());
    character.setLearningStatus(status);
    character.setTrainingSkill(storedAs(Record, data["training_skill"]));
}

// An account may hold skills of so many elements: those of which there are the most skills stay.
void ExtraDataReader::limitElements()
{
    const Value skills = the<GameTables>().SKILL_DATA;
    const auto countOf = [&](const QString& element) {
        return std::ranges::count_if(owned(InventoryData::TYPE_SKILL),
                                     [&](const QString& id) { return skills[id]["type"] == element; });
    };
    std::vector<std::pair<qsizetype, QString>> elements;
    for (const QString& element : SkillData::ALL_NINJUTSU_TYPES)
        elements.push_back({countOf(element), element});
    // Equal counts keep the order of `ALL_NINJUTSU_TYPES`, so a tie is decided the same way at
    // each run.
    std::ranges::stable_sort(elements, std::greater(), &std::pair<qsizetype, QString>::first);

    const bool isPremium = the<Account>().getAccountType() == Account::PREMIUM;
    // The elements that stay are taken out, and the rest are the ones to lose. With counts of 5,
    // 3, 3 and 1 a free account keeps the first two, and the second element with 3 is dropped. The
    // list must be at least as long as the limit.
    elements.erase(elements.begin(),
                   elements.begin() + (isPremium ? Data::PREMIUM_JUTSU_NUMBER : Data::FREE_JUTSU_NUMBER));
    for (const QString& id : owned(InventoryData::TYPE_SKILL))
        for (const auto& [count, element] : elements)
            if (skills[id]["type"] == element)
                character.removeInventory(InventoryData::TYPE_SKILL, id);
}

// One is active, the others stand by. If the server has marked several, it is the last of them.
void ExtraDataReader::takePets()
{
    const Value pets = list("player_pet");
    // Searched from the back; -1 is left if none is marked, and then all pets stand by.
    int active = pets.size() - 1;
    while (active >= 0 && !pets[active]["equipped"].toBool())
        --active;

    // The reply's list replaces the old pets, so reading it again adds none twice.
    character.removeAllPets();
    for (int index = 0; index < pets.size(); ++index) {
        Value entry = pets[index];
        const DBCharacter record = the<DataParser>().parsePetData(entry);
        const auto add = index == active ? &Character::initPet : &Character::initStandbyPet;
        (character.*add)(record, entry["swfName"].toString(), entry["clsName"].toString());

        // The fields below are set on the pet itself, so it has to be found by the id it came
        // with.
        const PetPtr pet = character.getPetById(unsigned(entry["id"].toInt()));
        if (!pet)
            throw std::runtime_error("a pet was lost");
        if (entry["train_status"].isRecord())
            pet->training = entry["train_status"];
        // Capped in the entry, so the next step reads 100 where the server sent 130.
        if (entry["maturity"].toInt() > 100)
            entry.set("maturity", 100);
        if (!entry["maturity"].isNone())
            pet->maturity = entry["maturity"].toInt();
        if (!entry["ep"].isNone())
            pet->petEP = entry["ep"].toInt();
    }
}

void ExtraDataReader::tidyWeapons()
{
    const Value weapons = the<GameTables>().WEAPON_DATA;
    for (const QString& id : owned(InventoryData::TYPE_WEAPON))
        if (!weapons.has(id))
            character.removeInventory(InventoryData::TYPE_WEAPON, id);
    character.getWeapon(); // which also replaces one that is unknown
}

// Unknown ones go, and take the equipped ones with them. Those of the character's special class have a list of their
// own.
void ExtraDataReader::tidySkills()
{
    const Value skills = the<GameTables>().SKILL_DATA;
    const auto unequip = [&] { character.updateData(DBCharacterData::SKILLS, Value::list()); };

    for (const QString& id : owned(InventoryData::TYPE_SKILL)) {
        const int specialClass = skills[id]["special_class"].toInt();
        if (!skills.has(id)) {
            Out::error("DataParser", "skill not exist :: " + id);
            character.removeInventory(InventoryData::TYPE_SKILL, id);
            unequip();
        } else if (specialClass > 0 && specialClass == character.getData(DBCharacterData::CONTROL).toInt()) {
            // A skill of the character's own class moves from the inventory to the class list; one
            // of another class is logged below and stays.
            character.setClassSkillListArr(id);
            character.removeInventory(InventoryData::TYPE_SKILL, id);
        } else if (specialClass > 0) {
            Out::error("DataParser", "Class Skill not match :: " + id);
        }
    }
    // An equipped skill may be unknown without being owned, which the loop above can't see.
    for (const QString& id : character.getData(DBCharacterData::SKILLS).toStringList())
        if (!skills.has(id))
            unequip();
}

void ExtraDataReader::tidyBodySets()
{
    const GameTables& tables = the<GameTables>();
    // Only the table for the character's gender counts, so a set that stands only in the other one
    // is removed as well.
    const Value sets = character.getGender() == 0 ? tables.BODY_SET_BOY : tables.BODY_SET_GIRL;
    for (const QString& id : owned(InventoryData::TYPE_BODY_SET)) {
        if (sets.has(id))
            continue;
        Out::error("DataParser", "parseCharacterData :: bodySetId >> " + id + " not exist.");
        character.removeInventory(InventoryData::TYPE_BODY_SET, id);
    }
}

} // namespace legacy
