/*
 * Carries the attacker's action out on each target and records the result. `processDamage` makes
 * one blow per target, and `strike` takes it through a fixed chain: bonuses and reductions bend
 * the damage, then the HP changes, then what follows from the loss is paid out. Damage is negative
 * here, so adding a positive number softens a blow. The target's own sums collect in the blow's
 * entry and the attacker's in the action, which all targets share. Steps that fill the entry must
 * therefore come before `applyEntry`.
 */
#include "legacy/client/battle/rules/DamageProcessing.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/battle/rules/damage/DamageModifiers.h"
#include "legacy/client/battle/rules/damage/Defences.h"
#include "legacy/client/battle/rules/damage/OnHitEffects.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/State.h"

namespace legacy {

void DamageProcessing::processDamage(const std::vector<FighterPtr>& targets)
{
    Value action = attacker->getBattleAction();
    heedBattleRules(action);
    const int reboundPercent = action[Key::reboundDamage].toInt();
    // The field held a percentage so far. It lives on in `reboundPercent`, and the field starts
    // again from zero as a sum over all targets.
    if (action[Key::rebound].toBool())
        action.set(Key::reboundDamage, 0); // from now on, what the attacker loses

    const Value effect = action[Key::effect];
    Value landed = effect;
    for (const FighterPtr& target : targets) {
        if (!effect.isNone()) {
            // Each target gets its own copy, so that a mark set while one is struck doesn't reach
            // the next. What became of the defender's copy is put back after the loop, whatever
            // the order of the targets.
            Value own = effect.copy();
            if (target != defender)
                own.remove("resisted"); // the defender may have done so already
            action.set(Key::effect, own);
        }
        Blow blow{.target = target,
                  .action = action,
                  .skill = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()],
                  .entry = damageEntry(*target),
                  .reboundPercent = reboundPercent};
        blow.deepen(action[Key::dmg].toNumber());
        strike(blow);
        if (target == defender)
            landed = action[Key::effect];
    }
    if (!effect.isNone())
        action.set(Key::effect, landed);
}

// Some battles only count for who keeps its HP or CP as they ask.
void DamageProcessing::heedBattleRules(Value action)
{
    const bool isBound = attacker->type == CharacterBase::TYPE_CHARACTER || attacker->type == CharacterBase::TYPE_PET;
    // The damage becomes zero and not none, so the blow still takes the whole way through
    // `strike`. The two conditions are reset for everybody, ready for the next action.
    if (isBound && !(processor.HpCondition && processor.CpCondition))
        action.set(Key::dmg, 0);
    processor.HpCondition = processor.CpCondition = true;
}

// The order is part of the rules.
void DamageProcessing::strike(Blow& blow)
{
    // A dodge doesn't help against sealing.
    const bool isDodged = blow.action[Key::dodge].toBool() && !the<Battle>().seal_enemy;
    // Effects land before the damage is looked at, so an action that has an effect but no damage
    // still works. Its entry is then added without a damage.
    if (!isDodged)
        the<OnHitEffects>().land(blow);
    if (isDodged || blow.action[Key::dmg].isNone())
        return appendTo(blow.action, Key::dmgArr, blow.entry);
    if (blow.action[Key::dmg].toNumber() < 0)
        return;

    addCriticalHit(blow);
    addTalentsAndSageMode(blow);
    reduceAndConvert(blow);
    the<DamageModifiers>().bend(blow);
    the<Defences>().defend(blow);
    addClanBonus(blow);
    heedElements(blow);
    takeShareOfHp(blow);
    delay(blow);
    feedAttacker(blow);
    sealOrTeach(blow);
    changeHp(blow);
    addFurtherHits(blow);
    restoreCpByPain(blow);
    restoreAttackerByLostCp(blow);
    applyEntry(blow);
    the<EffectTriggers>().processDrainHp(blow.action, blow.damage);
    teachSage(blow);

    the<Battle>().battleDamageLog = blow.damage;
    appendTo(blow.action, Key::dmgArr, blow.entry.set(Key::dmg, blow.damage));
}

// ---- What makes it harder or softer.

void DamageProcessing::addCriticalHit(Blow& blow) const
{
    if (blow.action[Key::critical].toBool())
        blow.become(blow.damage * attacker->criticalBonus());
}

