/*
 * Maps each pet of the game data onto a record with the names that the game reads, then fills in
 * what the file leaves out. `build` renames the fields by `petFields`, with the record's name on
 * the left and the file's on the right. `complete` therefore works with `pet_hp` and not `hp`. The
 * two list methods pick ids from the finished records.
 */
#include "Storage/PetInfo.h"

namespace {

const std::vector<TableField> petFields = {
    {"pet_id", "id", nullptr},
    {"pet_level", "level", nullptr},
    {"pet_name", "name", nullptr},
    {"pet_rank", "rank", nullptr},
    {"pet_hp", "hp", nullptr},
    {"pet_cp", "cp", nullptr},
    {"pet_dodge", "dodge", nullptr},
    {"pet_critical", "critical", nullptr},
    {"pet_purify", "purify", nullptr},
    {"pet_accuracy", "accuracy", nullptr},
    {"pet_agility", "agility", nullptr},
    {"description", "description", nullptr},
    {"pet_emblem", "emblem", nullptr},
    {"pet_combine", "combine", false},
    {"pet_combine_gold", "combine_gold", nullptr},
    {"size_x", "size_x", nullptr},
    {"size_y", "size_y", nullptr},
    {"attacks", "attacks", nullptr},
    {"multi_hit", "multi_hit", nullptr},
    {"anims", "anims", nullptr},
};

} // namespace

Value PetTable::build(const Value& fileRecord) const
{
    return buildRecord(petFields, fileRecord);
}

// A pet without health of its own gets the numbers of a character of its level.
void PetTable::complete(Value& pet) const
{
    // Zero health also replaces the CP and agility that the file gave: at level 10 the pet gets
    // 460 HP, 460 CP and 19 agility.
    if (pet["pet_hp"].toInt64() == 0) {
        const double level = pet["pet_level"].toInt();
        pet.set("pet_hp", 60 + 40 * level).set("pet_cp", 60 + 40 * level).set("pet_agility", 9 + level);
    }
    // `petFields` has no entry for this field, so it is set here for each pet.
    pet.set("pet_combustion", 0);
}

QStringList PetTable::getEncyIds() const
{
    return idsWhere([](const QString&, const Value&) { return true; });
}

QStringList PetTable::getCombinePet() const
{
    return idsWhere([](const QString&, const Value& pet) { return pet["pet_combine"].toBool(); });
}
