/*
 * Plays the effect that comes with an action's damage. `showEffect` drops what is missing or
 * resisted, then hands the target, the attacker and the effect's record to `play`, along with a
 * table that gives words and deeds for each type. Three types need more than the table can say,
 * and are finished by hand afterwards. The small functions before the table are deeds too: they
 * join shared ones or add buffs and debuffs of their own. When effects are taken away, `nameOf`
 * finds the words for each.
 */
#include "legacy/client/base/EffectWords.h"
#include "legacy/client/base/RunningWords.h"
#include "legacy/client/battle/DamagePlayback.h"
#include "legacy/client/utils/Texts.h"

namespace legacy {

// What the action's effect says and does as its damage strikes a target.

namespace damageeffects {

using namespace deeds;

void drainHp(const Stroke& stroke)
{
    loseHp(stroke);
    giveHp(stroke);
}
void drainCp(const Stroke& stroke)
{
    loseCp(stroke);
    giveCp(stroke);
}
void weakenCriticals(const Stroke& stroke)
{
    // Length and strength are fixed here and don't come from the action: 4 turns of 20.
    stroke.target->setBattleDebuff(effectEntry(BattleData::EFFECT_DECREASE_CRITICAL_CHANCE, 4, 20));
}
void weakenMore(const Stroke& stroke)
{
    // Depends on a flag in the action's record; without it the skill only does what its other deed
    // does. The strength is fixed, 5 turns of 50.
    if (stroke.effect["extraEffect"].toBool())
        stroke.target->setBattleDebuff(effectEntry(BattleData::EFFECT_DAMAGE_REDUCTION, 5, 50));
}
void resistDebuffs(const Stroke& stroke)
{
    // The length comes from the action, while the amount is always 100.
    stroke.target->setBattleBuff(
        effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, stroke.effect["duration"].toInt(), 100));
}
void quickenSkills(const Stroke& stroke)
{
    stroke.target->reduceSkillCooldown(stroke.effect["amount"].toInt(), BattleData::REDUCETYPE_SKILL);
}
void sharpenAndBlind(const Stroke& stroke)
{
    const int turns = stroke.effect["duration"].toInt();
    // One figure serves both sides: an amount of 10 becomes 25, as accuracy for the source and as
    // blindness for the target, for the same number of turns.
    const double amount = stroke.effect["amount"].toNumber() * 2.5;
    stroke.source->setBattleBuff(effectEntry(BattleData::EFFECT_ACCURATE, turns, amount));
    stroke.target->setBattleDebuff(effectEntry(BattleData::EFFECT_BLIND, turns, amount));
}

constexpr auto IfLocal = PlayedEffect::IfLocal;
// Shared by the two rows that drain both pools, so that their words can't drift apart.
constexpr auto hpAndCp = "{482}{whole damageHp}|@{483}{whole damageHp}|{349}{whole damageCp}|@{350}{whole damageCp}";

// A row holds the type, its words, up to two deeds and, if need be, the kind of battle it is meant
// for. Words are parted by "|", and a number in braces is an entry of the language library,
// "{2001.1}" being item 1 of entry 2001. Empty words leave just the deed, and a row without a deed
// just the words. A type may have several rows: EFFECT_DRAIN_HP_N_ACCURACY has a general one and
// another for local battles.
constexpr PlayedEffect effects[] = {
    // ---- Debuffs of the target.
    {BattleData::EFFECT_STUN, "{281}", debuff},
    {BattleData::EFFECT_REDUCE_AGILITY, "{2001.0}", debuff},
    {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE, "{2001.1}", debuff},
    {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA, "{2001.1}Extra", debuff},
    {BattleData::EFFECT_BLEEDING, "", debuff},
    {BattleData::EFFECT_BLEEDING_FIX_NUM, "{286}", debuff},
    {BattleData::EFFECT_DMG_BONUS_N_BLEEDING, "{286}", debuff},
    {BattleData::EFFECT_BURN_FIX_NUM, "{288}", debuff},
    {BattleData::EFFECT_BURN, "{288}", debuff},
    {BattleData::EFFECT_PET_BURN, "{288}", debuff},
    {BattleData::EFFECT_BURNING, "{289:rounded}", debuff},
    {BattleData::EFFECT_BLIND, "{287}", debuff},
    {BattleData::EFFECT_ALL_CP_BLIND, "{287}", debuff},
    {BattleData::EFFECT_PET_BLIND, "{287}", debuff},
    {BattleData::EFFECT_BLIND_N_POISON, "{287}|{321}", debuff},
    {BattleData::EFFECT_POISON, "{321}", debuff},
    {BattleData::EFFECT_BUNDLE, "{325}", debuff},
    {BattleData::EFFECT_FEAR, "{304}", debuff},
    {BattleData::EFFECT_INTERNAL_INJURY_FEAR_WEAKEN, "{305}", debuff},
    {BattleData::EFFECT_FEAR_WEAKEN, "{305}", debuff},
    {BattleData::EFFECT_PET_FEAR_WEAKEN, "{305}", debuff},
    {BattleData::SKILL_359, "{305}", debuff},
    {BattleData::EFFECT_PARASITE, "{319}", debuff},
    {BattleData::EFFECT_DODGE_REDUCTION, "{799}", debuff},
    {BattleData::EFFECT_MERIDIANS_SEAL, "{527}", debuff},
    {BattleData::EFFECT_CUBE_ILLUSION, "", debuff},
    {BattleData::EFFECT_HAMSTRING, "", debuff},
    {BattleData::EFFECT_PET_WEAKEN, "{801}", debuff},
    {BattleData::SKILL_342, "{1361}|{799}|{305}", debuff},

    // ---- Buffs of the target.
    {BattleData::EFFECT_HEAL_OVER_TIME_NPC, "{596}", buff},
    {BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM, "{596}", buff},
    {BattleData::EFFECT_HEAL_OVER_TIME_FIX_NUM_DARKNESS, "{596}|{799}", buff},
    {BattleData::SKILL_234, "{807}|{74}", buff},
    {BattleData::EFFECT_DAMAGE_BONUS, "{330}", buff},
    {BattleData::EFFECT_DAMAGE_BONUS_FIX_NUM, "{330}", buff},
    {BattleData::EFFECT_DAMAGE_DELAY, "@{1807.1}", buff, resistDebuffs},

    // ---- Pools.
    {BattleData::EFFECT_DRAIN_HP, "{482}{whole damageHp}|@{483}{whole damageHp}", drainHp},
    {BattleData::EFFECT_DRAIN_CHAKRA, "{349}{whole damageCp}|@{350}{whole damageCp}", drainCp},
    {BattleData::SKILL_336, "{349}{whole damageCp}|@{350}{whole damageCp}", drainCp},
    {BattleData::EFFECT_CHAKRA_SUCKER, "{349}{whole damageCp}", loseCp},
    {BattleData::EFFECT_DRAIN_HP_CP, hpAndCp, nullptr, nullptr, IfLocal},
    {BattleData::EFFECT_DRAIN_HP_CP_N_ADD_COOLDOWN, hpAndCp, nullptr, nullptr, IfLocal},
    {BattleData::EFFECT_DRAIN_HP_N_ACCURACY, "@{685:rounded}|{287}", sharpenAndBlind},
    {BattleData::EFFECT_DRAIN_HP_N_ACCURACY, "{482}{whole damageHp}|@{483}{whole damageHp}", nullptr, nullptr, IfLocal},

    // ---- Cooldowns of the target.
    {BattleData::SKILL_236, "{799}|{1357}", slowElement},
    {BattleData::SKILL_270, "{1365}|{1364}", slowElement, weakenMore},
    {BattleData::SKILL_287, "{670}|{1356}", slowElement, weakenCriticals},
    {BattleData::EFFECT_COOLDOWN_REDUCTION, "{598}", quickenSkills},

    // ---- Effects that end.
    {BattleData::EFFECT_BURN_CP_CLEAR_BUFF, "{1366}|{877}", clearBuffs, clearDebuffs},
    {BattleData::EFFECT_CLEAR_BUFF_N_INTERNAL_INJURY, "{1366}|{877}", clearBuffs, clearDebuffs},
    {BattleData::EFFECT_BURN_HP_CLEAR_BUFF, "{877}", clearBuffs},
    {BattleData::EFFECT_CLEARBUFF, "{877}", clearBuffs},
    {BattleData::EFFECT_CLEARBUFF_DODGEREDUCTION, "{877}|{799}", clearBuffs},
    {BattleData::EFFECT_BURN_CP_CLEAR_BUFF_WEAK, "{877}"}, // and some more, one by one
    {BattleData::EFFECT_CLEAR_SELF_DEBUFF_DEFENDER_BUFF, "{877}|@{1366}", clearBuffs, clearSourceDebuffs},
    {BattleData::EFFECT_FINAL_ATTACK, "@{2001.3}", clearSourceDebuffs},

    // ---- What is only said.
    {BattleData::EFFECT_DAMAGE_REDUCTION, "{322}"},
    {BattleData::EFFECT_SERENE_MIND, "{622}"},
    {BattleData::EFFECT_HIT_SELF, "{2041}"},
    {BattleData::EFFECT_HALFHP_DAMAGE_REDUCTION, "{748}"},
    {BattleData::EFFECT_INTERNAL_INJURY_BLEEDING, "{286}({amount}%)|{648}"},
    {BattleData::EFFECT_CHAOS_N_BURN, "{734}", nullptr, nullptr, PlayedEffect::IfNetwork},
};

} // namespace damageeffects

