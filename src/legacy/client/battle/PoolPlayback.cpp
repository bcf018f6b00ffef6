/*
 * Shows the pool gains and losses an action carries beside its main damage. The methods hand a
 * record and a list of its keys to showPoolChanges, first for the attacker and then for the
 * defender, so the key lists decide whose pool a number belongs to. The sage variant also empties
 * amounts stored on the fighters themselves, and the illusion variant ends by playing a table of
 * words and deeds.
 */
#include "legacy/client/battle/PoolPlayback.h"

#include "legacy/client/data/BattleData.h"

namespace legacy {

void PoolPlayback::checkBloodlineHpCpChange(const Value& action)
{
    showPoolChanges(
        attacker, action,
        {Key::bl_attackerRestoreHp, Key::bl_attackerRestoreCp, Key::bl_attackerDamageHp, Key::bl_attackerDamageCp});
    showPoolChanges(
        defender, action,
        {Key::bl_defenderRestoreHp, Key::bl_defenderRestoreCp, Key::bl_defenderDamageHp, Key::bl_defenderDamageCp});
}

void PoolPlayback::checkSenjutsuHpCpChange(const Value& action)
{
    showPoolChanges(attacker, action,
                    {Key::sen_attackerRestoreHp, Key::sen_attackerRestoreCp, Key::sen_attackerRestoreSp,
                     Key::sen_attackerDamageHp, Key::sen_attackerDamageCp, Key::sen_attackerDamageSp});
    showPoolChanges(defender, action,
                    {Key::sen_defenderRestoreHp, Key::sen_defenderRestoreCp, Key::sen_defenderDamageHp,
                     Key::sen_defenderDamageCp, Key::sen_defenderDamageSp, Key::sen_defenderRestoreSp});

    using Waiting = DBCharacterData;
    // These amounts wait in the fighters' own data, so the whole list is walked, not just the two
    // in the action. A field goes back to 0 once showPoolChange answers true, or the next action
    // would show it again; on false it stays as it was.
    for (const FighterPtr& fighter : battle.characterArr)
        for (const char* field : {Waiting::RESTORE_HP, Waiting::RESTORE_CP, Waiting::RESTORE_SP, Waiting::DAMAGE_HP,
                                  Waiting::DAMAGE_CP, Waiting::DAMAGE_SP})
            if (showPoolChange(fighter, field, fighter->getData(field).toInt()))
                fighter->updateData(field, 0);
}

void PoolPlayback::checkReflectGenjutsu(const Value& effect)
{
    using namespace deeds;
    static constexpr PlayedEffect reflected[] = {
        {BattleData::EFFECT_PROFUSION_OF_GHOSTS, "{744}", slowSkills},
        {BattleData::EFFECT_CALM_TARGET, "{737}", clearBuffs},
        {BattleData::EFFECT_SILVER_CHAIN_BUNDLE, "{676}", debuff},
        {BattleData::SKILL_336, "{349}0|@{350}0"},
        {BattleData::EFFECT_INTERNAL_INJURY_DARKNESS, "{877}|{799}", clearBuffs, debuff},
        {BattleData::EFFECT_CLEARBUFF_DAMAGEREDUCTION, "{737}|{801}", debuff, clearBuffs},
        {BattleData::EFFECT_CHAOS, "", debuff},
    };
    // The illusion came back, so it is the attacker who may resist it. If he does, neither the
    // pool changes nor the table's deeds follow.
    if (checkResisted(effect["resisted"], attacker))
        return sayResisted(attacker);
    showPoolChanges(attacker, effect,
                    {"attackerDamageCp", "attackerRestoreCp", "attackerDamageHp", "attackerRestoreHp"});
    showPoolChanges(defender, effect,
                    {"defenderDamageCp", "defenderRestoreCp", "defenderDamageHp", "defenderRestoreHp"});
    play(reflected, {attacker, defender, effect});
}

} // namespace legacy
