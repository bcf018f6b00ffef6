/*
 * Shows what a bloodline effect does and carries out the part of it that falls to the screen.
 * showBloodlineEffect splits by duration: 0 goes through the talents table to a handler, anything
 * else to showLastingTalent, which words the effect and picks the fighter it is shown over.
 * Effect, action and target travel together in a Shown record. Some handlers only show a word in a
 * local battle and do more in a network one.
 */
#include "legacy/client/base/RunningWords.h"
#include "legacy/client/battle/EffectDisplay.h"
#include "legacy/client/battle/HitPlayback.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

void EffectDisplay::showBloodlineEffect(const Value& effect, const QString& skillId, const Value& action,
                                        const FighterPtr& target)
{
    // The last field keeps whether a target was given, since after the fallback to the defender
    // that can't be told from the target itself.
    const Shown shown{effect, action, target ? target : defender, target != nullptr};
    if (comes(effect, action)) {
        if (effect["duration"].toInt() == 0)
            playInstant(talents, shown);
        else
            showLastingTalent(shown, skillId);
    }
    redraw(target ? target : defender); // a heal may have changed the defender
}

// ---- Effects that act at once. The first four go by `target`, the attacker itself or its enemy.

const std::vector<EffectDisplay::InstantEffect> EffectDisplay::talents = {
    {BloodlineData::EFFECT_CLEAR_BUFF, &EffectDisplay::clearBuffs},
    {BloodlineData::EFFECT_UPDATE_HP, &EffectDisplay::boostHp},
    {BloodlineData::EFFECT_UPDATE_HP_CP, &EffectDisplay::boostHp},
    {BloodlineData::EFFECT_DRAIN_HP, &EffectDisplay::boostHp},
    {BloodlineData::EFFECT_MODIFY_COOLDOWN, &EffectDisplay::modifyCooldown},
    {BloodlineData::EFFECT_CLEAR_ALL_TARGET_BUFF, &EffectDisplay::clearAllBuffs},
    {BloodlineData::EFFECT_RESTORE_ALL_PARTY, &EffectDisplay::restoreParty},
};

void EffectDisplay::clearBuffs(const Shown& shown)
{
    const int code = shown.effect["target"].toInt();
    if (code != BloodlineData::TARGET_SELF && code != BloodlineData::TARGET_ENEMY)
        return;
    const bool isOwn = code == BloodlineData::TARGET_SELF;
    // A local battle gets the word and nothing else: no buffs are cleared here, and neither hit
    // nor resistance is asked about.
    if (battle.isLocal())
        return showWord(isOwn ? attacker : defender, text(737));
    const FighterPtr& cleared = isOwn ? attacker : shown.target;
    // Resistance is used twice. On the attacker's own buffs it ends the step without a word; on
    // the enemy's it only keeps clearBuff from running.
    const bool resists = checkResisted(shown.effect["resisted"], cleared);
    if (!isHit(shown.action, cleared) || (isOwn && resists))
        return;
    if (!resists)
        cleared->clearBuff();
    showWord(cleared, text(737));
}

// Only said, and only while that skill raises what the attacker gains.
void EffectDisplay::boostHp(const Shown& shown)
{
    const int code = shown.effect["target"].toInt();
    // Hit and resistance are asked of the attacker even when the effect's target is the enemy,
    // because the attacker is the one who gains and who gets the word.
    const bool comes =
        battle.isLocal() || (isHit(shown.action, attacker) && !checkResisted(shown.effect["resisted"], attacker));
    if (comes && haveSkill268HpEffect() && (code == BloodlineData::TARGET_SELF || code == BloodlineData::TARGET_ENEMY))
        showWord(attacker, text(1363));
}

bool EffectDisplay::haveSkill268HpEffect() const
{
    return attacker->isBattleBuffActive(BattleData::SKILL_268) || attacker->isBattleBuffActive(BattleData::SKILL_268_2);
}

void EffectDisplay::modifyCooldown(const Shown& shown)
{
    // A network battle leaves both the cooldown and its display to addSkillCoolDown; the rest of
    // this method is for local battles and only shows the word.
    if (battle.isNetwork())
        return addSkillCoolDown(shown.effect, shown.action);
    constexpr int none = 999;
    const Value turns = shown.effect["amount"];
    const auto show = [&](const FighterPtr& fighter, const char* slot) {
        // 999 in the action's slot keeps the word from being shown.
        if (shown.action[slot].toInt() != none)
            showWord(fighter, cooldownWord(turns.toNumber(), turns.toInt()));
    };
    const int code = shown.effect["target"].toInt();
    if (code == BloodlineData::TARGET_SELF)
        show(attacker, Key::AttackerRandomSkillSlot);
    else if (code == BloodlineData::TARGET_ENEMY)
        show(defender, Key::DefenderRandomSkillSlot);
}

