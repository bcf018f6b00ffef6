/*
 * Plays a recorded character in a fight: it turns the record, effects, gear and talents into
 * rates, and carries out the weapon attack and the charge. Rates are worked out afresh at each
 * call, so a new effect counts at once. Names and starting pools come from `character_info`, which
 * is a snapshot until `reloadInfo` rebuilds it. Attack and charge each start an animation on the
 * field, and separate handlers carry on from the hit frame or the end.
 */
#include "Combat/rules/fighters/CharacterModel.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/fighters/StatsManager.h"
#include "Combat/rules/flow/Attack.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/reactions/PassiveStats.h"

namespace combat {

namespace {

// The id that the battle asked for holds, whatever the record says. Whoever else has the record sees no change.
Value withCharacterId(const Value& record, QString fighterId)
{
    // "char_12" is stored as 12. The fields are copied into a new record before the id is set, and
    // `fighterId` is taken by value because `remove` changes it.
    return Value::recordOf(record.fields()).set("char_id", fighterId.remove("char_").toInt());
}

int withEffectsAndGear(Fighter& character, Stat stat, int value)
{
    // The order matters for stats that move by percent: 100 with a buff of 10 percent and then a
    // debuff of 10 percent goes to 110 and then 99.
    value = modifyChance(character.effects_manager.getActiveBuff(stat), Operation::Add, value, stat);
    value = modifyChance(getEquippedSetForEffects(character, stat, true), Operation::Add, value, stat);
    value = modifyChance(character.effects_manager.getActiveDebuff(stat), Operation::Remove, value, stat);
    return modifyChance(getEquippedSetForEffects(character, stat, false), Operation::Remove, value, stat);
}

Value weaponRecordOf(const CharacterModel& character)
{
    return character.fight.tables.Library.getItemInfo(character.character_manager.getWeapon());
}

} // namespace

// The Fighter base comes first, since the manager reaches for `fight` through this object. The
// pools are not filled here; that takes `fillHealth`.
CharacterModel::CharacterModel(Fight& fight, Place place, const QString& id, const Value& record)
    : Fighter(fight, Kind::Character, place, id), character_manager(withCharacterId(record, id), *this)
{
    character_info = character_manager.getAllCharacterInfo();
}

void CharacterModel::fillHealth()
{
    health_manager.fillHealth(character_info["character_hp"].toInt(), character_info["character_cp"].toInt(),
                              character_info["character_sp"].toInt());
}

void CharacterModel::reloadInfo()
{
    // The snapshot must be rebuilt first because `fillHealth` reads its numbers. All the pools are
    // refilled from it.
    character_info = character_manager.getAllCharacterInfo();
    fillHealth();
}

Value CharacterModel::talent(Key id) const
{
    return character_manager.talentRecord(id);
}

Value CharacterModel::senjutsu(Key id) const
{
    return character_manager.sageRecord(id);
}

void CharacterModel::playAnimation(const QString& name)
{
    // Being hit or dodging wakes a sleeper, and does so before the animation starts.
    if (name == u"hit" || name == u"dodge")
        effects_manager.wakePlayer();
    Fighter::playAnimation(name);
}

// ---- Stats.

int CharacterModel::getLevel() const
{
    return character_info["character_level"].toInt();
}

double CharacterModel::getAgility()
{
    return StatsManager::getAgility(character_manager);
}

int CharacterModel::getAccuracy()
{
    // Accuracy has no base of its own, and a negative talent bonus counts as 0.
    return cut(withEffectsAndGear(*this, Stat::Accuracy, 0) + std::max(getIncreaseAccuracyByTalent(*this), 0.0));
}

int CharacterModel::getDodgeRate()
{
    // Twenty points of wind give 5 + 8 = 13 before effects and gear.
    const int base = 5 + roundOf(0.4 * character_manager.getWindAttributes());
    double dodge = cut(withEffectsAndGear(*this, Stat::Dodge, base) + getIncreaseDodgeByTalent(*this));
    if (const Effect up = getEffect(u"dodge_up")) {
        // This scales the dodge reached so far instead of adding points: 20 with 50 percent
        // becomes 30. `amount_prc` is preferred when positive, and the clamp allows at most a
        // doubling.
        const double percent = up.number("amount_prc") > 0 ? up.number("amount_prc") : up.amount();
        dodge = roundOf(dodge * (1 + std::clamp(percent, 0.0, 100.0) / 100));
    }
    return cut(dodge - dodgeIgnored(fight));
}

int CharacterModel::getCriticalChance()
{
    const int base = 5 + roundOf(0.4 * character_manager.getLightningAttributes());
    // The talent's part is cut on its own before it is added, so its fraction cannot carry the sum
    // to the next point.
    return cut(double(withEffectsAndGear(*this, Stat::Critical, base)) + cut(talentStat(*this, u"critical")));
}

int CharacterModel::getCombustionChance()
{
    // Unlike dodge and critical, this has no base of 5 and rounds up: 6 points of fire give 2.4,
    // hence 3.
    return withEffectsAndGear(*this, Stat::Combustion, ceilOf(0.4 * character_manager.getFireAttributes()));
}

int CharacterModel::getPurifyChance()
{
    return withEffectsAndGear(*this, Stat::Purify, ceilOf(0.4 * character_manager.getWaterAttributes()));
}

int CharacterModel::getPurify()
{
    return StatsManager::getPurify(character_manager);
}

int CharacterModel::checkBlockDamage()
{
    return StatsManager::getBlockChance(character_manager);
}

int CharacterModel::checkIgnoreBlockDamage()
{
    return StatsManager::getIgnoreBlockChance(character_manager);
}

bool CharacterModel::checkConvertDamage()
{
    // The dice are rolled here, so two calls may differ; the block checks above return what
    // StatsManager gives them without a roll.
    return fight.dice.chance(StatsManager::getConvertChance(character_manager));
}

// ---- The weapon.

void CharacterModel::attackWithWeapon()
{
    // An item without an attack label of its own uses "attack_01".
    const QString label = weaponRecordOf(*this)["attack_type"].orElse("attack_01").toString();
    fight.field.playWeaponAttack(*this, label, fight.vars.targetOf(place.team));
}

void CharacterModel::handleHitFrame()
{
    // This is a copy, so moving it into the attack result leaves the manager's list intact for the
    // next blow.
    EffectList effects = hadEffect(u"disable_weapon_effect") ? EffectList() : character_manager.weaponEffects;
    fight.aimAtTarget(place.team);
    // The handler below is given only the fight, so target, result and attack type must all be in
    // place before it is called.
    attack_result = {.damage = weaponRecordOf(*this)["item_damage"].toInt(), .effects = std::move(effects)};
    fight.vars.ATTACK_TYPE = BattleVars::AttackType::Weapon;
    handleDamageAndEffects(fight);
    health_manager.chargeWithWeapon();
}

void CharacterModel::weaponAttackFinished()
{
    playAnimation("standby");
    afterAttackChecks(fight, {.skillId = "weapon"});
}

// ---- The charge.

void CharacterModel::chargePlayer()
{
    HealthManager& pools = health_manager;
    fight.field.playCharge(*this);

    // Taken before any gain, so that the bonus at the end covers both the charge itself and the CP
    // from gear.
    const double before = pools.current_cp;
    pools.chargePlayer();
    for (const Effect& record : gearFx(*this, u"charge_hp_bonus"))
        pools.addHealth(percentOf(pools.getMaxHP(), record.amount()), "Charge HP +");
    for (const Effect& record : gearFx(*this, u"charge_cp_recover"))
        pools.addCP(percentOf(pools.max_cp, record.amount()), "Charge CP +");

    if (const Effect armanent = getEffect(u"armanent")) {
        const double percent = armanent.number(armanent.has("amount_cp") ? "amount_cp" : "amount");
        // If CP went from 100 to 160, 50 percent gives 30 more. A pool that was already full has
        // gained nothing and gets no bonus.
        if (const int bonus = percentOf(pools.current_cp - before, percent); bonus > 0)
            pools.addCP(bonus, "Armanent CP +");
    }
}

void CharacterModel::chargeAnimationFinished()
{
    // The fighter is back at rest before the run is started.
    playAnimation("standby");
    fight.startRun();
}

} // namespace combat
