/*
 * Begins a fighter's round from the record `roundObj`: purification first, then, in a network
 * battle, the cooldowns and the effects sent along, then `nextBattleRound`, and at last what gear
 * and effects give or take. Amounts from effects are shown one by one but gathered in `Totals`, to
 * be applied in one go, while those from gear are applied at once. The pools are changed here only
 * in a network battle; in a local one these methods just show the amounts.
 */
#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/EffectWords.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace {

// What an effect gives or takes at the start of a round, as it adds up for the fighter.
enum class Counts { Hp, Cp, HpAndCp, Healing, Flat };

// How the entry of one effect is written over the fighter and which pool it counts for.
struct Restore {
    const char* effect;
    // Null if no words are shown, as for healing that rises as a bare number.
    const char* words;
    Counts counts;
    // Read only for `Counts::Flat`.
    int flatHp = 0;
};

// Searched from the top and the first match is taken, so a second row for the same effect would
// never be reached.
constexpr Restore restores[] = {
    {BattleData::EFFECT_BURN, "{375:hp}", Counts::Hp},
    {BattleData::EFFECT_BURN_FIX_NUM, "{375:hp}", Counts::Hp},
    {BattleData::EFFECT_POISON, "{376:hp}", Counts::Hp},
    {BattleData::EFFECT_SOUL_CHAINS_BUNDLE, "{377:hp}", Counts::Hp},
    {BattleData::EFFECT_PARASITE, "{378:hp}", Counts::Hp},
    {BattleData::EFFECT_BURNING, "{379:hp}", Counts::Hp},
    {BattleData::EFFECT_PET_BURN, "{379:hp}", Counts::Hp},

    {BattleData::EFFECT_DAMAGE_HP_FIX_NUM, "{hp}{HP}", Counts::Hp},
    {BattleData::EFFECT_CATALYTIC_MATTER, "{hp}{HP}", Counts::Hp},
    {BattleData::EFFECT_CLEARBUFF_REDUCE_HP, "{hp}{HP}", Counts::Hp},
    {BattleData::SKILL_377, "{hp}{HP}", Counts::Hp},
    {BattleData::EFFECT_DOT_HP, "{hp}{HP}", Counts::Hp},
    {BattleData::EFFECT_COLLIDING_WAVE, "{hp}{HP}, {cp}{CP}", Counts::HpAndCp},
    {BattleData::EFFECT_CLEARBUFF_REDUCE_HP_CP, "{hp}{HP}, {cp}{CP}", Counts::HpAndCp},
    {BattleData::EFFECT_REDUCE_HP_CP, "{hp}{HP}, {cp}{CP}", Counts::HpAndCp},
    {BattleData::EFFECT_CLEARBUFF_REDUCE_CP, "{cp}{CP}", Counts::Cp},

    {BattleData::EFFECT_REGENERATE_HP, "+{hp}{HP}", Counts::Hp},
    {BattleData::SKILL_335, "+{hp}{HP}", Counts::Hp},
    {BloodlineData::EFFECT_BL_UPDATE_HP_FIX_NUM, "+{hp}{HP}", Counts::Hp},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS, "+{hp}{HP}", Counts::Flat, 250},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE, "+{hp}{HP}", Counts::Flat, 550},
    {BattleData::EFFECT_REGENERATE_CHAKRA, "+{cp}{CP}", Counts::Cp},
    {BattleData::EFFECT_WIND_PEACE, "+{cp}{CP}", Counts::Cp},
    {BattleData::EFFECT_WIND_PEACE_2, "+{cp}{CP}", Counts::Cp},
    {BattleData::EFFECT_WIND_PEACE_3, "+{cp}{CP}", Counts::Cp},
    {BattleData::EFFECT_WIND_PEACE_4, "+{cp}{CP}", Counts::Cp},

    {BattleData::EFFECT_HEAL_OVER_TIME, "{596}", Counts::Healing},
    {BattleData::EFFECT_PET_HEAL, nullptr, Counts::Healing},
    {BattleData::EFFECT_HEAL_OVER_TIME_NPC, nullptr, Counts::Healing},
    {BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM, nullptr, Counts::Healing},
    {BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM_DARKNESS, nullptr, Counts::Healing},
};

} // namespace

