/*
 * Works out one action of the attacker on a record that earlier checks have already marked with
 * dodge and critical. The cost is paid and direct effects happen first, then come heal and damage.
 * Buffs, debuffs and other gains and losses gather in the record's lists and sums and reach the
 * fighters near the end. The steps share the attacker and defender, so one that changes the
 * defender changes it for those after it. The record is shared, too: what one step sets, the next
 * one reads.
 */
#include "legacy/client/battle/rules/ActionResolution.h"

#include "legacy/client/battle/rules/DamageProcessing.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/battle/rules/action/ActionEffects.h"
#include "legacy/client/battle/rules/action/GearOnHit.h"
#include "legacy/client/battle/rules/action/ItemUse.h"
#include "legacy/client/battle/rules/damage/OnHitEffects.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/EnemyAttributeData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// The order matters. evade must clear damage and effect before carryOut and damageTarget read
// them, healTarget may make the user the defender before targets are picked, and suffer and
// regenerate only add to sums, so they must precede applySums. Gathered buffs come after the
// damage, so one gained by this action isn't on its fighter yet when the blow is reckoned.
void ActionResolution::processBattleAction()
{
    const Value action = attacker->getBattleAction();
    checkConditions();
    evade(action);
    carryOut(action);
    healTarget(action);
    damageTarget(action);
    suffer(action);
    regenerate(action);
    applyEffects(action);
    applySums(action);
    turnBack(action);
}

// ---- Whether it counts at all.

// Some battles only count for who keeps its HP or CP as they ask. Of several rules for one pool, the last holds.
void ActionResolution::checkConditions()
{
    // The amount is a percentage of the maximum. With amount 50 and maximum 400, asked is 20000,
    // and a pool of 200 gives 200 * 100 = 20000. Equality passes both ways, so exactly half meets
    // either type of rule.
    const auto meets = [](const Value& rule, double pool, double maximum) {
        const double asked = rule["amount"].toNumber() * maximum;
        return rule["type"].toInt() == EnemyAttributeData::OVER ? pool * 100 >= asked : pool * 100 <= asked;
    };
    // A pool without a rule counts as met. Both flags are worked out anew with each action, so the
    // last action decides.
    processor.HpCondition = processor.CpCondition = true;
    for (const Value& rule : the<GameTables>().battleRuleArr) {
        if (rule["attribute"].toString() == EnemyAttributeData::HP)
            processor.HpCondition = meets(rule, attacker->hp(), attacker->maxHP());
        else if (rule["attribute"].toString() == EnemyAttributeData::CP)
            processor.CpCondition = meets(rule, attacker->cp(), attacker->maxCP());
    }
}

// A sage with enough SP, or in sage mode, may not be there any more when the blow comes. Nobody evades a pet.
void ActionResolution::evade(Value action)
{
    const Value buff = defender->getBattleBuff()[SenjutsuData::EFFECT_SS_IGNORE_DMG];
    if (!CharacterBase::isActive(buff) || attacker->type == CharacterBase::TYPE_PET)
        return;
    // Either is enough: SP of at least the amount, or sage mode. No SP is spent here.
    const bool mayBe =
        defender->sp() >= buff["amount"].toNumber() || defender->isBattleBuffActive(SenjutsuData::EFFECT_SENNIN_MODE);
    // The chance is a percentage: 30 evades on rolls below 0.3. The roll stands first in the
    // condition, so a random number is drawn even when mayBe is false.
    if (NumberUtil::getRandom() < buff["chancetohit"].toNumber() / 100 && mayBe) {
        // The dodge flag isn't touched: the action still runs and is still paid for, but with no
        // damage or effect of its own left.
        action.set(Key::dmg, 0);
        action.set(Key::effect, nullptr);
    }
}

// ---- Its kinds.

struct ActionResolution::Kind {
    const char* action;
    // Called before the strike, and so before the dodge is looked at: a skill that misses has
    // still been paid for. Null if the kind needs no preparation.
    void (ActionResolution::*prepare)(Value action) = nullptr;
    bool strikes = true;
};

