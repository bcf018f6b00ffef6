/*
 * Works out what the gear of both fighters adds to an action that has hit. The attacker's weapon
 * matters for weapon attacks, its back item for whatever action it is, and the defender's weapon,
 * back item and accessory answer when the two are on different sides. Small tables translate a
 * gear effect into an entry for one of the action's lists, and gather applies them. Restored and
 * lost points are summed in the action, so several pieces of gear add up. Clearing the defender's
 * buffs and shortening the attacker's cooldowns are done on the spot.
 */
#include "legacy/client/battle/rules/action/GearOnHit.h"

#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"

namespace legacy {

void GearOnHit::act(Value action)
{
    if (action[Key::action].toString() == BattleData::WEAPON_ATTACK) {
        // Runs before strike, so its debuffs come ahead of the weapon's others in the defender's
        // list.
        confuse(action);
        strike(action);
    }
    // A percentage of the maximum, added to the flat amounts that strike may have put into the
    // same sum: at 1000 maximum CP an amount of 5 adds 50.
    for (const Value& effect : attackerBackItem["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_ATTACKER_RESTORE_CP_PRESENT)
            addTo(action, Key::attackerRestoreCp, shareOf(attacker->maxCP(), effect["amount"].toNumber()));
    // Helping an ally, or oneself, must not set off the gear that punishes an attacker.
    if (attacker->side == defender->side)
        return;
    reactWithWeapon(action);
    reactWith(backItemOf(*defender), action);
    reactWith(accessoryOf(*defender), action);
}

// ---- Gear that leaves an effect on a fighter, as long and as strong as its own.

struct GearOnHit::Lasting {
    const char* gear;
    // The list also decides who will bear the effect, the attacker or the defender.
    Key::Key list;
    const char* effect = nullptr; // none: by the same name
    // When false, the effect comes with each hit, even if the gear's record has a chance.
    bool byChance = false;
    bool hasAmount = true;
    Key::Key shown = nullptr; // the screen says that it came
};

void GearOnHit::gather(std::span<const Lasting> table, Value action, const Value& effect) const
{
    for (const Lasting& row : table) {
        // The name is compared first, so a chance is rolled just for the row that fits. Rolling
        // earlier would use up random numbers for effects that the gear doesn't have.
        if (effect["type"].toString() != row.gear || (row.byChance && !succeeds(effect["chance"].toNumber())))
            continue;
        // With a name of its own the row builds a new entry from the gear's duration and, if
        // wanted, amount. Otherwise the whole record is taken, as a copy, so that later changes to
        // the entry can't reach the gear's data.
        appendTo(action, row.list,
                 row.effect
                     ? effectEntry(row.effect, effect["duration"].toInt(), row.hasAmount ? effect["amount"] : Value())
                     : effect.copy());
        if (row.shown)
            action.set(row.shown, true);
    }
}

// ---- The attacker's weapon.

void GearOnHit::confuse(Value action) const
{
    for (const Value& effect : attackerWeapon["effect"]) {
        const QString type = effect["type"].toString();
        const bool confuses = type == BattleData::EFFECT_WEAPON_CHAOS_PERCENT;
        // The brackets keep the roll for these two types. Chaos gets a new name on the way to the
        // fighter, while EFFECT_TRANSFORM keeps its own.
        if ((confuses || type == BattleData::EFFECT_TRANSFORM) && succeeds(effect["chance"].toInt()))
            appendTo(action, Key::defenderDebuff,
                     confuses ? effectEntry(BattleData::EFFECT_CHAOS, effect["duration"].toInt(), effect["amount"])
                              : effect.copy());
    }
}

void GearOnHit::strike(Value action)
{
    // Points that are added up rather than left as an effect. They are flat amounts, not
    // percentages, and no chance is asked for.
    static constexpr struct {
        const char* gear;
        Key::Key sum;
    } sums[] = {
        {BattleData::EFFECT_ATTACKER_RESTORE_HP, Key::attackerRestoreHp},
        {BattleData::EFFECT_ATTACKER_RESTORE_CP, Key::attackerRestoreCp},
        {BattleData::EFFECT_DEFENDER_DAMAGE_CP, Key::defenderDamageCp},
    };
    // Rows without a fourth value come without a roll, and rows without a third keep the gear's
    // own name. The first two rows also raise weapon_activated.
    static constexpr Lasting effects[] = {
        {BattleData::EFFECT_DEFENDER_BURNING, Key::defenderDebuff, BattleData::EFFECT_BURNING, true, true,
         Key::weapon_activated},
        {BattleData::EFFECT_DEFENDER_FREEZE, Key::defenderDebuff, BattleData::EFFECT_PET_FREEZE, true, true,
         Key::weapon_activated},
        {BattleData::EFFECT_DEFENDER_BUNDLE, Key::defenderDebuff, BattleData::EFFECT_BUNDLE, true},
        {BattleData::EFFECT_DEFENDER_POISON, Key::defenderDebuff, BattleData::EFFECT_POISON},
        {BattleData::EFFECT_BLEEDING, Key::defenderDebuff},
        {BattleData::EFFECT_BLEEDING_FIX_NUM, Key::defenderDebuff},
        {BattleData::EFFECT_BURN_FIX_NUM, Key::defenderDebuff},
        {BattleData::EFFECT_DAMAGE_HP_FIX_NUM, Key::defenderDebuff},
        {BattleData::EFFECT_PET_WEAKEN_FIX_NUM, Key::defenderDebuff},
        {BattleData::EFFECT_DODGE_REDUCTION, Key::defenderDebuff},
        {BattleData::EFFECT_ATTACKER_DAMAGE_REDUCTION, Key::attackerBuff, BattleData::EFFECT_DAMAGE_REDUCTION},
        {BattleData::EFFECT_ATTACKER_DAMAGE_BONUS, Key::attackerBuff, BattleData::EFFECT_DAMAGE_BONUS},
        {BattleData::EFFECT_REDUCE_SELF_CP_CONSUME, Key::attackerBuff, BattleData::EFFECT_PET_SAVE_CP},
        {BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON_FIX_NUM, Key::attackerBuff},
    };
    for (const Value& effect : attackerWeapon["effect"]) {
        // A fire that is kept off is skipped as a whole. Each fire effect on the weapon gets a
        // roll of its own, so one may be stopped and the next come through.
        if (isFireproof(effect))
            continue;
        const QString type = effect["type"].toString();
        const int amount = effect["amount"].toInt();
        for (const auto& [gear, sum] : sums)
            if (type == gear)
                addTo(action, sum, amount);
        gather(effects, action, effect);
        // Acts at once and not through a list, so the buffs are gone before the defender's gear
        // reacts.
        if (type == BattleData::EFFECT_DEFENDER_CLEAR_BUFF && succeeds(effect["chance"].toNumber())) {
            defender->clearBuff();
            action.set(Key::weapon_activated, true);
        }
        if (CharacterBase::effectName(type) == BattleData::EFFECT_ATTACKER_REDUCE_COOLDOWN)
            reduceCooldown(type.section('.', 1), amount);
    }
}

// Whether the defender's back item keeps this fire off, for this once.
bool GearOnHit::isFireproof(const Value& effect) const
{
    static const QStringList fires{BattleData::EFFECT_BURN, BattleData::EFFECT_BURNING, BattleData::EFFECT_PET_BURN,
                                   BattleData::EFFECT_BURN_FIX_NUM, BattleData::EFFECT_DEFENDER_BURNING};
    if (!fires.contains(effect["type"].toString()))
        return false;
    // Several protections are tried in turn until one succeeds, so each improves the odds.
    // Something that isn't fire has left above without a roll.
    for (const Value& protection : backItemOf(*defender)["effect"])
        if (protection["type"].toString() == BattleData::EFFECT_BURN_PROTECTION &&
            succeeds(protection["chance"].toNumber()))
            return true;
    return false;
}

// "": of genjutsu; "0": all cooldowns; "1.3": of the fourth kind of jutsu; "2": of talents.
void GearOnHit::reduceCooldown(const QString& code, int turns)
{
    static const QHash<QString, QString> types{{"0", SkillData::TYPE_FIRE},      {"1", SkillData::TYPE_WIND},
                                               {"2", SkillData::TYPE_LIGHTNING}, {"3", SkillData::TYPE_WATER},
                                               {"4", SkillData::TYPE_EARTH},     {"5", SkillData::TYPE_TAIJUTSU},
                                               {"6", SkillData::TYPE_GENJUTSU}};
    // Must come before the code is split, since an empty one has no kind. This path also returns
    // before the word over the attacker's head.
    if (code.isEmpty())
        return attacker->reduceSkillCooldown(turns, BattleData::REDUCETYPE_SKILL, SkillData::TYPE_GENJUTSU);

    // "1.3" splits into kind 1 and type 3, which the table turns into water. For "0" and "2" the
    // type is empty, and kind 1 is the one that needs it.
    const QString kind = code.section('.', 0, 0), type = code.section('.', 1, 1);
    if (kind == "0")
        attacker->reduceSkillCooldown(turns, BattleData::REDUCETYPE_ALL);
    else if (kind == "2")
        attacker->reduceSkillCooldown(turns, BattleData::REDUCETYPE_TALENT);
    else if (kind == "1" && type.isEmpty())
        Out::debug("BattleProcessor", "Skill element undefined.");
    else if (kind == "1" && types.contains(type))
        attacker->reduceSkillCooldown(turns, BattleData::REDUCETYPE_SKILL, types[type]);
    attacker->showOverheadNumber(Timeline::WORD, the<Outside>().language->txt(598).toString());
}

// ---- The defender's gear, when an opponent strikes.

void GearOnHit::reactWithWeapon(Value action) const
{
    // Bleeding comes back at the attacker without a roll, the other three by chance. The parry
    // entry goes without an amount.
    static constexpr Lasting reactions[] = {
        {BattleData::EFFECT_DEFENDER_CRITICAL_CHANCE, Key::defenderBuff,
         BattleData::EFFECT_CRITICAL_CHANCE_BONUS_WEAPON, true},
        {BattleData::EFFECT_ATTACKER_BLEEDING, Key::attackerDebuff, BattleData::EFFECT_BLEEDING},
        {BattleData::EFFECT_RECEIVED_DAMAGE_BURN_TARGET, Key::attackerDebuff, BattleData::EFFECT_BURNING, true},
        {BattleData::EFFECT_RECEIVED_DMG_PARRY, Key::defenderBuff, BattleData::EFFECT_COMPLETE_GUARD, true, false},
    };
    for (const Value& effect : weaponOf(*defender)["effect"]) {
        gather(reactions, action, effect);
        if (effect["type"].toString() == BattleData::EFFECT_DEFENDER_RESTORE_HP_PRESENT &&
            succeeds(effect["chance"].toNumber()))
            addTo(action, Key::defenderRestoreHp, shareOf(defender->maxHP(), effect["amount"].toNumber()));
    }
}

void GearOnHit::reactWith(const Value& gear, Value action) const
{
    // One table serves both the back item and the accessory, as act calls this once for each.
    static constexpr Lasting reactions[] = {
        {BattleData::EFFECT_ATTACKER_FREEZE, Key::attackerDebuff, BattleData::EFFECT_PET_FREEZE, true, true,
         Key::backitem_activated},
        {BattleData::EFFECT_ATTACK_BUNDLE, Key::attackerDebuff, BattleData::EFFECT_BUNDLE, true, false},
    };
    for (const Value& effect : gear["effect"]) {
        gather(reactions, action, effect);
        if (effect["type"].toString() == BattleData::EFFECT_ABSORB_ATTACKER_HP_PRESENT &&
            succeeds(effect["chance"].toNumber())) {
            // Measured by the attacker's maximum HP, not by the damage dealt. The same number goes
            // into both sums: at 3000 HP and 2 percent, the defender is to gain 60 and the
            // attacker to lose 60.
            const int absorbed = shareOf(attacker->maxHP(), effect["amount"].toNumber());
            addTo(action, Key::defenderRestoreHp, absorbed);
            addTo(action, Key::attackerDamageHp, absorbed);
        }
    }
}

} // namespace legacy
