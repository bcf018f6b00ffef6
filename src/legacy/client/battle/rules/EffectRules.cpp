/*
 * Applies changes of HP, debuffs and buffs to a fighter while the effects already on it interfere,
 * and answers what came of them so that callers can report it. A change of HP runs through the
 * debuffs, then the buffs, and only then reaches the fighter. A debuff may be refused, and a
 * weapon that answers debuffs heals through the same path. The rest works out sage bonuses from
 * the attacker's gear and buffs, picks a random defender, and lets the fallen rise, with the
 * results noted in the attacker's action.
 */
#include "legacy/client/battle/rules/EffectRules.h"

#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- HP.

int EffectRules::updateHP(const FighterPtr& fighter, int change)
{
    // Debuffs go first, so healing they block is already 0 when the buffs could strengthen it, and
    // the buff against a fatal blow judges the damage that is left.
    const int passed = passBuffs(*fighter, passDebuffs(*fighter, change));
    fighter->updateHP(passed);
    return passed;
}

int EffectRules::passDebuffs(const CharacterBase& fighter, int change)
{
    const auto isUnder = [&](const char* debuff) { return fighter.isBattleDebuffActive(debuff); };
    const bool isInjured =
        isUnder(BloodlineData::EFFECT_INTERNAL_INJURY) || isUnder(BattleData::EFFECT_INTERNAL_INJURY);
    const bool usesItem = fighter.getBattleAction()[Key::action].toString() == "item"; // which help the injured, too
    // An item gets past the internal injuries only; the injury of delayed damage stops its
    // healing, too.
    if (change > 0 && ((isInjured && !usesItem) || isUnder(BattleData::EFFECT_DAMAGE_DELAY_INJURY)))
        return 0;
    if (!isUnder(BattleData::SKILL_312))
        return change;
    // Under this debuff damage is dropped altogether and healing is multiplied by a whole number:
    // an amount of 300 makes 150 of 50.
    const int times = shareOf(1, fighter.getBattleDebuff()[BattleData::SKILL_312]["amount"].toInt());
    return change < 0 ? 0 : wrapToInt32(double(change) * times);
}

int EffectRules::passBuffs(const CharacterBase& fighter, int change)
{
    // This buff stops every change, healing included, so no other buff needs a look.
    if (fighter.isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF))
        return 0;
    const double hp = fighter.hp();
    // Each buff works on what the one before it left. An amount of 20 on the first kind makes 120
    // of a healing of 100.
    for (const auto& [key, buff] : activeIn(fighter.getBattleBuff())) {
        const Value amount = buff["amount"];
        if (change > 0 && (key == BattleData::SKILL_268 || key == BattleData::SKILL_268_2))
            change = shareOf(change, 100.0 + amount.toInt());
        // Delayed damage leaves HP alone as long as the two stored numbers add up to more than 0.
        if (change < 0 && key == BattleData::EFFECT_DAMAGE_DELAY &&
            buff["intmem1"].toNumber() + buff["intmem2"].toNumber() > 0)
            change = 0;
        // A fatal blow leaves 1 HP if the fighter still had the required percentage, cut to a
        // whole number. With 500 of 1000 HP and an amount of 30, a change of -600 becomes -499;
        // with 299 HP it would stay, since 29 is too little.
        if (key == BattleData::EFFECT_PET_PERSEVERANCE_MASTER && hp > 0 && -double(change) >= hp &&
            std::floor(hp * 100 / fighter.maxHP()) >= amount.toNumber())
            change = int(1 - hp);
    }
    return change;
}

// ---- Effects.

Value EffectRules::setDebuff(const FighterPtr& fighter, const Value& effect)
{
    Value marked = effect;
    if (!marked["resisted"].toBool()) {
        // Only a stun can be resisted at this point. It then ends here, with no answer from the
        // weapon and nothing placed on the fighter.
        const bool resists = marked["type"].toString() == BattleData::EFFECT_STUN && fighter->isStunResist();
        marked.set("resisted", resists);
        if (resists)
            return marked;
    }
    // The weapon answers before the debuff is placed, so an injury that is just arriving does not
    // yet stop this healing.
    reactToDebuff(fighter, marked);
    if (!fighter->setBattleDebuff(marked))
        marked.set("resisted", true);
    return marked;
}

// Some weapons restore their wearer at every debuff, whether it takes or not.
void EffectRules::reactToDebuff(const FighterPtr& fighter, Value effect)
{
    for (const Value& reaction : weaponOf(*fighter)["effect"]) {
        const QString type = reaction["type"].toString();
        const double percent = reaction["amount"].toNumber();
        if (type == BattleData::EFFECT_DEBUFF_RESTORE_HP_PRESENT) {
            // HP takes the path of all healing, so an injury may make it 0, and the effect records
            // what was let through. CP goes straight to the fighter.
            effect.set("restoreHp", updateHP(fighter, shareOf(fighter->maxHP(), percent)));
        } else if (type == BattleData::EFFECT_DEBUFF_RESTORE_CP_PRESENT) {
            const int restored = shareOf(fighter->maxCP(), percent);
            fighter->updateCP(restored);
            effect.set("restoreCp", restored);
        }
    }
}