// Whoever passes, dodges or can't move does nothing.
void ActionResolution::carryOut(Value action)
{
    // The first row with the action's name ends the search. An action without a row, such as
    // "pass", costs nothing and strikes nobody here, so a new kind of action needs its own row.
    static constexpr Kind kinds[] = {
        {"attack"},
        {BattleData::WEAPON_ATTACK},
        {"special"},
        {BattleData::ACTION_SKILL, &ActionResolution::useSkill},
        {"bloodline", &ActionResolution::useTalent},
        {"senjutsu", &ActionResolution::useSageSkill},
        {"charge", &ActionResolution::charge, false},
        {BattleData::ACTION_CLASS_SKILL, &ActionResolution::useClassSkill, false},
        {"item", &ActionResolution::useItem, false},
    };
    for (const Kind& kind : kinds)
        if (action[Key::action].toString() == kind.action) {
            if (kind.prepare)
                (this->*kind.prepare)(action);
            if (kind.strikes)
                hitTarget(action);
            return;
        }
}

// CP and HP from charging go to the attacker at once, not through the sums. The record only notes
// the amounts, in cpRestore and restoreHp.
void ActionResolution::charge(Value action)
{
    const double maxHP = attacker->maxHP(), maxCP = attacker->maxCP();
    const Value buffs = attacker->getBattleBuff(), debuffs = attacker->getBattleDebuff();
    const auto amountOf = [](const Value& effect) {
        return CharacterBase::isActive(effect) ? effect["amount"].toNumber() : 0;
    };
    // Bonuses are shares of the maximum, but the pet's reduction is a share of the usual gain. If
    // usual were 200 of a maximum of 1000, a bonus of 10 would add 100, and a reduction of 50
    // would take away 100.
    const double usual = maxCP * BattleData::CHAKRA_RECOVER_CHARGE;
    double hp = 0, cp = shareOf(usual, 100);
    cp += shareOf(maxCP, amountOf(buffs[BloodlineData::EFFECT_EXTRA_CHARGE_RECOVER]));
    cp += shareOf(maxCP, amountOf(buffs[BattleData::EFFECT_EXTRA_CP_RECOVER]));
    cp -= shareOf(usual, amountOf(debuffs[BattleData::EFFECT_PET_REDUCE_CHARGE]));
    for (const Value* gear : {&attackerBackItem, &attackerAccessory})
        for (const Value& effect : (*gear)["effect"]) {
            if (effect["type"].toString() == BattleData::EFFECT_CHARGE_CP_BONUS)
                cp += shareOf(maxCP, effect["amount"].toNumber());
            else if (effect["type"].toString() == BattleData::EFFECT_CHARGE_RECOVER_HP)
                hp += shareOf(maxHP, effect["amount"].toNumber());
        }

    if (hp > 0) {
        attacker->updateHP(wrapToInt32(hp));
        action.set(Key::restoreHp, wrapToInt32(hp));
    }
    attacker->updateCP(wrapToInt32(cp));
    action.set(Key::cpRestore, wrapToInt32(cp));
}

void ActionResolution::useSkill(Value action)
{
    static const QStringList forAllCp{BattleData::EFFECT_ALL_CP_DODGE_BONUS, BattleData::EFFECT_ALL_CP_DRAIN_HP,
                                      BattleData::EFFECT_ALL_CP_BLIND, BattleData::EFFECT_ALL_CP_GUARD_RESIST,
                                      BattleData::EFFECT_ALL_CP_HEAL};

    if (the<Mission>().curMissionID == "msn0")
        ++the<BattleFlags>().tutorialMsnStep;
    // The HP is reckoned from the cost the record holds now, before an all-CP skill replaces that
    // cost below.
    for (const Value& effect : attackerWeapon["effect"])
        if (effect["type"].toString() == BattleData::EFFECT_CP_CONSUME_TO_HP)
            addTo(action, Key::attackerRestoreHp, shareOf(action[Key::cp].toNumber(), effect["amount"].toNumber()));

    const Value skill = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()];
    const QString element = skill["type"].toString();
    // The guard is only gathered here and takes hold in applyEffects. skill251 itself is left out,
    // so casting it again while its buff lasts gives no guard.
    if (attacker->isBattleBuffActive(BattleData::SKILL_251) && element == SkillData::TYPE_EARTH &&
        skill["id"].toString() != "skill251")
        appendTo(action, Key::attackerBuff, effectEntry(BattleData::EFFECT_COMPLETE_GUARD, 2, 0));
    // Unlike the guard above, this stun isn't gathered: the defender has it before hitTarget looks
    // at the dodge. A skill used on oneself doesn't stun its user.
    if (attacker->isBattleBuffActive(BattleData::SKILL_302) && element == SkillData::TYPE_LIGHTNING &&
        defender != attacker)
        defender->setBattleDebuff(effectEntry(BattleData::EFFECT_STUN, 2, 0));

    // Such a skill costs whatever CP is left: with 340, the record's cp becomes 340, and that is
    // what is paid below.
    if (forAllCp.contains(skill["effect"]["type"].toString()))
        action.set(Key::cp, attacker->cp());
    attacker->updateCP(-action[Key::cp].toInt());
}

