/*
 * Builds an opponent from a registry movie and lets that movie pick its moves unless an action is
 * handed in from outside. Either way the choice ends up in battleAction, and healing that is
 * handed in takes effect at once.
 */
#include "legacy/client/objects/Enemy.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"

namespace legacy {

Enemy::Enemy(Context& context, const Value& entry)
    : MovieFighter(context, TYPE_ENEMY, context.the<EnemyRegistry>().getEnemySwf(entry)), enemyObj(entry)
{
    effectResistance = moves->getEffectResistance();
    restoreOriginalStatus();
}

void Enemy::setBattleAction(const Value& action)
{
    if (!action.isNone()) {
        battleAction = action;
        if (action["effect"] == "healing" && !action.isSameAs(healedBy)) { // instead of the record of an effect
            healedBy = action;
            updateHP(action["dmg"].toInt());
            updateBattleFrame();
        }
        return;
    }
    // A bound enemy chooses nothing, so battleAction keeps its previous value. An action handed in
    // has returned above and skips this check.
    if (isBound({{BattleData::EFFECT_BUNDLE},
                 {BattleData::SKILL_377},
                 {BattleData::EFFECT_MERIDIANS_SEAL},
                 {BattleData::EFFECT_ECSTATIC_SOUND},
                 {BloodlineData::EFFECT_MERIDIAN_BLOCK, 743}}))
        return;
    battleAction = moves->getBattleAction();
    // A move aimed at itself needs the enemy as its own defender.
    if (battleAction["target"] == "self")
        the<Battle>().setDefender(self());
}

Clip Enemy::getStaticFullBody()
{
    return the<EnemyRegistry>().getStaticFullBody(enemyObj);
}

} // namespace legacy
