/*
 * Keeps a fighter's buffs and debuffs in two records, `battleBuff` and `battleDebuff`, under the
 * effect's type, so a second effect of one type takes the place of the first. Effects come in
 * through `setBattleBuff` and `setBattleDebuff`, which store a trimmed entry, and a debuff may be
 * turned away before that. Taking out a single effect sets its key to null, so a loop over the
 * fields has to pass over empty values. `initResistance` reads the entries stored by then, so
 * effects must be set before it runs.
 */
#include "legacy/client/base/CharacterBase.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/utils/GF.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

// `clearEffects` leaves these in place, and finding one of them with a value makes it answer
// false.
const QStringList CharacterBase::salfLifeSkill{
    BattleData::EFFECT_ALL_CP_DODGE_BONUS,  BattleData::EFFECT_ALL_CP_DRAIN_HP, BattleData::EFFECT_ALL_CP_BLIND,
    BattleData::EFFECT_ALL_CP_GUARD_RESIST, BattleData::EFFECT_ALL_CP_HEAL,     BattleData::EFFECT_PET_DEBUFF_RESIST,
    SenjutsuData::EFFECT_SS_DIVIDE_CHAOS};

namespace {

// Whatever comes as an effect, from a skill's record or over the wire, is kept as an entry of its own.
Value entryOf(const Value& effect)
{
    // A new record: fields not named here, such as `resisted`, are left behind. The duration
    // becomes a whole number, while the amount may keep a fraction.
    Value entry = Value::record({{"type", effect["type"].toString()},
                                 {"duration", effect["duration"].toInt()},
                                 {"amount", effect["amount"].toNumber()}});
    // Set only if present, so that a reader can tell a missing field from a zero.
    for (const char* field : {"target", "requirement", "intmem1", "intmem2"})
        if (const Value value = effect[field]; !value.isNone())
            entry.set(field, value);
    for (const char* percentage : {"chancetohit", "chancetoeffect"})
        if (const Value value = effect[percentage]; !value.isNone())
            entry.set(percentage, value.toInt());
    return entry;
}

// The name need only occur within the key, so a key with more text around the effect's name is
// spared as well.
bool outlivesClearing(const QString& buff)
{
    constexpr const char* lasting[] = {BattleData::EFFECT_DAMAGE_DELAY, SenjutsuData::EFFECT_SENNIN_MODE,
                                       BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF};
    return std::any_of(std::begin(lasting), std::end(lasting), [&](const char* name) { return buff.contains(name); });
}

} // namespace

// The duration alone marks a passive effect. It has to be above the identifier, not equal to it.
bool CharacterBase::isPassive(const Value& effect)
{
    return effect["duration"].toInt() > BloodlineData::PASSIVE_BUFF_IDENTIFIER;
}

// Passive effects go here too, whereas `clearBuff` and `clearAllDebuff` spare them.
void CharacterBase::resetBuff()
{
    battleBuff = Value::record();
    battleDebuff = Value::record();
}

void CharacterBase::setBattleBuff(const Value& effect)
{
    Value entry = entryOf(effect);
    // Only buffs carry this field, and it is kept as it came, without conversion.
    if (const Value chance = effect["chance"]; !chance.isNone())
        entry.set("chance", chance);
    battleBuff.set(entry["type"].toString(), entry);
}

// Answers false if the debuff was turned away, because it came marked as resisted or the pet's
// protection held. Nothing is stored then.
bool CharacterBase::setBattleDebuff(const Value& effect)
{
    if (effect["resisted"] == true || isShieldedFrom(effect["type"].toString()))
        return false;
    Out::debug(getName(), "setBattleDebuff :: " + GF::printObject(effect));
    const Value entry = entryOf(effect);
    battleDebuff.set(entry["type"].toString(), entry);
    return true;
}

// A pet's protection, rolled for each debuff. In a network battle the server has decided.
bool CharacterBase::isShieldedFrom(const QString& debuff) const
{
    constexpr auto protection = BattleData::EFFECT_PET_DEBUFF_RESIST;
    // The roll comes last, so a random number is drawn only for a debuff that can be resisted
    // while the protection is active. An amount of 30 holds off the debuff on a roll below 0.3.
    return the<Battle>().type == Battle::TYPE_LOCAL && isBattleBuffActive(protection) && checkDebuffCanResist(debuff) &&
           NumberUtil::getRandom() < battleBuff[protection]["amount"].toInt() / 100.0;
}

