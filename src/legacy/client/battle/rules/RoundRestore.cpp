/*
 * Works out and applies the HP and CP that the attacker gains or loses as its round starts.
 * checkRestore first sums up gear and talents and applies the total, then walks through the active
 * effects, buffs before debuffs. For each of these, restoreByEffect looks up a rule in one of two
 * tables through gainByEffect, may add a talent's share by chance, applies the result and appends
 * an entry to the report. The tables hold the sign, the unit and any fixed amount, so a plain new
 * effect needs just a row.
 */
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/RoundStart.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/data/Timeline.h"
#include "platform/data/Numbers.h"

#include <span>

namespace legacy {

static void gain(int& sum, double amount)
{
    // The sum returns to a whole number at every addition, so fractions of several small amounts
    // don't add up to a point.
    sum = wrapToInt32(sum + amount);
}

void RoundStart::checkRestore(Value restore)
{
    // With this buff active nothing is restored and no effect takes its toll: the debuffs go and
    // the totals stay at 0.
    if (attacker->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF))
        return attacker->clearAllDebuff();

    const Gain gained = gainByGearAndTalents();
    // HP is reported as what updateHP returns, CP as the amount asked for. The same holds for the
    // entries of restoreByEffect.
    restore.set("hp", restore["hp"].toInt() + the<EffectRules>().updateHP(attacker, gained.hp));
    restore.set("cp", restore["cp"].toInt() + gained.cp);
    attacker->updateCP(gained.cp);

    // An effect may clear others: whatever is gone by its turn does nothing.
    for (const bool isBuff : {true, false}) {
        // The debuffs are fetched after all buffs have had their turn. A cleansing buff thus
        // removes a burn or poison before it can hurt in this round; the other way round it would
        // hurt first.
        const Value effects = isBuff ? attacker->getBattleBuff() : attacker->getBattleDebuff();
        for (const QString& key : effects.keys())
            if (const Value effect = effects[key]; !effect.isNone())
                restoreByEffect(key, effect, isBuff, restore["arr"]);
    }
}

// ---- Gear and talents.

RoundStart::Gain RoundStart::gainByGearAndTalents() const
{
    // Nothing is applied here. All thresholds below are therefore compared with the HP and CP from
    // before this gain, whatever the order of the gear.
    Gain gained;
    const double maxHP = attacker->maxHP(), maxCP = attacker->maxCP();
    for (const Value* gear : {&attackerWeapon, &attackerBackItem, &attackerAccessory})
        for (const Value& effect : (*gear)["effect"]) {
            const QString type = effect["type"].toString();
            const double amount = effect["amount"].toNumber(), chance = effect["chance"].toNumber();
            // The slot matters for two types: flat CP counts on the back item and the accessory
            // but not on the weapon, and the gain at low CP counts on the weapon alone. For the
            // latter, chance is no chance but a limit in percent: with 1000 maximum CP, chance 30
            // and amount 10, a fighter below 300 CP gains 100.
            const bool isWeapon = gear == &attackerWeapon;
            if (type == BattleData::EFFECT_ADD_HP_AMOUNT)
                gain(gained.hp, amount);
            else if (type == BattleData::EFFECT_ADD_CP_AMOUNT && !isWeapon)
                gain(gained.cp, amount);
            else if (type == BattleData::EFFECT_ADD_HP_AMOUNT_PRESENT && succeeds(chance))
                gain(gained.hp, shareOf(maxHP, amount));
            else if (type == BattleData::EFFECT_ADD_CP_AMOUNT_PRESENT && succeeds(chance))
                gain(gained.cp, shareOf(maxCP, amount));
            else if (type == BattleData::EFFECT_ADD_CP_BELOW_CP && isWeapon &&
                     int(attacker->cp()) < shareOf(maxCP, chance))
                gain(gained.cp, shareOf(maxCP, amount));
        }

    for (const Value& effect : talentEffects(*attacker)) {
        const QString type = effect["type"].toString();
        const int amount = effect["amount"].toInt();
        const int threshold = effect["chancetohit"].toInt(); // of HP, in percent: it gives no chance
        if (type == BloodlineData::EFFECT_ADD_HP_PASSIVE ||
            (type == BloodlineData::EFFECT_HP_BELOW_CP && int(attacker->hp()) < shareOf(maxHP, threshold)))
            gain(gained.hp, amount);
        // A trade of HP for CP, where chancetoeffect is the limit of CP in percent and threshold
        // the price. With maxima of 2000 HP and 1000 CP, a limit of 20, a price of 5 and an amount
        // of 10, a fighter below 200 CP loses 100 HP and gains 100 CP.
        if (type == BloodlineData::EFFECT_REDUCE_HP_RESTORE_CP &&
            attacker->cp() * 100.0 < effect["chancetoeffect"].toInt() * maxCP) {
            gain(gained.hp, -maxHP * threshold / 100);
            gain(gained.cp, maxCP * amount / 100);
        }
    }
    return gained;
}