// The target feels the talents twice: in the blow, and by themselves.
void DamageProcessing::addTalentsAndSageMode(Blow& blow)
{
    const FighterPtr& target = blow.target;
    // The bonus is reckoned from the damage after the critical hit, and sage mode from the damage
    // with the bonus in it, so these steps can't change places.
    const int bonus = the<EffectBonuses>().CalculateBloodlineDamagebonus(blow.action, blow.skill, blow.damage);
    blow.add(bonus);
    blow.become(
        the<EffectRules>().calcSenjutsuDamageBonus(blow.damage, {attacker->getBattleBuff(), attacker->getBattleDebuff(),
                                                                 target->getBattleBuff(), target->getBattleDebuff()}));
    // A positive bonus gives HP back, and a target that has fallen must not rise by it. A negative
    // one needs no such check.
    if (bonus < 0 || (bonus > 0 && target->hp() > 0))
        changeBeside(blow, bonus);
}

void DamageProcessing::changeBeside(Blow& blow, int change)
{
    const int before = int(blow.target->hp());
    // Counts what really changed, not what was asked for: if a change of 50 takes the HP from 980
    // to 1000, `given` grows by 20. `changeHp` needs the true figure to take back a surplus.
    blow.given += int(blow.target->updateHP(change)) - before;
}

void DamageProcessing::reduceAndConvert(Blow& blow)
{
    const int reduced = the<EffectBonuses>().calculateSkillDamageReduction(blow.damage);
    blow.add(reduced);
    if (reduced > 0)
        changeBeside(blow, reduced);
    // The conversion works on what the reduction has left of the blow.
    const int converted = the<EffectBonuses>().CalculateBloodlineDamageConvert(blow.action, blow.damage);
    blow.add(converted);
    changeBeside(blow, converted);
}

void DamageProcessing::addClanBonus(Blow& blow) const
{
    // The scale is in percent: a bonus of 10 makes it 110, and a clan without one leaves it at
    // 100.
    blow.scale(100 + attacker->getClanEffect()[ClanData::CLAN_DAMAGE_BONUS]["amount"].toInt());
}

// In one exam.
void DamageProcessing::heedElements(Blow& blow) const
{
    if (the<Mission>().curMissionID == "msn135")
        blow.scale(attacker->side == BattleData::SIDE_FRIENDLY ? blow.target->getSufferDamageModifier()
                                                               : attacker->getDealDamageModifier());
}

void DamageProcessing::takeShareOfHp(Blow& blow) const
{
    const QString action = blow.action[Key::action].toString();
    const Value effect = blow.action[Key::effect];
    const QString type = effect["type"].toString();
    const double hp = blow.target->hp(), maxHP = blow.target->maxHP();
    const auto take = [&](double whole) {
        blow.deepen(shareOf(whole, effect["amount"].toNumber()));
        blow.isDirect = true;
    };

    if (action == BattleData::ACTION_CLASS_SKILL && type == BattleData::SKILL_2004) {
        // Each level above 60 adds 64 to the base of 700, so level 70 makes 1340 at full HP and
        // 670 at half. This replaces the damage, and with it whatever the earlier steps have done.
        const double atFullHp = 700 + std::max(0, int(attacker->getLevel()) - 60) * 64.0;
        blow.damage = maxHP > 0 ? wrapToInt32(Blow::rounded(-atFullHp * hp / maxHP)) : 0;
        blow.isDirect = true;
    } else if (action == BattleData::ACTION_SKILL && type == BattleData::SKILL_345) {
        take(hp);
    } else if (action == BattleData::ACTION_SKILL && (type == BattleData::SKILL_368 || type == BattleData::SKILL_369)) {
        take(maxHP);
    }
}

// As much as the buff can still hold waits until it ends.
void DamageProcessing::delay(Blow& blow) const
{
    Value buff = blow.target->getBattleBuff()[BattleData::EFFECT_DAMAGE_DELAY];
    if (!CharacterBase::isActive(buff))
        return;
    // `intmem1` counts downwards from zero, and `intmem2` is the limit. With -300 and 500 there is
    // room for 200: a blow of -350 leaves -150 to feel now, and `intmem1` goes to -500. After that
    // the buff holds no more.
    const double held = buff["intmem1"].toInt(), room = held + buff["intmem2"].toInt();
    const double delayed = std::min(room, -double(blow.damage));
    buff.set("intmem1", held - delayed);
    blow.add(delayed);
}

void DamageProcessing::feedAttacker(Blow& blow) const
{
    for (const char* key : {BattleData::EFFECT_PET_DRAIN_HP_KEKKAI, BattleData::EFFECT_BLOOD_FEED})
        if (const Value buff = attacker->getBattleBuff()[key]; CharacterBase::isActive(buff))
            addTo(blow.action, Key::attackerRestoreHp, shareOf(blow.size(), buff["amount"].toInt()));
}