void DamagePlayback::showEffect(const Value& action, const FighterPtr& target)
{
    const Value effect = action[Key::effect];
    // Has to come before everything else here: a resisted effect gets neither the words and deeds
    // of the table nor the additions below.
    if (effect.isNone() || checkResisted(effect["resisted"], target))
        return;
    // The table goes first, so the general words of a type come before the details that are added
    // below, such as the single effects that were removed.
    play(damageeffects::effects, {target, attacker, effect});
    if (effect["type"] == BattleData::EFFECT_HEAL_MEMBER)
        healMember(effect, target);
    if (effect["type"] == BattleData::EFFECT_BURN_CP_CLEAR_BUFF_WEAK)
        showRemovedEffects(action[Key::removedEffectList], target);
    // The row in the table covers the slowed skills; the damage is optional and handled only if
    // the record has it. 40 is shown as "-40" followed by the title for HP. The loss itself is
    // applied here only in a network battle.
    if (effect["type"] == BattleData::SKILL_236 && !effect["damageHp"].isNone()) {
        showWord(target, '-' + effect["damageHp"].toString() + title("hp"));
        if (battle.isNetwork())
            deeds::loseHp({target, attacker, effect});
    }
}

// With the attacker's own CP.
void DamagePlayback::healMember(const Value& effect, const FighterPtr& target)
{
    // The record has two separate figures: `regenCP` is shown over the target and also applied,
    // while `cpDisplay` is only shown over the attacker, whose CP isn't changed here.
    const int regained = effect["regenCP"].toInt();
    showWord(target, text(350) + QString::number(regained));
    showWord(attacker, text(349) + QString::number(effect["cpDisplay"].toInt()));
    defender->updateCP(regained); // in a local battle, too
}

