/*
 * Plays back one strike of an animation. The callback counts the hit on the action, shows what a
 * landed hit brings, runs the step that the table of kinds holds for this action, deals the damage
 * where the kind has any, and ends with pool changes and the menu. Healing has an entry point of
 * its own and isn't reached from the strike. The attacker and defender are references into the
 * battle, so a change of either there is seen here at once.
 */
#include "legacy/client/battle/HitPlayback.h"

#include "legacy/client/battle/DamagePlayback.h"
#include "legacy/client/battle/HitEffects.h"
#include "legacy/client/battle/PoolPlayback.h"
#include "legacy/client/battle/Threat.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/data/GameEvents.h"

namespace legacy {

// The action's name picks the row. Plain attacks need their rows although they show nothing,
// because an action without a row would never reach damageTarget. Where the third value is left
// out it is true; charge and item turn it off.
const HitPlayback::Kind HitPlayback::kinds[] = {
    {"attack", nullptr},
    {"skill", nullptr},
    {"event_action", nullptr},
    {"weapon_attack", &HitPlayback::showWeapon},
    {"class_skill", &HitPlayback::showClassSkill},
    {"special", &HitPlayback::showSpecialMove},
    {"bloodline", &HitPlayback::showTalent},
    {"senjutsu", &HitPlayback::showSageSkill},
    {"charge", &HitPlayback::showCharge, false},
    {"item", &HitPlayback::showItem, false},
};

void HitPlayback::attackHit_CB()
{
    // `attacker` refers to the battle's own field, so this copy keeps hold of the fighter who
    // struck even if the dispatch below changes that field.
    const FighterPtr striking = attacker;
    if (!striking) // the battle has ended under its animation
        return;
    // A held strike returns before it is counted, so the action is left as it was.
    if (the<Movies>().dispatchGameEvent(GameEvents::BATTLE_ATK_HIT)) // a mission's script holds it there
        return striking->pauseAnimation();
    striking->resumeAnimation();

    Value action = this->action();
    // Counted before the steps below, which are handed this action, so that they find the current
    // strike already included.
    action.set(Key::hitNum, action[Key::hitNum].toInt() + 1);
    // A dodge skips only this call. The kind's step and its damage run either way.
    if (isHit(action, defender))
        showLandedHit(action);
    for (const Kind& kind : kinds)
        if (action[Key::action] == kind.action) {
            if (kind.show)
                (this->*kind.show)(action);
            if (kind.doesDamage)
                damageTarget();
        }
    // These follow for every kind, also for those that do no damage.
    the<PoolPlayback>().checkBloodlineHpCpChange(action);
    the<PoolPlayback>().checkSenjutsuHpCpChange(action);
    showExtraRestores(action);
    the<MapMenu>().updateMenu();
}

void HitPlayback::showLandedHit(const Value& action)
{
    // Counted for each landed critical strike, so an action that strikes three times can add
    // three.
    if (action[Key::critical].toBool() && isPlayer(attacker))
        the<Achievement>().updateBattleStat(AchievementData::CRITICAL, 1);
    if (!action[Key::effect].isNone())
        the<HitEffects>().showEffect(action);
    // A reflected effect changes sides: the word rises over the defender, but the debuff goes to
    // the attacker. It is set only in a network battle.
    if (const Value reflected = action[Key::reflectEffect]; !reflected.isNone()) {
        showWord(defender, text(752));
        the<PoolPlayback>().checkReflectGenjutsu(reflected);
        if (battle.isNetwork())
            attacker->setBattleDebuff(reflected);
    }
    attacker->updateBattleFrame();
    defender->updateBattleFrame();
}

// The two kinds of battle bring these gains in different shapes. A network action lists rows of
// fighter, pool and amount, which are shown and then applied; a local one has a field for each
// side and pool, which is only shown.
void HitPlayback::showExtraRestores(const Value& action)
{
    const auto show = [&](const FighterPtr& fighter, const QString& pool, int amount) {
        showWord(fighter, '+' + QString::number(amount) + title(pool));
    };
    if (battle.isNetwork()) {
        for (const Value& gain : action["extraRestore"]) {
            const QString pool = gain["type"].toString();
            const FighterPtr fighter = battle.getCharacterById(gain["charId"].toInt());
            const int amount = gain["amount"].toInt();
            // One unusable row is passed over and the rest of the list still counts.
            if (!fighter || amount == 0 || !pools.contains(pool))
                continue;
            show(fighter, pool, amount);
            changePool(fighter, pool, amount);
        }
        return;
    }
    // The field's name is put together from side and pool: "attackerExtra" and "hp" give
    // "attackerExtraHp". This relies on pool names of two letters.
    for (const auto& [whose, fighter] :
         {std::pair{QString("attackerExtra"), attacker}, std::pair{QString("defenderExtra"), defender}})
        for (const QString& pool : pools)
            if (const int amount = action[whose + pool[0].toUpper() + pool[1]].toInt(); amount > 0)
                show(fighter, pool, amount);
}

// ---- Damage

void HitPlayback::damageTarget()
{
    Value action = this->action();
    for (const Value& entry : action[Key::dmgArr])
        the<DamagePlayback>().processDamage(entry);
    for (const Value& feedback : action[Key::feedback])
        showFeedback(feedback);

    // Taken before the action's effect is cleared further down.
    const Value effect = action[Key::effect];
    const bool changesCooldowns = effect["type"] == BattleData::EFFECT_MODIFY_COOLDOWN ||
                                  effect["type"] == BattleData::EFFECT_MDF_CD_N_ADD_ATTENTION;
    if (battle.isNetwork() && changesCooldowns) {
        addSkillCoolDown(effect, action);
        // Besides the rows of changed cooldowns, the effect may set one for the skill that the
        // attacker has just used. Zero leaves that cooldown alone.
        if (const double turns = effect["skillCooldown"].toNumber(); turns != 0)
            attacker->setBattleSkillCooldown(action[Key::skillId].toString(), turns);
    }
    // Of these six, only attackerRestoreHp rises in the healing style.
    showPoolChanges(attacker, action,
                    {Key::attackerRestoreHp, Key::attackerRestoreCp, "attackerRestoreSp", Key::attackerDamageHp,
                     Key::attackerDamageCp, Key::attackerDamageSp},
                    Timeline::HEAL);
    if (battle.isNetwork()) { // the action's further hits bring only damage
        action.set(Key::effect, nullptr);
        action.set(Key::feedback, nullptr);
    }
    attacker->updateBattleFrame();
}

// The attacker has its blow back; it has lost the HP already.
void HitPlayback::showFeedback(const Value& feedback)
{
    // No row has a deed or a condition, so these words are shown in both kinds of battle and
    // change nothing.
    static constexpr PlayedEffect answers[] = {
        {BattleData::EFFECT_REACTIVE_FORCE, "{533}|-{whole damage}{HP}"},
        {BattleData::EFFECT_BERSERKER_MODE, "{599}|-{whole damage}{HP}"},
        {BloodlineData::EFFECT_PASSIVE_STUN, "{1870}"},
        {BloodlineData::EFFECT_CPDMG_STUN, "{1870}"},
        {BloodlineData::EFFECT_CPDMG, "{1869} -{damage}HP"},
    };
    if (feedback["resisted"].toBool())
        sayResisted(attacker);
    // The attacker stands as the target here, so the words rise over it and not over the defender.
    play(answers, {attacker, defender, feedback});
}

// ---- Heals

void HitPlayback::healTarget()
{
    const Value action = this->action();
    // HP changes before the frame is updated, so that the frame can show the new value.
    const auto show = [&](const FighterPtr& fighter, int amount) {
        if (battle.isNetwork())
            fighter->updateHP(amount);
        fighter->updateBattleFrame();
        fighter->showOverheadNumber(Timeline::HEAL, QString::number(amount));
    };
    // A list names its own fighters and ends the matter: the single heal, the change of defender
    // and the threat below are all left out. Rows whose fighter isn't found are skipped.
    if (const Value healed = action[Key::healTarget]; healed.isList()) {
        for (const Value& row : healed)
            if (const FighterPtr fighter = battle.getCharacterById(row["target"].toInt()))
                show(fighter, row["heal"].toInt());
        return;
    }
    if (action[Key::heal].isNone())
        return;
    // Has to come before the heal is shown, which goes to whoever is the defender by then.
    if (action[Key::target] == "self")
        battle.setDefender(attacker); // for the rest of the action
    the<Threat>().sethealThreat(action[Key::heal].toInt());
    show(defender, action[Key::heal].toInt());
}

} // namespace legacy
