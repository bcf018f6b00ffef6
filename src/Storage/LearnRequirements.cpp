/*
 * Answers from two fixed tables, one row for each pet skill and one price for each level. Talents
 * and sage skills share the level prices and differ only in the currency that they pass to
 * `levelCost`.
 */
#include "Storage/LearnRequirements.h"

namespace {

struct PetSkillCost {
    int gold, tokens;
    std::array<int, 5> materials;
};

constexpr int firstPetSkill = 2;
constexpr PetSkillCost petSkillCosts[] = {
    {10000, 50, {0, 0, 0, 0, 0}},  {20000, 80, {5, 0, 0, 0, 0}},   {30000, 120, {6, 4, 2, 0, 0}},
    {40000, 150, {8, 6, 4, 0, 0}}, {50000, 200, {10, 8, 6, 4, 2}},
};

constexpr std::array levelCosts = {5, 10, 25, 50, 100, 200, 300, 450, 600, 800};

Value levelCost(const QString& currency, int level)
{
    // Levels count from 1 and the array from 0: level 3 costs 25, while 0 and 11 give false.
    if (level < 1 || level > std::ssize(levelCosts))
        return false;
    return Value::record({{currency, levelCosts[level - 1]}});
}

} // namespace

Value PetSkillCosts::getSkillRequirements(int skill)
{
    if (skill < firstPetSkill || skill - firstPetSkill >= std::ssize(petSkillCosts))
        return false;
    // Skill 3 is row 1: 20000 `golds` or 80 `tokens`, with 5 of `material_01`. The other materials
    // are written too, as 0.
    const PetSkillCost& cost = petSkillCosts[skill - firstPetSkill];
    Value record = Value::record({{"golds", cost.gold}, {"tokens", cost.tokens}});
    for (size_t index = 0; index < cost.materials.size(); ++index)
        record.set(QString("material_0%1").arg(index + 1), cost.materials[index]);
    return record;
}

Value TalentLevelCosts::getSkillRequirements(int level)
{
    return levelCost("tp", level);
}

Value SageLevelCosts::getSkillRequirements(int level)
{
    return levelCost("ss", level);
}