// One heals and one strikes, like other actions.
void ActionResolution::useClassSkill(Value action)
{
    const QString type = action[Key::effect]["type"].toString();
    // Clearing comes before applyEffects, so debuffs gathered for the attacker during this action
    // are not wiped out by it.
    if (type == BattleData::SKILL_2001)
        attacker->clearAllDebuff();
    if (type == BattleData::SKILL_2001 || type == BattleData::SKILL_2003)
        appendTo(action, Key::attackerBuff, action[Key::effect]);
}

void ActionResolution::useItem(Value action)
{
    the<ItemUse>().use(action);
}

void ActionResolution::useTalent(Value action)
{
    // While this buff is active, talents cost no CP.
    if (!attacker->isBattleBuffActive(BattleData::EFFECT_EXCITATION_CP))
        attacker->updateCP(-action[Key::cp].toInt());
}

void ActionResolution::useSageSkill(Value action)
{
    attacker->updateSP(-action[Key::sp].toInt());
}

// ---- The chosen defender.

// Talents and sage skills weigh a dodge themselves: what they do for their user comes all the same.
void ActionResolution::hitTarget(Value action)
{
    if (action[Key::action].toString() == "bloodline")
        the<EffectTriggers>().checkBloodlineEffect();
    else if (action[Key::action].toString() == "senjutsu")
        the<EffectTriggers>().checkSenjutsuEffect();
    if (action[Key::dodge].toBool())
        return;
    // Gear acts after the action's own effects have landed, and neither happens on a dodge.
    the<ActionEffects>().land(action);
    the<GearOnHit>().act(action);
}

void ActionResolution::healTarget(Value action)
{
    // The heal for the whole side skips the water and critical bonuses below.
    if (action[Key::effect]["type"].toString() == BattleData::SKILL_2000)
        return healSide(action);
    if (action[Key::heal].isNone())
        return;
    // Water adds its value in percent: a heal of 200 with water 15 becomes 230. A critical with a
    // bonus of 1.5 then makes it 345.
    int heal = shareOf(action[Key::heal].toNumber(), 100.0 + attacker->getData(DBCharacterData::WATER).toInt());
    if (action[Key::critical].toBool())
        heal = shareOf(heal, attacker->criticalBonus() * 100);
    // Nobody heals an opponent. From here on, this is all about the user.
    if (defender->side != attacker->side) {
        defender = attacker;
        // With this target, damageTarget falls back to the defender alone, who is now the user.
        action.set(Key::target, "self");
    }
    // The record keeps what updateHP returns, not the amount asked for.
    action.set(Key::heal, the<EffectRules>().updateHP(defender, heal));
}

// Up to level 60 the heal is 1000, and each level above adds 70: level 75 gives 1000 + 15 * 70 =
// 2050. Pets are not in characterArr and get nothing.
void ActionResolution::healSide(Value action)
{
    const int heal = 1000 + std::max(0, int(attacker->getLevel()) - 60) * 70;
    Value healed = Value::list();
    for (const FighterPtr& fighter : processor.characterArr)
        if (fighter->side == attacker->side)
            healed.push(Value::record(
                {{"target", fighter->getCharacterId()}, {"heal", the<EffectRules>().updateHP(fighter, heal)}}));
    action.set(Key::healTarget, healed);
}

// A target word that isn't listed, such as "self", or none at all leaves just the defender.
void ActionResolution::damageTarget(Value action)
{
    const QString area = action[Key::target].toString();
    std::vector<FighterPtr> targets{defender};
    if (area == "all" || area == "allEnemy")
        targets = opponents();
    else if (area == "map" || area == "friendly")
        targets = processor.characterArr;
    // This thins out a copy, so the processor's own list stays whole. The attacker is on its own
    // side and remains a target.
    if (area == "friendly")
        std::erase_if(targets, [this](const FighterPtr& fighter) { return fighter->side != attacker->side; });
    the<DamageProcessing>().processDamage(targets);

    // Several fighters may have been hit, but the action's dmg speaks for the main defender. If
    // that fighter has no entry, or one without dmg, the old value stays.
    for (const Value& blow : action[Key::dmgArr])
        if (blow["characterId"].toInt() == defender->getCharacterId()) {
            if (!blow[Key::dmg].isNone())
                action.set(Key::dmg, blow[Key::dmg]);
            return;
        }
}