void DamagePlayback::showRemovedEffects(const Value& removed, const FighterPtr& target)
{
    for (const Value& row : removed) {
        // The list may name several fighters, and each call deals with the rows of one target.
        if (row["targetId"].toInt() != target->getCharacterId())
            continue;
        const QString effect = row["type"].toString();
        // The words have to be made before the removal below, since `nameOf` reads the entry that
        // the target still holds.
        showWord(target, replaceFirst(text(1809), "[valeffecttype]", nameOf(effect, target)));
        if (battle.isNetwork()) {
            // The effect is removed from both sides, because nothing here tells whether it was a
            // buff or a debuff.
            target->removeBuff(effect);
            target->removeDebuff(effect);
        }
    }
}

// An effect is called by the first that it says while it runs.
QString DamagePlayback::nameOf(const QString& effect, const FighterPtr& holder) const
{
    // Buffs are searched before debuffs, each list of words together with the entries that the
    // holder has of that kind. Only the part up to the first closing brace is used: "{287}|{321}"
    // is cut to "{287}", so an effect with several words gets one name.
    for (const auto& [words, held] :
         {std::pair{std::span<const EffectWords>(runningBuffs), holder->getBattleBuff()},
          std::pair{std::span<const EffectWords>(runningDebuffs), holder->getBattleDebuff()}})
        for (const EffectWords& row : words)
            if (effect == row.effect)
                return EffectWords::write(*the<Outside>().language, QString(row.words).section('}', 0, 0) + '}',
                                          held[effect]);
    // These rows are compared with the result of `effectName` instead of the type itself, and give
    // the number of a text instead of a pattern.
    for (const BloodlineWords& row : bloodlineWords)
        if (CharacterBase::effectName(effect) == row.effect)
            return text(row.more);
    // An effect that no list knows goes by its own type, so that the message still names
    // something.
    return effect;
}

} // namespace legacy
