/*
 * Lets the target's protection work on a blow, in a fixed order in which later steps see only the
 * damage that is left. A blow stopped early therefore costs no shield or CP, throws nothing back
 * and restores nothing in the later steps. What the target gains or pays goes onto the blow's
 * entry, what the attacker suffers onto the action.
 */
#include "legacy/client/battle/rules/damage/Defences.h"

#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

void Defences::defend(Blow& blow)
{
    guard(blow);
    spendShield(blow);
    reflect(blow);
    stayCalm(blow);
    defendByGear(blow);
    drink(blow);
    spendMana(blow);
}

void Defences::guard(Blow& blow) const
{
    const CharacterBattle& target = *blow.target;
    // The even chance is drawn only while the guard is active. The states below stop the blow
    // without a draw, petrification among them although it is a debuff.
    const bool isLucky = target.isBattleBuffActive(BattleData::EFFECT_GUARD) && NumberUtil::getRandom() >= 0.5;
    if (isLucky || target.isBattleBuffActive(BattleData::EFFECT_COMPLETE_GUARD) ||
        target.isBattleBuffActive(BattleData::EFFECT_ALL_CP_GUARD_RESIST) ||
        target.isBattleDebuffActive(BattleData::EFFECT_PETRIFICATION))
        blow.stop();
}

void Defences::spendShield(Blow& blow) const
{
    int& shield = blow.target->damageShield;
    // A shield of 100 against 80 keeps 20 and stops the blow; one of 30 is used up and lets 50
    // through. An equal one takes the second branch and leaves 0 of both.
    if (shield > blow.size()) {
        shield -= int(blow.size());
        blow.stop();
    } else if (shield > 0) {
        blow.add(shield);
        shield = 0;
    }
}

void Defences::reflect(Blow& blow) const
{
    if (!blow.action[Key::rebound].toBool())
        return;
    // What goes back is also taken off the blow: 25 percent of 200 costs the attacker 50 and
    // leaves 150 for the target.
    const int reflected = shareOf(blow.size(), blow.reboundPercent);
    blow.add(reflected);
    addTo(blow.action, Key::reboundDamage, the<EffectRules>().updateHP(attacker, -reflected));
}

void Defences::stayCalm(Blow& blow) const
{
    const Value rocks = blow.target->getBattleBuff()[BattleData::EFFECT_AMONG_ROCKS];
    if (rocks["duration"].toInt() == 2)
        blow.stop();
    if (blow.target->isBattleBuffActive(BattleData::EFFECT_SERENE_MIND)) {
        // The size must be noted before the blow is stopped, or the attacker would be charged 0.
        // This also comes before the chains below, which would stop the blow first.
        addTo(blow.action, Key::attackerDamageHp, wrapToInt32(blow.size()));
        blow.stop();
    }
    const Value chains = attacker->getBattleDebuff()[BattleData::EFFECT_SILVER_CHAIN_BUNDLE];
    if (CharacterBase::isActive(chains) && chains["amount"].toInt() == 1)
        blow.stop();
}

// The weapon first, then the back item, then the accessory.
void Defences::defendByGear(Blow& blow) const
{
    const CharacterBattle& target = *blow.target;
    const auto comes = [](const Value& effect) { return succeeds(effect["chance"].toNumber()); };
    // Reads the size at the moment of the call, so an effect listed after one that stopped the
    // blow restores 0.
    const auto restore = [&](BattleAction::Key sum, double percent) {
        addTo(blow.entry, sum, shareOf(blow.size(), percent));
    };

    for (const Value& effect : weaponOf(target)["effect"]) {
        const QString type = effect["type"].toString();
        const double amount = effect["amount"].toNumber();
        // Below that percentage of the maximum, not at it: with an amount of 30 and 1000 max HP,
        // 299 HP are in need and 300 aren't.
        const bool isInNeed = target.hp() * 100.0 < amount * target.maxHP();
        if ((type == BattleData::EFFECT_GUARD_BELOW_DAMAGE && isInNeed && comes(effect)) ||
            (type == BattleData::EFFECT_WEAPON_FULL_GUARD && comes(effect)))
            blow.stop();
        else if (type == BattleData::EFFECT_RECIEVE_DAMAGE_CP)
            restore(Key::defenderRestoreCp, amount);
        else if (type == BattleData::EFFECT_RECEIVED_DMG_RESTORE_HP && comes(effect))
            restore(Key::defenderRestoreHp, amount);
    }
    for (const Value& effect : backItemOf(target)["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_CONVERT_FULLDMG_TO_HP && comes(effect)) {
            // Has to come before the stop, while there is still damage to turn into HP.
            restore(Key::defenderRestoreHp, 100);
            blow.stop();
        }
    for (const Value& effect : accessoryOf(target)["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_RECIEVE_DAMAGE_CP)
            restore(Key::defenderRestoreCp, effect["amount"].toNumber());
}

void Defences::drink(Blow& blow) const
{
    const Value buff = blow.target->getBattleBuff()[BattleData::EFFECT_ALL_CP_DRAIN_HP];
    if (!CharacterBase::isActive(buff))
        return;
    // The percentage governs only the HP won back: at 50, a blow of 90 restores 45, yet all of it
    // is stopped. The figure replaces one that gear has put there.
    blow.entry.set(Key::defenderRestoreHp, wrapToInt32(blow.size() * buff["amount"].toInt() / 100));
    blow.stop();
}

// Each point of CP takes so many of the damage, as long as there is any.
void Defences::spendMana(Blow& blow) const
{
    const Value buff = blow.target->getBattleBuff()[BattleData::EFFECT_MANA_SHIELD];
    if (!CharacterBase::isActive(buff))
        return;
    const int worth = buff["amount"].toInt();
    // The price in CP of the whole blow. At a worth of 4, a blow of 100 costs 25 CP.
    const double cp = blow.target->cp(), price = worth > 0 ? Blow::rounded(blow.size() / worth) : 0;
    blow.stop();
    if (cp >= price) {
        addTo(blow.entry, Key::defenderDamageCp, int(price));
    } else {
        blow.entry.set(Key::defenderDamageCp, cp);
        // The blow is 0 by now, so this puts back only what wasn't paid for: with 10 CP towards a
        // price of 25, 15 * 4 = 60 damage remain.
        blow.deepen((price - cp) * worth);
    }
}

} // namespace legacy
