/*
 * Gives fighters their stats, cooldowns and blows out of a data record. The stats go through a
 * table of field names picked by the fighter's kind, and most are then raised by buffs and lowered
 * by debuffs. For a blow, a ready attack is taken, which starts its cooldown, a defender is
 * chosen, and strike fills attack_result before it has the Field play the attack. While that
 * plays, the Field calls attackHit, which has the damage and effects handled, and attackFinish.
 * The cooldowns lie in a list parallel to the record's attacks, which effects on the fighter can
 * also lengthen.
 */
#include "Combat/rules/fighters/Creature.h"

#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/flow/Attack.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {

namespace {

// Where each kind's record keeps its numbers.
struct CreatureFields {
    const char *level, *hp, *cp, *agility, *accuracy, *dodge, *critical, *combustion, *purify;
};

const CreatureFields& fieldsOf(const Creature& creature)
{
    static constexpr CreatureFields enemy{"enemy_level",    "enemy_hp",         "enemy_cp",
                                          "enemy_agility",  "enemy_accuracy",   "enemy_dodge",
                                          "enemy_critical", "enemy_combustion", "enemy_purify"};
    static constexpr CreatureFields npc{"npc_level", "npc_hp",       "npc_cp",         "npc_agility", "npc_accuracy",
                                        "npc_dodge", "npc_critical", "npc_combustion", "npc_purify"};
    static constexpr CreatureFields pet{"pet_level", "pet_hp",       "pet_cp",         "pet_agility", "pet_accuracy",
                                        "pet_dodge", "pet_critical", "pet_combustion", "pet_purify"};
    // Whatever is neither an enemy nor an NPC reads the pet's fields.
    return creature.isEnemy() ? enemy : creature.isNpc() ? npc : pet;
}

} // namespace

// Grows faster than the level: level 10 gives 20 + 5 * 1.6 = 28, and level 50 gives 20 + 25 * 4 =
// 120. Dividing by 2.0 keeps the half of an odd level.
int levelFactor(int level)
{
    return roundOf(20 + level / 2.0 * (1 + 0.06 * level));
}

Creature::Creature(Fight& fight, Kind kind, Place place, const QString& id, Value info)
    : Fighter(fight, kind, place, id), info(std::move(info))
{
}

void Creature::fillHealth()
{
    const CreatureFields& fields = fieldsOf(*this);
    health_manager.fillHealth(info[fields.hp].toInt(), info[fields.cp].toInt(), info["enemy_sp"].toInt());
}

// ---- Stats.

int Creature::withEffects(const char* field, Stat stat) const
{
    // Debuffs work on the value that the buffs have already raised, so the order matters where
    // either is a percentage.
    const int raised = modifyChance(effects_manager.getActiveBuff(stat), Operation::Add, info[field].toInt(), stat);
    return modifyChance(effects_manager.getActiveDebuff(stat), Operation::Remove, raised, stat);
}

int Creature::getLevel() const
{
    return info[fieldsOf(*this).level].toInt();
}

// The plain number of the record, without effects. EnemyModel derives its lower limit from it.
double Creature::getAgility()
{
    return info[fieldsOf(*this).agility].toNumber();
}

int Creature::getAccuracy()
{
    return withEffects(fieldsOf(*this).accuracy, Stat::Accuracy);
}

int Creature::getDodgeRate()
{
    const double dodge = withEffects(fieldsOf(*this).dodge, Stat::Dodge);
    // The inner maximum keeps a negative dodgeIgnored from raising the dodge. The result itself
    // may fall below zero: 5 less 10 gives -5.
    return cut(isPet() ? dodge : dodge - std::max(dodgeIgnored(fight), 0));
}

int Creature::getCriticalChance()
{
    return withEffects(fieldsOf(*this).critical, Stat::Critical);
}

int Creature::getCombustionChance()
{
    return withEffects(fieldsOf(*this).combustion, Stat::Combustion);
}

int Creature::getPurify()
{
    return withEffects(fieldsOf(*this).purify, Stat::Purify);
}

// ---- Cooldowns.

void Creature::countCooldownsDown()
{
    // Counting stops at 0. An attack taken with a cooldown of 2 stands at 1 on the next turn and
    // is ready on the one after, as the count comes before the choice.
    for (int& cooldown : curr_skill_cooldowns)
        if (cooldown > 0)
            --cooldown;
}

bool Creature::isReady(int index) const
{
    // The range is tested first, so an index of -1 or one past the end is simply not ready and
    // never reaches the list.
    return index >= 0 && index < std::ssize(curr_skill_cooldowns) && curr_skill_cooldowns[index] <= 0 &&
           attacks()[index].isRecord();
}

Value Creature::takeAttack(int index)
{
    // The index isn't checked here; the caller has to pass one that is in range. Whatever was left
    // of the old cooldown is overwritten.
    const Value attack = attacks()[index];
    curr_skill_cooldowns[index] = attack["cooldown"].toInt();
    return attack;
}

// The first attack is spared.
void Creature::viceRapidCooldown(int turns, const QString& text)
{
    // Ready attacks are delayed too: 0 becomes 2 for two turns. The sum is made in double so that
    // it can't overflow an int.
    for (size_t index = 1; index < curr_skill_cooldowns.size(); ++index)
        curr_skill_cooldowns[index] = cut(double(curr_skill_cooldowns[index]) + turns);
    fight.showEffectInfo(place.master(), text, isPet());
}

// It looks for an attack that is ready, and after as many tries as there are attacks takes any.
void Creature::randomOblivion(int turns, const QString& text)
{
    // With no attacks no die is rolled, but the text is still shown.
    if (const size_t count = curr_skill_cooldowns.size()) {
        int index = fight.dice.indexIn(count);
        for (size_t tries = 0; curr_skill_cooldowns[index] != 0 && tries < count; ++tries)
            index = fight.dice.indexIn(count);
        // The cooldown is replaced, not added to. If the tries end on an attack that still has 5
        // turns to wait, `turns` of 2 shortens that to 2.
        curr_skill_cooldowns[index] = turns;
    }
    fight.showEffectInfo(place.master(), text, isPet());
}

// ---- The attack.

void Creature::chooseDefender()
{
    // This has to come before strike, which reads the team's target when it has the attack played.
    getRandomTarget(fight, place.team);
    fight.aimAtTarget(place.team);
}

void Creature::strike(const Value& attack, int factor, bool isSelfTargeted)
{
    // The whole result is replaced, so nothing of the last attack carries over. At factor 28 a
    // "dmg" of 10 becomes 280, but stays 10 if the attack is static.
    attack_result = {.damage = floorOf(attack["dmg"].toNumber() * (attack["is_static"].toBool() ? 1 : factor)),
                     .effects = effectsIn(attack["effects"]),
                     .multi_hit = attack["multi_hit"].toBool(),
                     .self_target = isSelfTargeted};
    // Last, because the Field calls attackHit in the course of this, and that needs attack_result
    // filled.
    fight.field.playAttack(*this, attack, fight.vars.targetOf(place.team));
}

void Creature::attackHit()
{
    handleDamageAndEffects(fight);
}

void Creature::attackFinish()
{
    playAnimation("standby");
    afterAttackChecks(fight, {});
}

} // namespace combat