// ---- Effects.

namespace {

// What an effect gives or takes at the start of each round: 1 gives, -1 takes, in percent of the maximum.
struct RoundEffect {
    // Compared with the whole key of the effect, so a key that also names a skill finds no row.
    const char* effect;
    // If both stay 0, the row changes no points and can still cleanse.
    int hp = 0, cp = 0;
    // 0 means that the effect's own amount is used.
    int fixed = 0;          // so much, whatever its amount
    bool inPoints = false;  // no percentage
    bool withParts = false; // of a point
    bool isCleansing = false;
};
// Designated initializers must keep the order of the fields above. EFFECT_DAMAGE_DELAY has no
// points here: it clears debuffs every round, and its toll comes in endBuff when it runs out.
constexpr RoundEffect roundBuffs[] = {
    {.effect = BattleData::EFFECT_REGENERATE_CHAKRA, .cp = 1},
    {.effect = BattleData::EFFECT_WIND_PEACE, .cp = 1, .fixed = 8},
    {.effect = BattleData::EFFECT_WIND_PEACE_2, .cp = 1, .fixed = 8},
    {.effect = BattleData::EFFECT_WIND_PEACE_3, .cp = 1, .fixed = 9},
    {.effect = BattleData::EFFECT_WIND_PEACE_4, .cp = 1, .fixed = 9},

    {.effect = BattleData::EFFECT_REGENERATE_HP, .hp = 1},
    {.effect = BattleData::EFFECT_PET_HEAL, .hp = 1},
    {.effect = BattleData::SKILL_335, .hp = 1, .fixed = 8},
    {.effect = BattleData::EFFECT_HEAL_HP_N_DMG_BONUS, .hp = 1, .fixed = 250, .inPoints = true},
    {.effect = BattleData::EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE, .hp = 1, .fixed = 550, .inPoints = true},
    {.effect = BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM_DARKNESS, .hp = 1, .inPoints = true},
    {.effect = BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM, .hp = 1, .inPoints = true, .isCleansing = true},
    {.effect = BattleData::EFFECT_HEAL_OVER_TIME, .hp = 1, .isCleansing = true},
    {.effect = BattleData::EFFECT_HEAL_OVER_TIME_NPC, .hp = 1, .isCleansing = true},

    {.effect = BattleData::EFFECT_CATALYTIC_MATTER, .hp = -1, .fixed = 2},
    {.effect = BattleData::EFFECT_GATE_OPENING, .hp = -1, .fixed = 2},
    {.effect = BattleData::EFFECT_DAMAGE_DELAY, .isCleansing = true},
};
// Rows with both hp and cp take the same percentage of each maximum. None of these has a fixed
// amount, so the strength always comes from the debuff itself.
constexpr RoundEffect roundDebuffs[] = {
    {.effect = BattleData::EFFECT_BURN, .hp = -1, .inPoints = true, .withParts = true},
    {.effect = BattleData::EFFECT_BURN_FIX_NUM, .hp = -1, .inPoints = true, .withParts = true},
    {.effect = BattleData::EFFECT_DAMAGE_HP_FIX_NUM, .hp = -1, .inPoints = true, .withParts = true},
    {.effect = BattleData::EFFECT_SOUL_CHAINS_BUNDLE, .hp = -1, .inPoints = true},
    {.effect = BattleData::EFFECT_POISON, .hp = -1},
    {.effect = BattleData::EFFECT_PARASITE, .hp = -1},
    {.effect = BattleData::EFFECT_BURNING, .hp = -1},
    {.effect = BattleData::EFFECT_PET_BURN, .hp = -1},
    {.effect = BattleData::SKILL_377, .hp = -1},
    {.effect = BattleData::EFFECT_DOT_HP, .hp = -1},
    {.effect = BattleData::EFFECT_CLEARBUFF_REDUCE_HP, .hp = -1},
    {.effect = BattleData::EFFECT_CLEARBUFF_REDUCE_CP, .cp = -1},
    {.effect = BattleData::EFFECT_COLLIDING_WAVE, .hp = -1, .cp = -1, .withParts = true},
    {.effect = BattleData::EFFECT_REDUCE_HP_CP, .hp = -1, .cp = -1, .withParts = true},
    {.effect = BattleData::EFFECT_CLEARBUFF_REDUCE_HP_CP, .hp = -1, .cp = -1, .withParts = true},
};

} // namespace

