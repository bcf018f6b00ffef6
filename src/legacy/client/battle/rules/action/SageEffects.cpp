/*
 * Carries out the instant effects of sage skills by looking up the effect's type in a table and
 * running the method beside it. Changes of HP, CP and SP are made on the fighters at once, while
 * the figures to show go onto the action or, for SP and absorbed HP, onto the fighter itself. Both
 * ways of winning SP end in gainSp, which pays the attacker. An effect of a type that the table
 * lacks does nothing.
 */
#include "legacy/client/battle/rules/action/SageEffects.h"

#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// Pairs a type of effect with its method; all of them share one signature so that they fit the
// table, even those that ignore the action.
struct SageEffects::Instant {
    const char* effect;
    void (SageEffects::*act)(const Value& effect, Value action);
};

void SageEffects::SetSenjutsuInstantEffect(const Value& effect, Value action)
{
    static constexpr Instant instants[] = {
        {BattleData::EFFECT_SENJUTSU_RECOVER_HP_CP, &SageEffects::restoreHpAndCp},
        {SenjutsuData::EFFECT_SS_BURN_CP_HP, &SageEffects::burnHpAndCp},
        {BattleData::EFFECT_LOSS_HP_DMG_BONUS, &SageEffects::strikeTheWounded},
        {BattleData::EFFECT_DAMAGE_SHIELD, &SageEffects::raiseShield},
        {BattleData::EFFECT_DRAIN_MAX_SP, &SageEffects::drainSp},
        {SenjutsuData::EFFECT_SS_JUSTU_STEAL, &SageEffects::stealSkill},
        {SenjutsuData::EFFECT_SS_ABSORB_HPTOSP, &SageEffects::turnHpIntoSp},
    };
    for (const Instant& instant : instants)
        if (effect["type"].toString() == instant.effect)
            (this->*instant.act)(effect, action);
}

void SageEffects::restoreHpAndCp(const Value& effect, Value action)
{
    // The bonus is 15 percentage points, not 15 percent of the amount: 10 becomes 25, which is 250
    // of 1000 max HP.
    const double percent =
        effect["amount"].toNumber() + (attacker->isBattleBuffActive(SenjutsuData::EFFECT_SENNIN_MODE) ? 15 : 0);
    const int hp = cutShareOf(attacker->maxHP(), percent), cp = cutShareOf(attacker->maxCP(), percent);
    attacker->updateHP(hp);
    attacker->updateCP(cp);
    addTo(action, Key::sen_attackerRestoreHp, hp);
    addTo(action, Key::sen_attackerRestoreCp, cp);
}

// The slow lose twice as much as it says.
void SageEffects::burnHpAndCp(const Value& effect, Value action)
{
    const int times = defender->isBattleDebuffActive(SenjutsuData::EFFECT_SS_AGILITY_CHANGE) ? 2 : 1;
    const double percent = effect["amount"].toNumber(), maxHP = defender->maxHP(), maxCP = defender->maxCP();
    defender->updateHP(-cutShareOf(maxHP, percent * times));
    defender->updateCP(-cutShareOf(maxCP, percent * times));
    action.set(Key::sen_defenderDamageHp, -cutShareOf(maxHP, percent));
    action.set(Key::sen_defenderDamageCp, -cutShareOf(maxCP, percent));
}

void SageEffects::strikeTheWounded(const Value& effect, Value action)
{
    // With 400 of 1000 HP left and an amount of 20, 600 are lost and the damage grows by 120. An
    // action without damage gets none from this.
    const double lost = double(defender->maxHP()) - defender->hp();
    if (!action[Key::dmg].isNone())
        action.set(Key::dmg, action[Key::dmg].toNumber() + lost * effect["amount"].toNumber() / 100);
}

void SageEffects::raiseShield(const Value& effect, Value /*action*/)
{
    // Replaces what is left of an earlier shield instead of adding to it. Defences::spendShield
    // uses it up.
    attacker->damageShield = effect["amount"].toInt();
}

void SageEffects::gainSp(int amount)
{
    attacker->setRestoreSp(amount);
    attacker->updateSP(amount);
}

void SageEffects::drainSp(const Value& effect, Value action)
{
    // Stays empty for any other target, and then the attacker gains 0.
    std::vector<FighterPtr> targets;
    if (effect["target"].toInt() == SenjutsuData::TARGET_ENEMY)
        targets = {defender};
    else if (effect["target"].toInt() == SenjutsuData::TARGET_ENEMY_ALL) {
        targets = opponents();
        action.set(Key::target, "allEnemy");
    }
    double drained = 0;
    for (const FighterPtr& fighter : targets) {
        // A share of the maximum, whatever SP the fighter has left, and so is the attacker's gain.
        const int share = cutShareOf(fighter->maxSP(), effect["amount"].toNumber());
        fighter->setDamageSp(-share);
        fighter->updateSP(-share);
        drained += share;
    }
    // Half of the whole sum: opponents with 100 and 200 max SP lose 10 and 20 at 10 percent, and
    // the attacker gains 15.
    gainSp(wrapToInt32(drained / 2));
}

// For a turn that follows at once.
void SageEffects::stealSkill(const Value& effect, Value action)
{
    // Relies on the character types having consecutive values between these two bounds.
    const bool isCharacter =
        defender->type >= CharacterBase::TYPE_CHARACTER && defender->type <= CharacterBase::TYPE_PVPCHARACTER;
    const Value skills = defender->getSkillListArr();
    // An empty list must end here, since the draw below would otherwise run from 0 to -1.
    if (!isCharacter || skills.isEmpty())
        return;
    const QString id = skills[NumberUtil::randomInt(0, skills.size() - 1)].toString();
    action.set(Key::stealSkillId, id);
    // The defender has to wait for the skill that was taken; the action only carries its id.
    defender->setBattleSkillCooldown(id, effect["amount"].toNumber());
}

// Its percentage is in an odd place.
void SageEffects::turnHpIntoSp(const Value& effect, Value /*action*/)
{
    const int absorbed = cutShareOf(defender->maxHP(), effect["chancetoeffect"].toNumber());
    defender->setDamageHp(-absorbed);
    defender->updateHP(-absorbed);
    // Whole-number division drops an odd half: 25 HP give 12 SP.
    gainSp(absorbed / 2);
}

} // namespace legacy
