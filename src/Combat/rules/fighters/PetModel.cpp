/*
 * Builds a pet's combat record from its master's data, and takes the pet's turn by drawing attacks
 * at random. The constructor fixes six attack slots, with one flag and one cooldown each, and
 * getAttack and resetCooldowns draw indices within those six. A turn ends in a strike, or in
 * startRun when no draw gives a usable attack.
 */
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat {

namespace {

constexpr int petAttacks = 6;
constexpr int petRedraws = 21;

// The table's record, at the level and under the name that its master has given it.
Value petRecordOf(const Tables& tables, const Value& petData)
{
    const double level = petData["pet_level"].toInt();
    Value record = tables.PetInfo.getCopy(petData["pet_swf"].toString());
    record.set("pet_level", level).set("pet_name", petData["pet_name"]).set("pet_agility", 9 + level);
    // The four pools share one formula, so a pet of level 10 has 460 in each of them and an
    // agility of 19.
    for (const char* pool : {"pet_hp", "pet_max_hp", "pet_cp", "pet_max_cp"})
        record.set(pool, 60 + 40 * level);
    return record;
}

} // namespace

PetModel::PetModel(Fight& fight, Place place, const Value& petData)
    : Creature(fight, Kind::Pet, place, petData["pet_swf"].toString(), petRecordOf(fight.tables, petData))
{
    curr_skill_cooldowns.resize(petAttacks);
    for (const QString& flag : petData["pet_skills"].toString().split(','))
        skills_available.push_back(readNumber(flag) != 0);
    // Flags that the data lacks become false and surplus ones are dropped, so that each drawn
    // index has its flag.
    skills_available.resize(petAttacks);
}

// A master that has come dead from the battle before brings no living pet.
void PetModel::fillHealth()
{
    // The base fill comes first, or it could overwrite the zero set below.
    Creature::fillHealth();
    if (const Fighter* master = fight.at(place.master()); master && master->isDead()) {
        health_manager.setCurrentHP(0);
        health_manager.updateHealthBar();
        health_manager.playDeadAnimation();
    }
}

void PetModel::getAttack()
{
    countCooldownsDown();
    for (int redraws = 0; redraws <= petRedraws; ++redraws) {
        const int index = fight.dice.indexIn(petAttacks);
        if (!skills_available[index] || !isReady(index))
            continue;

        const Value attack = takeAttack(index);
        chooseDefender();
        const bool isSelfTargeted = attack["is_self_skill"].toBool();
        if (isSelfTargeted || !targetIsSleeping()) {
            strike(attack, cut(3.0 * getLevel()), isSelfTargeted);
            fight.scene.announce(attack["name"].toString());
            return;
        }
        // The cooldown is lifted again, so that a target asleep doesn't cost the pet this attack.
        if (redraws < petRedraws)
            curr_skill_cooldowns[index] = 0;
    }
    fight.startRun();
}

// It may miss the cooldowns that are running.
void PetModel::resetCooldowns()
{
    for (int tries = 0; tries <= petAttacks; ++tries)
        if (int& cooldown = curr_skill_cooldowns[fight.dice.indexIn(petAttacks)]; cooldown > 0) {
            cooldown = 0;
            return;
        }
}

} // namespace combat
