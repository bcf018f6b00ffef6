/*
 * Turns what happens to a fighter into words over its head. The overrides of setBattleBuff and
 * setBattleDebuff hand the effect to the base class first, then look its type up in newBuffs or
 * newDebuffs. A matching row's words are filled in by EffectWords::write and go through showWord
 * to showOverheadNumber. Pool changes take the same way out by showChange, which adds sign and
 * unit. isBound also decides the turn: it makes a bound fighter pass and says why.
 */
#include "legacy/client/base/CharacterBattle.h"

#include "legacy/client/base/EffectWords.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace {

// What is said when an effect begins.
constexpr EffectWords newBuffs[] = {
    {BattleData::EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON, "{691:amount}"},
    {BattleData::EFFECT_ACCURATE_WEAPON, "{685:amount}"},
    {BattleData::EFFECT_CRITICAL_CHANCE_BONUS_WEAPON, "{686:amount}"},
    {BattleData::EFFECT_DAMAGE_BONUS_WEAPON_FIX_NUM, "{294}{amount}"},
    {BattleData::EFFECT_COMBUSTION, "{357}"},
    {BattleData::EFFECT_POISON, "{321}"},
    {BattleData::EFFECT_STUN, "{281}"},
    {BattleData::EFFECT_REDUCE_AGILITY, "{2001.0}"},
    {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE, "{2001.1}"},
    {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA, "{2001.1}Extra"},
    {BattleData::EFFECT_PET_BURN, "{288} ({amount}%)"},
    {BattleData::EFFECT_PET_FEAR_WEAKEN, "{305}"},
    {BattleData::EFFECT_PET_FREEZE, "{820}"},
    {BattleData::EFFECT_PET_WEAKEN, "{801}"},
    {BattleData::EFFECT_DISMANTLE, "{816:turnsAfter}"},
    {BattleData::EFFECT_CUBE_ILLUSION, "{673}"},
    {BattleData::EFFECT_PUMPKIN_POWER, "{1603} {amount}%"},
    {BattleData::EFFECT_RECEIVED_DMG_PARRY, "{2006}"},
};
// A debuff whose type has no row here begins without words.
constexpr EffectWords newDebuffs[] = {
    {BattleData::EFFECT_CHAOS, "{734}"},
    {BattleData::EFFECT_RESTRICT_CHARGE, "{754}"},
    {BattleData::EFFECT_SLEEP, "{280}"},
    {BattleData::EFFECT_TRANSFORM, "{2003}"},
};

} // namespace

void CharacterBattle::setBattleBuff(const Value& effect)
{
    CharacterDisplay::setBattleBuff(effect);
    const QString type = effect["type"].toString();
    showWords(newBuffs, type, effect);
    if (type == BattleData::EFFECT_SILVER_CHAIN_BUNDLE) { // it binds in two ways
        // For this effect `amount` picks the way of binding and is no quantity: 1 shows entry 801,
        // 2 shows entry 676, and other values show nothing. The type has no row in newBuffs, so it
        // is not announced twice.
        if (const int way = effect["amount"].toInt(); way == 1 || way == 2)
            showWord(text(way == 1 ? 801 : 676));
    }
}

bool CharacterBattle::setBattleDebuff(const Value& effect)
{
    const bool took = CharacterDisplay::setBattleDebuff(effect);
    const Value duration = effect["duration"];
    // A missing duration still gets its words; one that is given as 0 or less does not.
    if (!duration.isNone() && duration.toNumber() <= 0)
        return took;
    const QString type = effect["type"].toString();
    if (type == BattleData::EFFECT_CHAOS) { // once for each action, however many it strikes
        if (!the<PlaybackServices>().getShowChaos())
            return took;
        // The flag is turned only here, past the duration test, so a chaos that has no turns left
        // does not use up the one announcement.
        the<PlaybackServices>().reverseShowChaosChecking();
    }
    showWords(newDebuffs, type, effect);
    return took;
}

// The order of `bonds` is their priority. If the second and third are both active, only the
// second's text is shown and the third is not looked at. The pass replaces whatever action was
// chosen before; with no active bond the action stays untouched.
bool CharacterBattle::isBound(std::initializer_list<Bond> bonds)
{
    for (const Bond& bond : bonds) {
        if (!isBattleDebuffActive(bond.debuff))
            continue;
        setCommand("pass");
        if (bond.text != 0)
            showWord(text(bond.text));
        return true;
    }
    return false;
}

bool CharacterBattle::isNetworkBattle() const
{
    return the<Battle>().type == Battle::TYPE_NETWORK;
}

QString CharacterBattle::text(int entry) const
{
    return the<Outside>().language->txt(entry).toString();
}

void CharacterBattle::showWord(const QString& word)
{
    showOverheadNumber(Timeline::WORD, word);
}

void CharacterBattle::showWords(const char* words, const Value& effect)
{
    showWord(EffectWords::write(*the<Outside>().language, words, effect));
}

void CharacterBattle::showWords(std::span<const EffectWords> table, const QString& key, const Value& effect)
{
    for (const EffectWords& row : table) {
        // The whole key must match, so a talent's key with its skill suffix, such as
        // "bl_cpdmg.skill1039", does not find a row for the bare name. The search goes on after a
        // match, so an effect with two rows would show both.
        if (key == row.effect)
            showWords(row.words, effect);
    }
}

// "+120 HP", "-35 HP"
void CharacterBattle::showChange(double amount, const QString& unit, const QString& cause)
{
    // Only the plus has to be added, as a negative number brings its own sign. The test is on the
    // whole part: 0.4 is cut to 0 and gets no plus.
    const QString sign = cutTowardZero(amount) > 0 ? "+" : "";
    showWord(cause + sign + numberText(amount) + ' ' + unit);
}

void CharacterBattle::showBloodlineHp(double amount, const QString& skill)
{
    // Entry 483 serves as the unit; its first plus is taken out because showChange sets the sign
    // itself. Only skill1019 is named as the cause, in front of the number.
    showChange(amount, replaceFirst(text(483), "+", ""), skill == "skill1019" ? text(753) + ' ' : "");
}

void CharacterBattle::redraw()
{
    updateBattleFrame();
    the<MapMenu>().updateMenu();
}

} // namespace legacy