Value EffectRules::setBuff(const FighterPtr& fighter, const Value& effect)
{
    fighter->setBattleBuff(effect);
    return effect;
}

// Finds the character whose pet has this id; null if no one in the battle has it.
FighterPtr EffectRules::getPetMasterById(unsigned petId) const
{
    for (const FighterPtr& fighter : processor.characterArr)
        if (const auto master = std::dynamic_pointer_cast<Character>(fighter))
            if (const PetPtr pet = master->pet(); pet && unsigned(pet->getCharacterId()) == petId)
                return master;
    return nullptr;
}

// ---- Sage skills.

void EffectRules::calcDmgRestoreSp(int damage, const FighterPtr& fighter)
{
    // Either share is equally likely. Damage of -250 gives 75 or 100 SP; the sign does not matter,
    // and taking it off as a double is sound even for the lowest int.
    const int percent = NumberUtil::getRandom() < 0.5 ? 30 : 40;
    fighter->updateSPstatus(SenjutsuData::SP_UPDATE_EXTRA, wrapToInt32(std::abs(double(damage)) * percent / 100));
    if (!fighter->isMainChar())
        return;
    the<CommandBar>().updateSPButton();
    the<CommandBar>().disableSPButton(); // until the player's next command
}

int EffectRules::calcSenjutsuRecoverSPBonus(int base, const Effects&, const QString& status) const
{
    double bonus = 0;
    // The back item helps only when a round starts; at other times the base comes back unchanged.
    // Each share is cut before it is added: 5% of 150 SP gives 7.
    if (status == SenjutsuData::STATUS_ROUND_START)
        for (const Value& effect : attackerBackItem["effect"])
            if (effect["type"].toString() == BattleData::EFFECT_BACKITEM_RECOVER_TURN_SP)
                bonus += std::trunc(attacker->maxSP() * effect["amount"].toNumber() / 100);
    return wrapToInt32(base + bonus);
}

int EffectRules::calcSenjutsuDamageBonus(int damage, const Effects& effects) const
{
    // Shares keep the sign of the damage and are cut towards 0: 15% of -250 is -37, which makes
    // -287. All are taken from the damage as it came in, so weapon and sage mode do not multiply
    // each other.
    const auto share = [damage](const Value& effect) { return std::trunc(damage * effect["amount"].toNumber() / 100); };
    double bonus = 0;
    if (attacker->getBattleAction()[Key::action].toString() == "senjutsu")
        for (const Value& effect : attackerWeapon["effect"])
            if (effect["type"].toString() == BattleData::EFFECT_WEAPON_SENJUTSU_DMG_BONUS)
                bonus += share(effect);
    // Sage mode strengthens every action, while the weapon's bonus above is for sage skills alone.
    if (const Value sageMode = effects.attackerBuff[SenjutsuData::EFFECT_SENNIN_MODE];
        CharacterBase::isActive(sageMode))
        bonus += share(sageMode);
    return wrapToInt32(damage + bonus);
}

// ---- Who strikes how hard, and whom, and who rises again.

int EffectRules::calcSkillDamage(const FighterPtr& fighter, const Value& skill) const
{
    return Formula::calcSkillDamage(*fighter, skill, 100);
}

bool EffectRules::randomTarget()
{
    std::vector<FighterPtr> opponents = processor.characterArr;
    std::erase_if(opponents,
                  [this](const FighterPtr& fighter) { return fighter->side == attacker->side || fighter->hp() == 0; });
    // With no one left to strike, the defender stays who it was.
    if (opponents.empty())
        return false;
    defender = opponents[size_t(NumberUtil::randomInt(0, int(opponents.size()) - 1))];
    return true;
}

void EffectRules::checkResurrection()
{
    Value action = attacker->getBattleAction();
    // A fresh record each time keeps those who rose earlier from being reported again. `letRise`
    // writes into it, so whoever calls that directly must pass an action that has one.
    action.set(Key::resurrectionObj, Value::record());
    for (const FighterPtr& fighter : processor.characterArr)
        letRise(fighter, action);
}

void EffectRules::letRise(const FighterPtr& fighter, const Value& action)
{
    if (fighter->hp() > 0)
        return;
    const Value revival = fighter->checkBloodlineresurrection();
    const int hp = revival["HPRec"].toInt();
    // No HP to regain means that nothing revives this fighter. HP comes first because a refusal
    // here must leave CP and buffs untouched.
    if (hp <= 0 || fighter->updateHP(hp) == 0) // too late
        return;
    const unsigned cp = fighter->updateCP(revival["CPRec"].toInt());
    fighter->resetBuff();
    action[Key::resurrectionObj].set(QString::number(fighter->getCharacterId()),
                                     Value::record({{"hp", hp}, {"cp", cp}, {"type", revival["type"]}}));
}

} // namespace legacy
