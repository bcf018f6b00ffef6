/*
 * Shows what the effects of sage skills do to the two fighters. showSenjutsuEffect sorts them by
 * duration: an effect of 0 turns goes to the sageSkills table, whose methods speak and in part
 * change the fighter, while a lasting one only gets its word from sageWord. Several methods split
 * by the kind of battle, since a network action brings results with it that are applied here.
 */
#include "legacy/client/base/EffectWords.h"
#include "legacy/client/battle/EffectDisplay.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "platform/data/Numbers.h"

namespace legacy {

void EffectDisplay::showSenjutsuEffect(const Value& effect, const QString& /*skillId*/, const Value& action)
{
    Shown shown{effect, action, defender};
    if (comes(effect, action)) {
        const int code = effect["target"].toInt();
        if (effect["duration"].toInt() == 0) {
            // An effect type can stand in both tables: absorbing HP to SP runs absorbSp when its
            // duration is 0 and shows the word from sageWord when it lasts.
            playInstant(sageSkills, shown);
        } else if (const QString word = sageWord(effect);
                   code == SenjutsuData::TARGET_SELF || code == SenjutsuData::TARGET_MAIN_CHARACTER_BUFF) {
            showWord(attacker, word);
        } else {
            shown.words << word;
            showByTarget(shown);
        }
    }
    // Done even if the effect did not come.
    redraw(defender);
}

const std::vector<EffectDisplay::InstantEffect> EffectDisplay::sageSkills = {
    {BattleData::EFFECT_DAMAGE_SHIELD, &EffectDisplay::raiseShield},
    {SenjutsuData::EFFECT_SS_REDUCE_AGILITY_DMG_BONUS, &EffectDisplay::hitSlowed},
    {BattleData::EFFECT_LOSS_HP_DMG_BONUS, &EffectDisplay::hitWounded},
    {SenjutsuData::EFFECT_SS_JUSTU_STEAL, &EffectDisplay::stealSkill},
    {BattleData::EFFECT_DRAIN_MAX_SP, &EffectDisplay::drainSp},
    {SenjutsuData::EFFECT_SS_ABSORB_HPTOSP, &EffectDisplay::absorbSp},
};

void EffectDisplay::raiseShield(const Shown& shown)
{
    // Only an amount other than 0 replaces the shield. After an action with 300 the word says
    // "(HP:300)", and a later one with 0 still shows 300.
    if (const int shield = shown.action["damageShield"].toInt(); shield != 0)
        attacker->damageShield = shield;
    showWord(attacker, text(2001, 2) + QString("(HP:%1)").arg(attacker->damageShield));
}

void EffectDisplay::hitSlowed(const Shown& shown)
{
    const QString slow = BattleData::EFFECT_REDUCE_AGILITY;
    // The slowing may be kept under its plain name or under the one with the skill's ending;
    // either will do. Without it there is no bonus damage.
    if (!defender->isBattleDebuffActive(slow) && !defender->isBattleDebuffActive(slow + ".skill3002"))
        return;
    if (battle.isNetwork()) {
        // A network action names the loss itself, so it is taken off as given and nothing is
        // worked out.
        defender->updateHP(wrapToInt32(-shown.action[Key::effect]["damageHp"].toNumber()));
        return;
    }
    // A percentage of the action's damage: 200 with an amount of 15 gives 30, shown as -30. This
    // branch writes the word and makes no call to change HP.
    const double share = shown.action[Key::dmg].toNumber() * shown.effect["amount"].toNumber() / 100;
    showWord(defender, text(482) + QString::number(wrapToInt32(-share)));
}

void EffectDisplay::hitWounded(const Shown& shown)
{
    // A local battle shows its word without asking about hit or resistance. Elsewhere the attacker
    // must have hit and the defender must not have resisted.
    if (battle.isLocal())
        showWord(defender, text(2001, 4));
    else if (isHit(shown.action, attacker) && !checkResisted(shown.effect["resisted"], defender))
        showWord(defender, text(2001, 5));
}

void EffectDisplay::stealSkill(const Shown& shown)
{
    if (battle.isNetwork() && hasDodged(shown.action, defender))
        return;
    showWord(defender, text(2001, 9));
    // The stolen skill is barred to its owner for a while: id 12 with an amount of 3 sets the
    // cooldown of "skill12" to 3.
    if (battle.isNetwork())
        defender->setBattleSkillCooldown("skill" + shown.action[Key::stealSkillId].toString(),
                                         shown.effect["amount"].toInt());
}

QString EffectDisplay::sageWord(const Value& effect) const
{
    static constexpr EffectWords words[] = {
        {BattleData::EFFECT_REDUCE_AGILITY, "{2001.0}"},
        {BattleData::EFFECT_PETRIFICATION, "{954}"},
        {BattleData::EFFECT_POISON, "{321}"},
        {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE, "{2001.1}"},
        {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA, "{2001.1}Extra"},
        {SenjutsuData::EFFECT_SS_CRITICAL_CHANCE_BONUS, "{292}"},
        {SenjutsuData::EFFECT_SS_SKIP_BATTLE_TURN, "{2001.8}"},
        {BattleData::EFFECT_DAMAGE_BONUS_BY_SP, "{330}"},
        {SenjutsuData::EFFECT_SS_BUNDLE_TALENT, "{2001.6}"},
        {SenjutsuData::EFFECT_SS_BURN_HP_CP_SP, "{2008}"},
        {SenjutsuData::EFFECT_SS_IGNORE_DMG, "{2009}"},
        {SenjutsuData::EFFECT_SS_WEAPON_ONLY, "{2010}"},
        {SenjutsuData::EFFECT_SS_DIVIDE_CHAOS, "{2008}"},
        {SenjutsuData::EFFECT_SS_ABSORB_HPTOSP, "Absorb HP to SP"},
    };
    const QString type = effect["type"].toString();
    const bool isPoisoned = defender->isBattleDebuffActive(BattleData::EFFECT_POISON);
    // On a poisoned defender the plain change is silent and the extra one speaks; without poison
    // it is the reverse. So one state never yields both words.
    if (type == (isPoisoned ? SenjutsuData::EFFECT_SS_MAX_CP_CHANGE : SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA))
        return ""; // of the two, poison makes it the other
    // The first row of that type supplies the word, and a type without a row gets an empty one.
    for (const EffectWords& row : words)
        if (type == row.effect)
            return EffectWords::write(*the<Outside>().language, row.words, effect);
    return "";
}

} // namespace legacy
