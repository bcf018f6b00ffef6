/*
 * Runs the start of the attacker's round and returns a record of it. nextRound gives the new
 * buffs, shortens cooldowns, counts down buffs and debuffs, tries to purify, reports the speed,
 * restores HP and CP, sets the debuffs gathered on the way and finally grants SP. The order
 * matters, as each step reads the effects that the earlier ones left on the attacker. Lists and
 * records are shared rather than copied when passed on, so helpers fill parts of the round that
 * the record already holds.
 */
#include "legacy/client/battle/rules/RoundStart.h"

#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

Value RoundStart::nextRound()
{
    // The round keeps this same record, so what checkRestore writes into it later shows in the
    // result.
    Value restore = Value::record({{"hp", 0}, {"cp", 0}, {"arr", Value::list()}});
    Value round = Value::record({{"restore", restore}, {"buff", checkBuff()}, {"debuff", Value::list()}});
    // The new buffs are set before the countdown and lose a turn at once, unless passive:
    // Combustion comes with 2 turns and has 1 left when the fighter acts.
    checkBuffEffect(round["buff"]);
    attacker->reduceSkillCooldown(1);
    updateRoundBuff(round);
    updateRoundDebuff();
    round.set("purify", checkPurify());
    // After the countdown and the purification, so that a slowness that has just ended no longer
    // counts.
    checkAgility(*attacker);
    checkRestore(restore);
    Value debuffs = round["debuff"];
    // Set last, so that the stun left by an ended buff is neither counted down nor purified in the
    // round it comes. The list then holds what setDebuff returned.
    for (int index = 0; index < debuffs.size(); ++index)
        debuffs.setAt(index, the<EffectRules>().setDebuff(attacker, debuffs[index]));
    gainSp();
    return round;
}

// ---- Buffs that come with the round.

// Those of its weapon, some by chance.
Value RoundStart::checkBuff() const
{
    static const QStringList rolled{
        BattleData::EFFECT_BLOOD_FEED,          BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON,
        BattleData::EFFECT_ACCURATE_WEAPON,     BattleData::EFFECT_CRITICAL_CHANCE_BONUS_WEAPON,
        BattleData::EFFECT_DAMAGE_BONUS_WEAPON, BattleData::EFFECT_REWIND,
        BattleData::EFFECT_DAMAGE_REDUCTION,    BattleData::EFFECT_WEAPON_SENJUTSU_DMG_BONUS};

    Value buffs = Value::list();
    for (const Value& effect : attackerWeapon["effect"]) {
        const QString type = effect["type"].toString();
        const double chance = effect["chance"].toNumber();
        // For the bonus at low HP, chance is a limit and nothing is rolled: with 30 and 1000
        // maximum HP it comes below 300 HP. The other types need to be in the list and to succeed
        // in their roll.
        const bool comes = type == BattleData::EFFECT_LOW_HP_CRITICAL_BONUS
                               ? attacker->hp() * 100.0 < chance * attacker->maxHP()
                               : rolled.contains(type) && succeeds(chance);
        if (comes)
            buffs.push(effectEntry(type, effect["duration"].toInt(), effect["amount"].toInt()));
    }
    addCombustion(buffs);
    return buffs;
}

static double sumOf(const Value& gear, const char* type)
{
    // Several effects of one type add up, and gear without any gives 0.
    double sum = 0;
    for (const Value& effect : gear["effect"])
        if (effect["type"].toString() == type)
            sum += effect["amount"].toNumber();
    return sum;
}

void RoundStart::addCombustion(Value buffs) const
{
    const int fire = attacker->getData(DBCharacterData::FIRE).toInt();
    // While Combustion lasts it isn't rolled again, so it can't be prolonged before it ends.
    if (fire <= 0 || attacker->isBattleBuffActive(BattleData::EFFECT_COMBUSTION))
        return;
    const Value debuffs = attacker->getBattleDebuff();
    // Each point of fire is worth 0.4 percent: 25 points give 10, and a weapon with 5 more makes
    // it 15. The pet's help and the two debuffs count only while active, as pointsOf gives 0
    // otherwise.
    const double percent = fire * 0.4 + sumOf(attackerWeapon, BattleData::EFFECT_ADD_COMBUSTION_CHANCE) +
                           sumOf(attackerBackItem, BattleData::EFFECT_ADD_COMBUSTION_CHANCE) +
                           pointsOf(attacker->getBattleBuff()[BattleData::EFFECT_PET_ENERGIZE]) -
                           pointsOf(debuffs[BattleData::EFFECT_PET_DISORIENTED]) -
                           pointsOf(debuffs[BattleData::SKILL_270]);
    if (succeeds(percent))
        buffs.push(effectEntry(BattleData::EFFECT_COMBUSTION, 2));
}

void RoundStart::checkBuffEffect(const Value& buffs)
{
    // Within their maxima, which may have fallen.
    the<EffectRules>().updateHP(attacker, 0);
    attacker->updateCP(0);
    // Until here the new buffs were just listed, so none of them could influence the rolls in
    // checkBuff.
    for (const Value& buff : buffs)
        attacker->setBattleBuff(buff);
}

// ---- Effects run out.

// Those that still have turns left, one less than before. They are counted one by one: when one is over, those after it
// still work as they did.
template <class End>
static Value countDown(const Value& effects, End end)
{
    // Survivors go into a new record, which the caller puts in place of the old one after the
    // whole walk.
    Value left = Value::record();
    for (auto& [key, effect] : effects.fields()) {
        // An effect may have been removed and left an empty place, which is neither kept nor
        // reported as ended.
        if (effect.isNone())
            continue;
        // Passive effects have no turns to lose, so their duration stays as it is.
        if (!CharacterBase::isPassive(effect))
            effect.set("duration", effect["duration"].toInt() - 1);
        if (CharacterBase::isActive(effect))
            left.set(key, effect);
        else
            end(key, effect);
    }
    return left;
}