// Whoever is sealed falls; so does a beginner's first enemy, at the first plain blow.
void DamageProcessing::sealOrTeach(Blow& blow) const
{
    const QString action = blow.action[Key::action].toString();
    // Replaces the damage outright. As it comes after `feedAttacker`, the attacker isn't fed by
    // these large figures.
    if (the<Battle>().seal_enemy)
        blow.damage = -int(defender->maxHP());
    if (the<Mission>().curMissionID == "msn0" && (action == BattleData::WEAPON_ATTACK || action == "attack"))
        blow.damage = -int(defender->hp());
}

// ---- What comes of it.

// Talents may take all of a blow, but they don't make it a gift.
void DamageProcessing::changeHp(Blow& blow)
{
    const FighterPtr& target = blow.target;
    // A direct blow goes straight to the fighter, past `EffectRules`, unless the attacker is
    // untouchable. Otherwise the damage becomes what `EffectRules` let through, and the later
    // steps work with that.
    if (blow.isDirect && !isUntouchable())
        target->updateHP(blow.damage);
    else
        blow.damage = the<EffectRules>().updateHP(target, blow.damage);
    if (const qint64 gift = qint64(blow.given) + blow.damage; gift > 0)
        target->syncHp(int(target->hp() - gift));
}

// In a local battle the screen adds them, as it plays them.
void DamageProcessing::addFurtherHits(const Blow& blow) const
{
    const int hits = blow.skill["skill_hit_num"].toInt();
    // With 3 hits and a damage of -100 another 200 HP are lost. The blow keeps its -100, so the
    // entry shows a single hit.
    if (the<Battle>().isNetwork() && blow.action[Key::action].toString() == BattleData::ACTION_SKILL && hits > 0)
        blow.target->updateHP(wrapToInt32(blow.damage * (hits - 1.0)));
}

void DamageProcessing::restoreCpByPain(const Blow& blow) const
{
    for (const Value& effect : backItemOf(*blow.target)["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_RECIEVE_DAMAGE_CP && blow.damage < 0)
            addTo(blow.entry, Key::defenderRestoreCp, shareOf(blow.size(), effect["amount"].toNumber()));
}

void DamageProcessing::restoreAttackerByLostCp(const Blow& blow) const
{
    const Value buff = attacker->getBattleBuff()[BloodlineData::EFFECT_ABSORB_CP_RESTORE_HP + QString(".skill1050")];
    // The CP may have been lost through the action or through this blow, and both count: 40 and 60
    // with an amount of 50 restore 50 HP.
    const double byAction = blow.action[Key::defenderDamageCp].toInt(),
                 byBlow = blow.entry[Key::defenderDamageCp].toInt();
    if (CharacterBase::isActive(buff) && (byAction > 0 || byBlow > 0) && succeeds(buff["chancetoeffect"].toNumber()))
        addTo(blow.action, Key::attackerRestoreHp, shareOf(byAction + byBlow, buff["amount"].toNumber()));
}

void DamageProcessing::applyEntry(Blow& blow)
{
    if (isUntouchable())
        for (const BattleAction::Key sum : {Key::attackerRestoreHp, Key::attackerDamageHp})
            blow.action.set(sum, 0);
    if (const int hp = blow.entry[Key::defenderRestoreHp].toInt(); hp > 0)
        blow.entry.set(Key::defenderRestoreHp, the<EffectRules>().updateHP(blow.target, hp));
    if (const int cp = blow.entry[Key::defenderRestoreCp].toInt(); cp > 0)
        blow.target->updateCP(cp);
    if (const int cp = blow.entry[Key::defenderDamageCp].toInt(); cp > 0)
        blow.target->updateCP(-cp, true, attacker);
}

void DamageProcessing::teachSage(const Blow& blow) const
{
    if (blow.target->getData(DBCharacterData::RANK).toInt() >= int(RankData::TUTOR))
        the<EffectRules>().calcDmgRestoreSp(blow.damage, blow.target);
}

// Nothing changes the HP of such a one.
bool DamageProcessing::isUntouchable() const
{
    // The buff is looked for on the attacker, so it covers all targets of the action. The same
    // buff keeps `Countermoves::checkFeedback` from striking back.
    return attacker->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF);
}

} // namespace legacy