// Every effect is reported, even if it changes nothing.
void RoundStart::restoreByEffect(const QString& key, const Value& effect, bool isBuff, Value report)
{
    // This may already clear all debuffs, as a side effect of a cleansing row.
    Gain gained = gainByEffect(key, effect, isBuff);
    if (key == BattleData::EFFECT_REWIND && isBuff) {
        attacker->showOverheadNumber(Timeline::WORD, the<Outside>().language->txt(800).toString());
        attacker->reduceSkillCooldown(effect["amount"].toInt(), BattleData::REDUCETYPE_SKILL);
    }

    Value entry = Value::record({{"type", key}});
    // A chance above 0 marks an effect whose key may carry a skill. The report then gets the bare
    // name, and for debuffs the skill apart. A failed roll leaves out the talent's share but still
    // reports the entry.
    if (const double chance = effect["chancetoeffect"].toNumber(); chance > 0) {
        entry.set("type", CharacterBase::effectName(key));
        if (!isBuff)
            entry.set("skill", key.section('.', 1));
        if (succeeds(chance))
            addTalentEffect(gained, CharacterBase::effectName(key), effect["amount"].toNumber(), isBuff);
    }
    entry.set("hp", the<EffectRules>().updateHP(attacker, gained.hp));
    entry.set("cp", gained.cp);
    attacker->updateCP(gained.cp);
    report.push(entry);
}

RoundStart::Gain RoundStart::gainByEffect(const QString& key, const Value& effect, bool isBuff)
{
    const std::span<const RoundEffect> table = isBuff ? std::span<const RoundEffect>(roundBuffs) : roundDebuffs;
    const auto row = std::ranges::find_if(table, [&](const RoundEffect& one) { return key == one.effect; });
    // An effect without a row gives nothing here, though restoreByEffect may still add a talent's
    // share.
    if (row == table.end())
        return {};
    if (row->isCleansing)
        attacker->clearAllDebuff();
    const Value amount = row->fixed ? Value(row->fixed) : effect["amount"];
    const double points = row->withParts ? amount.toNumber() : amount.toInt();
    // Points go through the same formula as percentages by taking 100 as the maximum: 250 percent
    // of 100 is 250 HP for anyone. A fixed 8 with 500 maximum CP gives 40, and poison of 5 with
    // 2000 maximum HP gives -100. With withParts, 2.5 percent of 1000 stays 25, as the fraction
    // isn't dropped first.
    const auto share = [&](int sign, double maximum) { return sign * shareOf(row->inPoints ? 100 : maximum, points); };
    return {row->hp ? share(row->hp, attacker->maxHP()) : 0, row->cp ? share(row->cp, attacker->maxCP()) : 0};
}

void RoundStart::addTalentEffect(Gain& gained, const QString& kind, double amount, bool isBuff) const
{
    // The buff adds points to what is there, while the two debuffs replace it with a percentage of
    // the maximum. The sign comes from the amount, not from a table: -5 with 2000 maximum HP takes
    // 100.
    if (isBuff && kind == BloodlineData::EFFECT_BL_UPDATE_HP_FIX_NUM)
        gain(gained.hp, amount);
    else if (!isBuff && kind == BloodlineData::EFFECT_UPDATE_HP)
        gained.hp = shareOf(attacker->maxHP(), amount);
    else if (!isBuff && kind == BloodlineData::EFFECT_UPDATE_CP)
        gained.cp = shareOf(attacker->maxCP(), amount);
}

} // namespace legacy