// These two get past the pet's protection whatever the roll.
bool CharacterBase::checkDebuffCanResist(const QString& debuff)
{
    return debuff != BattleData::EFFECT_DAMAGE_DELAY && debuff != BattleData::EFFECT_DAMAGE_DELAY_INJURY;
}

void CharacterBase::removeDebuff(const QString& key)
{
    // The check keeps a key that was never set from being added with a null value.
    if (!battleDebuff[key].isNone())
        battleDebuff.set(key, nullptr);
}

// Self-life effects end a clearing, and come last in it: so all others go, whenever they were set. Answers whether
// there were none.
bool CharacterBase::clearEffects(Value effects, bool (*stays)(const QString& key))
{
    bool isComplete = true;
    for (const auto& [key, effect] : effects.fields()) {
        if (effect.isNone())
            continue;
        // Passive effects and those that `stays` names remain as well, but they do not change the
        // answer.
        if (salfLifeSkill.contains(key))
            isComplete = false;
        else if (!isPassive(effect) && !stays(key))
            effects.set(key, nullptr);
    }
    return isComplete;
}

void CharacterBase::clearBuff()
{
    clearEffects(battleBuff, outlivesClearing);
}

void CharacterBase::clearAllDebuff()
{
    const bool isComplete = clearEffects(battleDebuff, [](const QString&) { return false; });
    if (!isComplete || divideChaosRound <= 0)
        return;
    // The first clearing notes the rounds and later ones keep that number: with `divideChaosRound`
    // at 3, 0 becomes 3, and another clearing leaves the 3 alone.
    const bool isFirst = divideChaosSingleClearRound == 0;
    if (isFirst)
        divideChaosSingleClearRound = divideChaosRound;
    Out::debug(getName(), QString("clearAllDebuff :: divide chaos :: ") + (isFirst ? "first clear" : "cleared before"));
}

// ---- Resistance.

std::vector<Value::Field> CharacterBase::chanceEffects(const Value& effects)
{
    // The list is separate from the record, so dropping fields from it takes nothing from the
    // fighter, and a caller may change the record while walking the list.
    std::vector<Value::Field> found = effects.fields();
    std::erase_if(found, [](const Value::Field& field) {
        return !isActive(field.value) || field.value["chancetoeffect"].toInt() <= 0 || effectName(field.key).isEmpty();
    });
    return found;
}

void CharacterBase::initResistance()
{
    // Given in percent on top of the effect's own amount: a resistance of 20 becomes 50 for a
    // computer's character.
    const int bonus = type == TYPE_AICHARACTER ? 30 : 0;
    bool hasResistance = false;
    for (const Value& effects : {battleBuff, battleDebuff})
        for (const auto& [key, effect] : chanceEffects(effects))
            if (effectName(key) == BloodlineData::EFFECT_RESIST_DEBUFF) {
                resist(effect["requirement"].toString(), effect["amount"].toNumber() + bonus);
                hasResistance = true;
            }
    if (!hasResistance)
        effectResistance.push(Value::record({{"type", BattleData::EFFECT_STUN}, {"change", bonus}}));

    // One roll serves the whole list, so the highest stun entry decides. With a change of 30 the
    // stun is resisted on a roll below 0.3.
    const double roll = NumberUtil::getRandom();
    isStunResistBoo = std::any_of(effectResistance.begin(), effectResistance.end(), [roll](const Value& resistance) {
        return resistance["type"].toString() == BattleData::EFFECT_STUN && roll < resistance["change"].toNumber() / 100;
    });
}

// A later chance replaces an earlier one for the same effect, it is not added. As buffs are read
// before debuffs, a debuff's value wins.
void CharacterBase::resist(const QString& effect, double chance)
{
    bool isListed = false;
    for (Value resistance : effectResistance)
        if (resistance["type"].toString() == effect) {
            resistance.set("change", chance);
            isListed = true;
        }
    if (!isListed)
        effectResistance.push(Value::record({{"type", effect}, {"change", chance}}));
}

} // namespace legacy