// ---- What it comes to.

void ActionResolution::suffer(Value action)
{
    static const QStringList effortless{"dodge", "pass", "charge"};
    if (effortless.contains(action[Key::action].toString()) ||
        !attacker->isBattleDebuffActive(BattleData::EFFECT_CUBE_ILLUSION))
        return;
    // The illusion costs 3 percent of each maximum: 60 HP for a fighter with 2000. It is only
    // gathered here, and applySums takes it.
    addTo(action, Key::attackerDamageHp, shareOf(attacker->maxHP(), 3));
    addTo(action, Key::attackerDamageCp, shareOf(attacker->maxCP(), 3));
}

// After a plain attack, even one that was dodged.
void ActionResolution::regenerate(Value action)
{
    const QString kind = action[Key::action].toString();
    // This range test relies on the numeric order of the types: one added between these two would
    // regenerate as well.
    const bool isCharacter =
        attacker->type >= CharacterBase::TYPE_CHARACTER && attacker->type <= CharacterBase::TYPE_PVPCHARACTER;
    if (isCharacter && (kind == "attack" || kind == BattleData::WEAPON_ATTACK))
        addTo(action, Key::attackerRestoreCp,
              shareOf(attacker->maxCP(), BattleData::CHAKRA_NATURAL_REGENERATION * 100));
}

// An illusion that was turned back strikes its caster, as if the defender had cast it.
void ActionResolution::turnBack(Value action)
{
    const Value illusion = action[Key::reflectEffect];
    if (illusion.isNone() || action[Key::dodge].toBool())
        return;
    // A fresh record keeps the reflected effects apart from the action's own lists and sums, which
    // have been applied already and must not count twice.
    Value own = Value::record({{Key::effect, illusion}, {Key::stun, true}});
    // The rules called below read attacker and defender, so the roles change for them and must be
    // changed back before returning.
    std::swap(attacker, defender);
    Blow blow{.target = defender, .action = own, .entry = damageEntry(*defender)};
    the<ActionEffects>().land(own);
    the<OnHitEffects>().land(blow);
    // CP loss from the on-hit effects is noted in the blow's entry, which applySums doesn't read,
    // so it is moved to the sum.
    addTo(own, Key::defenderDamageCp, blow.entry[Key::defenderDamageCp].toInt());
    applyEffects(own);
    applySums(own);
    std::swap(attacker, defender);
    action.set(Key::reflectEffect, own[Key::effect]);
}

void ActionResolution::applyEffects(Value action)
{
    // If the user is its own defender, both rows reach the same fighter, the attacker's lists
    // first.
    for (const auto& [fighter, buffs, debuffs] : {std::tuple{attacker, Key::attackerBuff, Key::attackerDebuff},
                                                  {defender, Key::defenderBuff, Key::defenderDebuff}}) {
        for (const Value& buff : action[buffs])
            fighter->setBattleBuff(buff);
        for (const Value& debuff : action[debuffs])
            the<EffectRules>().setDebuff(fighter, debuff);
    }
}

// Rows run from top to bottom, so for each side restoring comes before damage. Sums are kept above
// 0 and the sign makes them a loss: attackerDamageHp 60 becomes updateHP with -60.
void ActionResolution::applySums(Value action)
{
    static constexpr struct {
        Key::Key sum;
        bool isAttackers, isHp;
        int sign;
    } sums[] = {
        {Key::attackerRestoreHp, true, true, 1},  {Key::attackerRestoreCp, true, false, 1},
        {Key::attackerDamageHp, true, true, -1},  {Key::attackerDamageCp, true, false, -1},
        {Key::defenderRestoreHp, false, true, 1}, {Key::defenderRestoreCp, false, false, 1},
        {Key::defenderDamageHp, false, true, -1}, {Key::defenderDamageCp, false, false, -1},
    };
    for (const auto& [sum, isAttackers, isHp, sign] : sums) {
        const int amount = action[sum].toInt();
        const FighterPtr& fighter = isAttackers ? attacker : defender;
        // Sums that are missing or 0 end here, as do negative ones.
        if (amount <= 0)
            continue;
        if (isHp)
            action.set(sum, the<EffectRules>().updateHP(fighter, sign * amount));
        else
            fighter->updateCP(sign * amount, !isAttackers, attacker);
    }
}

} // namespace legacy
