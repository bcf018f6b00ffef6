/*
 * Decides over whom the words of talents and sage skills appear, and whether they appear at all.
 * showByTarget picks the fighters by the effect's target, showFate drops those who dodged, and
 * showOutcome shows either the words or that the effect was resisted. Instant effects take another
 * way, through a table of methods in playInstant.
 */
#include "legacy/client/battle/EffectDisplay.h"

#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"

namespace legacy {

// What talents and sage skills have in common: whether an effect came, and over whom it is told.

bool EffectDisplay::comes(const Value& effect, const Value& action) const
{
    // The action's own dodge counts only in a local battle; in a network one showFate asks for
    // each fighter.
    return !isFalse(effect["hit"]) && (battle.isNetwork() || isFalse(action[Key::dodge]));
}

void EffectDisplay::redraw(const FighterPtr& target) const
{
    attacker->updateBattleFrame();
    target->updateBattleFrame();
    the<MapMenu>().updateMenu();
}

std::vector<FighterPtr> EffectDisplay::opponents() const
{
    if (attacker->side == BattleData::SIDE_FRIENDLY)
        return battle.enemyArr;
    // A copy, so that putting the player in front leaves the battle's party list unchanged.
    std::vector<FighterPtr> all = battle.partyArr;
    if (const auto self = player())
        all.insert(all.begin(), self);
    return all;
}

void EffectDisplay::playInstant(const std::vector<InstantEffect>& table, const Shown& shown)
{
    if (battle.isLocal() && shown.effect["resisted"].toBool())
        return;
    // The search goes on after a match, so several rows of one type all run, in table order.
    for (const InstantEffect& row : table)
        if (shown.effect["type"] == row.effect)
            (this->*row.show)(shown);
}

void EffectDisplay::showByTarget(const Shown& shown)
{
    const FighterPtr& target = shown.target;
    switch (shown.effect["target"].toInt()) {
    case BloodlineData::TARGET_ENEMY: return showFate(shown, target, target);
    case BloodlineData::TARGET_ARRACKER_DEBUFF: return showFate(shown, target, attacker);
    case BloodlineData::TARGET_SELF_AND_ENEMY_DEBUFF:
        showFate(shown, target, target);
        // The attacker's share skips showFate, as the target's dodge must not cancel what he does
        // to himself.
        return showOutcome(shown, attacker, attacker);
    case BloodlineData::TARGET_ENEMY_ALL:
        if (shown.isStruck)
            return showFate(shown, target, target);
        for (const FighterPtr& one : opponents())
            if (battle.isLocal() || isHit(shown.action, one))
                showOutcome(shown, one, one);
    }
}

void EffectDisplay::showFate(const Shown& shown, const FighterPtr& struck, const FighterPtr& speaker)
{
    if (battle.isLocal() || !hasDodged(shown.action, struck))
        showOutcome(shown, struck, speaker);
}

void EffectDisplay::showOutcome(const Shown& shown, const FighterPtr& struck, const FighterPtr& speaker)
{
    // Resistance is judged by the one struck, but told over the speaker, who may be the attacker.
    if (checkResisted(shown.effect["resisted"], struck))
        return sayResisted(speaker);
    for (const QString& word : shown.words)
        showWord(speaker, word);
}

} // namespace legacy