void RoundStart::updateRoundBuff(Value round)
{
    attacker->setActiveBuff(countDown(attacker->getBattleBuff(),
                                      [&](const QString& key, const Value& buff) { endBuff(key, buff, round); }));
}

// Two of them take their toll at the end.
void RoundStart::endBuff(const QString& key, const Value& buff, const Value& round)
{
    // Both are the round's own lists, so pushing here adds to the result.
    Value debuffs = round["debuff"], restored = round["restore"]["arr"];
    if (key == BattleData::EFFECT_GATE_OPENING) {
        // Merely noted: nextRound sets it once the countdown of debuffs is over.
        debuffs.push(effectEntry(BattleData::EFFECT_STUN, 2));
    } else if (key == BattleData::EFFECT_DAMAGE_DELAY) {
        // The stored number is passed on as a change of HP, so a negative one costs HP. Its entry
        // stands in the report before those of checkRestore.
        const int lost = the<EffectRules>().updateHP(attacker, buff["intmem1"].toInt());
        restored.push(Value::record({{"type", key}, {"hp", lost}}));
        debuffs.push(
            the<EffectRules>().setDebuff(attacker, effectEntry(BattleData::EFFECT_DAMAGE_DELAY_INJURY, 3, 100)));
    }
}

// A divided mind is confused every other turn.
void RoundStart::updateRoundDebuff()
{
    Value left = countDown(attacker->getBattleDebuff(), [](const QString&, const Value&) {});
    // The turns left after the countdown decide: with 4 left there is no chaos, with 3 there is.
    // Chaos is added after the countdown, so its single turn isn't used up before the fighter
    // acts.
    if (left[SenjutsuData::EFFECT_SS_DIVIDE_CHAOS]["duration"].toInt() % 2 == 1)
        left.set(BattleData::EFFECT_CHAOS, effectEntry(BattleData::EFFECT_CHAOS, 1));
    attacker->setActiveDebuff(left);
}

Value RoundStart::checkPurify()
{
    const Value buffs = attacker->getBattleBuff(), debuffs = attacker->getBattleDebuff();
    // Water 20 gives 8 percent, a weapon with 5 makes it 13, and a hindrance of 3 leaves 10.
    // Amounts from buffs and debuffs lose their fraction one by one, those of gear keep theirs.
    double percent = attacker->getData(DBCharacterData::WATER).toInt() * 0.4 +
                     sumOf(attackerWeapon, BattleData::EFFECT_ADD_PURIFY_CHANCE) +
                     sumOf(attackerBackItem, BattleData::EFFECT_ADD_PURIFY_CHANCE) +
                     std::trunc(pointsOf(buffs[BattleData::EFFECT_ADD_PURIFY_CHANCE])) +
                     std::trunc(pointsOf(buffs[BattleData::EFFECT_PET_ENERGIZE]));
    for (const char* hindrance : {BattleData::EFFECT_PET_DISORIENTED, BattleData::SKILL_342, BattleData::SKILL_253,
                                  BattleData::EFFECT_REDUCE_PURIFY_CHANCE})
        percent -= std::trunc(pointsOf(debuffs[hindrance]));
    // The round then holds an empty "purify", and the debuffs stay.
    if (!succeeds(percent))
        return nullptr;

    attacker->clearAllDebuff();
    int restoreHp = 0;
    // Of several such effects on the weapon the last one counts; they don't add up.
    for (const Value& effect : attackerWeapon["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_PURIFY_RESTORE_HP)
            restoreHp = shareOf(attacker->maxHP(), effect["amount"].toNumber());
    // From here on it is what updateHP returned, which is what gets reported. It isn't part of the
    // totals in "restore".
    if (restoreHp > 0)
        restoreHp = the<EffectRules>().updateHP(attacker, restoreHp);
    return Value::record({{"restoreHp", restoreHp}, {"purify", true}});
}

// ---- Speed and SP.

void RoundStart::checkAgility(const CharacterBattle& fighter) const
{
    int agility = fighter.agility();
    const Value slow = fighter.getBattleDebuff()[BattleData::EFFECT_REDUCE_AGILITY]; // to so many percent
    // The amount is what remains, so the loss is the rest up to 100: agility 50 at 60 percent
    // loses 20 and becomes 30. A slowed fighter doesn't fall below 10: 12 at 50 percent would be 6
    // and is reported as 10.
    if (CharacterBase::isActive(slow))
        agility = std::max(10, agility - shareOf(agility, 100 - slow["amount"].toInt()));
    the<Outside>().battleClient->updateCharacterAgility(fighter.getData(DBCharacterData::ID), agility);
}

void RoundStart::gainSp()
{
    // Fighters below the rank of TUTOR get no SP, nor does one in Sennin mode.
    if (attacker->getData(DBCharacterData::RANK).toInt() < int(RankData::TUTOR) ||
        attacker->isBattleBuffActive(SenjutsuData::EFFECT_SENNIN_MODE))
        return;
    attacker->updateSPstatus(SenjutsuData::SP_UPDATE_ROUND);
    const EffectRules::Effects effects{attacker->getBattleBuff(), attacker->getBattleDebuff(),
                                       defender->getBattleBuff(), defender->getBattleDebuff()};
    // The bonus from the effects of both fighters is a second update, computed on a base of 0 so
    // that the round's regular gain isn't counted twice.
    attacker->updateSPstatus(SenjutsuData::SP_UPDATE_EXTRA, the<EffectRules>().calcSenjutsuRecoverSPBonus(
                                                                0, effects, SenjutsuData::STATUS_ROUND_START));
}

} // namespace legacy