// The rules leave this one to the screen, roll and all.
void EffectDisplay::clearAllBuffs(const Shown& shown)
{
    // A network action brings the outcome with it. Otherwise the effect must aim at all enemies
    // and the roll must pass: with an amount of 30, a roll of 0.3 or less does.
    const bool comes = battle.isNetwork() ? shown.action["isClearBuff"].toBool()
                                          : shown.effect["target"].toInt() == BloodlineData::TARGET_ENEMY_ALL &&
                                                NumberUtil::getRandom() <= shown.effect["amount"].toNumber() / 100;
    if (!comes)
        return;
    for (const FighterPtr& one : opponents()) {
        showWord(one, text(737));
        one->clearBuff();
    }
}

void EffectDisplay::restoreParty(const Shown&)
{
    the<HitPlayback>().healTarget();
}

// ---- Effects that last

QString EffectDisplay::talentWord(const Value& effect, const QString& skillId) const
{
    // These begin otherwise than they go on.
    constexpr BloodlineWords first[] = {
        {BloodlineData::EFFECT_STUN, 281, 281},
        {BloodlineData::EFFECT_BUNDLE, 325, 325},
        {BloodlineData::EFFECT_PET_FREEZE, 820, 820},
        {BloodlineData::EFFECT_REDUCE_CP, 1657, 1657},
        {BloodlineData::EFFECT_REFLECT_DAMAGE, 0, 0},
        {BloodlineData::EFFECT_REFLECT_GENJUTSU, 0, 0},
        {BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF, 0, 0},
    };
    // This effect is worded by skill, not by amount, so it must be caught before the tables are
    // searched. Other skills get an empty word.
    if (effect["type"] == BloodlineData::EFFECT_UPDATE_HP)
        return skillId == "skill1019" ? text(753) : skillId == "skill1011" ? text(1735) : "";
    using Table = std::span<const BloodlineWords>;
    // The first table is searched before the general one, so its rows win. A 0 in it silences an
    // effect: the search ends there with an empty word and doesn't go on to the general table.
    for (const Table table : {Table(first), Table(bloodlineWords)})
        for (const BloodlineWords& row : table)
            if (effect["type"] == row.effect) {
                // An amount of exactly 0 takes the word for less, as a negative one does.
                const int word = effect["amount"].toNumber() > 0 ? row.more : row.less;
                return word == 0 ? "" : text(word);
            }
    return "";
}

// Takes its Shown by value, because the words are gathered in it here and the caller's record is
// const. The original type is kept in `name`, which the later tests rely on once the effect's own
// type has been replaced by a key.
void EffectDisplay::showLastingTalent(Shown shown, const QString& skillId)
{
    Value effect = shown.effect;
    const QString name = effect["type"].toString(), word = talentWord(effect, skillId),
                  requirement = effect["requirement"].toString();
    const Value& resisted = effect["resisted"];
    // This debuff is set before the type is replaced below, unlike the CP recovery buff at the
    // end, which is set under its key.
    if (name == BloodlineData::EFFECT_EXTRA_CP_USE && battle.isNetwork() && !checkResisted(resisted, shown.target))
        shown.target->setBattleDebuff(effect);

    const bool isByType =
        name == BloodlineData::EFFECT_MODIFY_DAMAGE_BYTYPE || name == BloodlineData::EFFECT_MODIFY_DEFENCE_BYTYPE;
    // These effects name skill types in their requirement, and each gets a line of its own: two
    // types give two lines with the same word after them.
    if (isByType)
        for (const QString& type : skillTypesIn(requirement, *the<Outside>().language))
            shown.words << type + ' ' + word;
    else
        shown.words << word;
    effect.set("type", BloodlineData::keyOf(name, skillId, requirement));

    const int code = effect["target"].toInt();
    const QStringList silent{BloodlineData::EFFECT_MAX_HP, BloodlineData::EFFECT_MAX_CP, BloodlineData::EFFECT_SPEED};
    // For the attacker itself, resistance replaces each line with the word for resisting instead
    // of dropping it.
    if (code == BloodlineData::TARGET_SELF) // said as often as it is resisted
        for (const QString& one : shown.words)
            showWord(attacker, checkResisted(resisted, attacker) ? text(484) : one);
    else if (const FighterPtr leader = attacker->side == BattleData::SIDE_HOSTILE ? attacker : player();
             code == BloodlineData::TARGET_MAIN_CHARACTER_BUFF && leader && !silent.contains(name))
        for (const QString& one : shown.words)
            showWord(leader, one);
    else
        showByTarget(shown);

    if (name == BloodlineData::EFFECT_MAX_CP_RECOVER && battle.isNetwork()) {
        // The buff has to be in place before updateCP(0), which adds nothing and is called for the
        // limit alone. The menu is updated last so that it shows the result.
        shown.target->setBattleBuff(effect);
        shown.target->updateCP(0); // within its new limit
        the<MapMenu>().updateMenu();
    }
}

} // namespace legacy