void CharacterBattle::nextRound(const Value& roundObj)
{
    // Leaves before `nextBattleRound`, so without a record the fighter's round does not begin.
    if (roundObj.isNone()) {
        Out::error(getName(), "nextRound :: roundObj is null");
        return;
    }
    // Has to come before the new debuffs are set: in a network battle it clears the debuffs, and
    // later it would wipe out those just sent.
    if (const Value purified = roundObj["purify"]; !purified.isNone())
        purify(purified);
    // These go in ahead of `nextBattleRound`, which therefore already finds the round's new
    // effects in place.
    if (isNetworkBattle()) {
        reduceSkillCooldown(1);
        for (const Value& effect : roundObj["buff"])
            setBattleBuff(effect);
        for (const Value& effect : roundObj["debuff"])
            setBattleDebuff(effect);
    }
    nextBattleRound();

    Totals totals;
    const Value restored = roundObj["restore"];
    restoreByGear(restored);
    for (const Value& entry : restored["arr"])
        restoreByEffect(entry, totals);
    // Comes after the loop because it replaces the HP total. Done earlier, the amounts of the
    // effects would be added on top of the delayed damage.
    showDamageDelay(totals);
    Out::debug(getName(), "hpAmount = " + QString::number(totals.hp));
    if (isNetworkBattle()) {
        if (totals.hp != 0)
            updateHP(totals.hp);
        if (totals.cp != 0)
            updateCP(totals.cp);
        // Sent even if both totals are zero, since gear or purification may have changed the pools
        // already.
        the<Turns>().syncHpCpCommandAction();
    }
    redraw();
}

// The word is shown in both kinds of battle, but only a network battle clears debuffs and adds HP
// here.
void CharacterBattle::purify(const Value& purified)
{
    if (isNetworkBattle())
        clearAllDebuff();
    showWord(text(356));
    const Value restoreHp = purified["restoreHp"];
    if (restoreHp.isNone())
        return;
    // Zero and negative amounts are neither shown nor applied.
    if (const int amount = restoreHp.toInt(); amount > 0) {
        if (isNetworkBattle())
            updateHP(amount);
        showWord(text(483) + ' ' + QString::number(amount));
    }
    redraw();
}

// By passive bloodline skills, too.
void CharacterBattle::restoreByGear(const Value& restored)
{
    // Any amount but zero passes, so a loss is possible, and the text therefore goes without its
    // first "+". Nothing is added to `Totals`, so a damage delay does not replace what gear gives.
    if (const int hp = restored["hp"].toInt(); hp != 0) {
        showChange(hp, replaceFirst(text(483), "+", ""));
        if (isNetworkBattle())
            updateHP(hp);
    }
    if (const int cp = restored["cp"].toInt(); cp != 0) {
        showChange(cp, replaceFirst(text(350), "+", ""));
        if (isNetworkBattle())
            updateCP(cp);
    }
}

// Three types are handled by name, then the table is searched. A type found in neither place shows
// nothing and counts nothing.
void CharacterBattle::restoreByEffect(const Value& restored, Totals& totals)
{
    const QString type = restored["type"].toString();
    const double hp = restored["hp"].toNumber(), cp = restored["cp"].toNumber();
    // The sum is made as a double and then wrapped to 32 bits: 2147483647 and 1 give -2147483648.
    const auto add = [](int& total, double amount) { total = wrapToInt32(total + amount); };

    if (type == BloodlineData::EFFECT_UPDATE_HP) {
        showBloodlineHp(hp, restored["skill"].toString());
        add(totals.hp, roundHalfUp(hp));
    } else if (type == BloodlineData::EFFECT_UPDATE_CP) {
        showChange(cp, text(295)); // and counts nothing
    } else if (type == BattleData::EFFECT_DAMAGE_DELAY && hp != 0) {
        showWords("{1807.3}({hp}{HP})", restored);
        add(totals.hp, roundHalfUp(hp));
    }

    const auto row = std::ranges::find_if(restores, [&](const Restore& one) { return type == one.effect; });
    if (row == std::end(restores))
        return;
    if (row->words)
        showWords(row->words, restored);
    switch (row->counts) {
    // Falls through on purpose, so that the HP of the same entry is counted after its CP.
    case Counts::HpAndCp: add(totals.cp, roundHalfUp(cp)); [[fallthrough]];
    // Rounded before it is added: 10.5 counts as 11.
    case Counts::Hp: return add(totals.hp, roundHalfUp(hp));
    case Counts::Cp: return add(totals.cp, roundHalfUp(cp));
    // What counts is the row's number, such as 250, and not the entry's `hp`.
    case Counts::Flat: return add(totals.hp, row->flatHp);
    // The amount is shown as it came and added without `roundHalfUp`, so its fraction is lost when
    // the total becomes a whole number.
    case Counts::Healing: showOverheadNumber(Timeline::HEAL, restored["hp"].toString()); return add(totals.hp, hp);
    }
}

// While a fighter delays its damage, only that counts.
void CharacterBattle::showDamageDelay(Totals& totals)
{
    const Value delay = getBattleBuff()[BattleData::EFFECT_DAMAGE_DELAY];
    if (!isActive(delay))
        return;
    // Replaces the HP gathered so far and leaves the CP alone. An `intmem1` of -120 makes the
    // total -120 and is written as 120.
    totals.hp = delay["intmem1"].toInt();
    // Taking the number from 0 gives a plain zero for zero, where a minus sign in front would give
    // a negative zero.
    showWord(text(1844) + numberText(0 - delay["intmem1"].toNumber()) + '/' + delay["intmem2"].toString());
}

} // namespace legacy
