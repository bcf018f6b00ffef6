/*
 * Carries out the effects that take HP or CP from the defender or give them back, plus the few
 * that set the action's damage outright. Amounts come from the effect, as a percentage of the
 * defender's maximum or as plain points, and what came of them is mostly written back onto the
 * same effect. Losses run through takeHp and takeCp; the drains then pass the loss on to the
 * master of the attacking pet, if one is found.
 */
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/action/ActionEffects.h"
#include "legacy/client/data/BattleData.h"

namespace legacy {

// What effects take from pools and give to them. Changes of HP are reported as what came of them, losses of CP as their
// size.

int ActionEffects::takeHp(int amount)
{
    return the<EffectRules>().updateHP(defender, -amount);
}

void ActionEffects::takeCp(Value effect, int amount)
{
    // The effect reports the amount asked for, whatever the pool held, so a caller that must not
    // overstate it has to cap it first, as drainCp does.
    defender->updateCP(-amount, true, attacker);
    effect.set("damageCp", amount);
}

void ActionEffects::burnHp(Value /*action*/, Value effect)
{
    effect.set("damageHp", takeHp(shareOf(defender->maxHP(), effect["amount"].toInt())));
}

void ActionEffects::burnHpAndCp(Value /*action*/, Value effect)
{
    const int percent = effect["amount"].toInt();
    effect.set("damageHp", takeHp(cutShareOf(defender->maxHP(), percent)));
    takeCp(effect, cutShareOf(defender->maxCP(), percent));
}

void ActionEffects::burnCp(Value /*action*/, Value effect)
{
    // Plain points here, not a percentage of the maximum as in haunt or burnHpAndCp.
    takeCp(effect, effect["amount"].toInt());
}

void ActionEffects::eatFlames(Value /*action*/, Value effect)
{
    // The flames are summed and taken in one go: with 1000 max HP, two of them cost 50 + 50 = 100,
    // and none at all still costs 1 percent, 10.
    int loss = 0;
    for (const char* flame : {BattleData::EFFECT_BURN, BattleData::EFFECT_PET_BURN, BattleData::EFFECT_BURNING})
        if (defender->isBattleDebuffActive(flame)) {
            loss += shareOf(defender->maxHP(), 5);
            defender->removeDebuff(flame);
        }
    effect.set("flameEaten", takeHp(loss > 0 ? loss : cutShareOf(defender->maxHP(), 1)));
}

void ActionEffects::haunt(Value /*action*/, Value effect)
{
    takeCp(effect, shareOf(defender->maxCP(), effect["amount"].toNumber()));
    defender->addAllSkillCooldown(effect["duration"].toInt());
}

void ActionEffects::slow(Value /*action*/, Value effect)
{
    defender->addAllSkillCooldown(effect["amount"].toInt());
}

void ActionEffects::slowOne(Value /*action*/, Value effect)
{
    defender->addRandomSkillCooldown(effect["amount"].toInt());
}

// A pet drains for its master.
void ActionEffects::drainHp(Value /*action*/, Value effect)
{
    // The master gets what updateHP says was lost, not what was asked for. Without a master the HP
    // are lost all the same, but the effect reports nothing.
    const int drained = std::abs(takeHp(shareOf(defender->maxHP(), effect["amount"].toInt())));
    if (const FighterPtr master = the<EffectRules>().getPetMasterById(unsigned(attacker->getCharacterId()))) {
        the<EffectRules>().updateHP(master, drained);
        effect.set("damageHp", drained);
    }
}

void ActionEffects::drainCp(Value /*action*/, Value effect)
{
    // Capped by the CP at hand, so that the master can't gain more than there was: 25 percent of
    // 200 is 50, but a defender with 30 left yields 30.
    const int drained = std::min(int(defender->cp()), shareOf(defender->maxCP(), effect["amount"].toInt()));
    takeCp(effect, drained);
    if (const FighterPtr master = the<EffectRules>().getPetMasterById(unsigned(attacker->getCharacterId())))
        master->updateCP(drained);
}

// All but one HP, for one great blow.
void ActionEffects::spend(Value /*action*/, Value effect)
{
    effect.set("damageHp", the<EffectRules>().updateHP(attacker, 1 - int(attacker->hp())));
}

void ActionEffects::restoreCp(Value /*action*/, Value effect)
{
    defender->updateCP(effect["amount"].toInt());
}

void ActionEffects::dedicate(Value /*action*/, Value effect)
{
    defender->clearAllDebuff();
    // The maximum is read after the debuffs are gone.
    const int restored = shareOf(defender->maxHP(), effect["amount"].toInt());
    effect.set("restoreHp", the<EffectRules>().updateHP(defender, restored));
}

void ActionEffects::kill(Value action, Value /*effect*/)
{
    // No HP are taken here: the damage is set as a size above 0, in place of any that the action
    // had.
    action.set(Key::dmg, defender->maxHP());
}

void ActionEffects::halve(Value action, Value /*effect*/)
{
    action.set(Key::dmg, defender->maxHP() / 2.0);
}

} // namespace legacy
