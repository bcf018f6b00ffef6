#pragma once

#include "legacy/client/base/CharacterBase.h"
#include "platform/data/Numbers.h"

namespace legacy {

// The fields of a fighter's action: one record that the fighter, the rules and the battle screen share, from its
// command to the end of its playback. The command says what is to be done, the rules add what comes of it, the screen
// plays it back. What nobody wrote is missing, and counts as 0, as false or as nothing.
//
// A change of HP is signed: damage is below 0.
struct BattleAction {
    using Key = const char*;

    // ---- The command.
    static constexpr Key action = "action"; // "weapon_attack", "skill" …, or the debuff that takes the turn
    static constexpr Key skillId = "skillId", item = "item", animation = "animation", posType = "posType";
    static constexpr Key BLSKILLID = "BLSKILLID", BLTYPE = "BLTYPE"; // of a talent
    static constexpr Key SENSKILLID = "SENSKILLID", SENTYPE = "SENTYPE";
    static constexpr Key dmg = "dmg"; // above 0 until the blow has landed, then the main defender's change of HP
    static constexpr Key heal = "heal";
    static constexpr Key cp = "cp", sp = "sp", selfhit = "selfhit"; // what it costs
    static constexpr Key withoutCP = "withoutCP";                   // the weapon paid
    static constexpr Key effect = "effect"; // {type, duration, amount}; of talents and sage skills a `SkillLevel`
    static constexpr Key skill_hit_chance = "skill_hit_chance";
    static constexpr Key target = "target"; // "allEnemy" and "all": the other side, "friendly", "map": all, "self"
    static constexpr Key targetId = "targetId", targetType = "targetType";
    static constexpr Key noCooldown = "noCooldown";
    static constexpr Key duration = "duration", debuffOverride = "debuffOverride"; // of a forced action

    // ---- What came of it.
    static constexpr Key dodge = "dodge", critical = "critical";
    static constexpr Key stun = "stun"; // whether one may take hold
    static constexpr Key rebound = "rebound";
    static constexpr Key reboundDamage = "reboundDamage"; // a percentage, and after the blow the attacker's loss
    static constexpr Key reflectEffect = "reflectEffect", reactiveEffect = "reactiveEffect";
    static constexpr Key copyJutsu = "copyJutsu", stealSkillId = "stealSkillId"; // for a turn that follows at once
    static constexpr Key feedback = "feedback"; // [{type, damage}]: what the attacker gets back
    static constexpr Key feedback_skipcheck = "feedback_skipcheck";
    static constexpr Key AttackerRandomSkillSlot = "AttackerRandomSkillSlot",
                         DefenderRandomSkillSlot = "DefenderRandomSkillSlot"; // 999: none
    static constexpr Key EFFECT_REACTIVE_DEBUFF_ATTACKER = "EFFECT_REACTIVE_DEBUFF_ATTACKER",
                         EFFECT_REACTIVE_DEBUFF_DEFENDER = "EFFECT_REACTIVE_DEBUFF_DEFENDER";
    static constexpr Key titan = "titan", titanstun = "titanstun", titanDamage = "titanDamage",
                         titanEffect = "titanEffect";
    static constexpr Key resurrectionObj = "resurrectionObj"; // {hp, cp, type} by character id
    static constexpr Key weapon_activated = "weapon_activated", backitem_activated = "backitem_activated";
    static constexpr Key removedEffectList = "removedEffectList"; // [{targetId, type}]
    static constexpr Key healTarget = "healTarget";               // [{target: a character id, heal}]
    static constexpr Key cpRestore = "cpRestore", restoreHp = "restoreHp", restoreCp = "restoreCp",
                         restorePetCp = "restorePetCp"; // of charging and items
    static constexpr Key clones = "clones"; // by character id, the dummy that takes the blow: {effectName, buffName}

    // ---- What the playback notes: how often it has struck, and where the titan will, as {x, y}.
    static constexpr Key hitNum = "hitNum", TitanattackPoint = "TitanattackPoint";

    // ---- Its sums: amounts above 0, gathered and then applied at the end.
    static constexpr Key attackerRestoreHp = "attackerRestoreHp", attackerRestoreCp = "attackerRestoreCp",
                         attackerDamageHp = "attackerDamageHp", attackerDamageCp = "attackerDamageCp",
                         attackerDamageSp = "attackerDamageSp", defenderRestoreHp = "defenderRestoreHp",
                         defenderRestoreCp = "defenderRestoreCp", defenderDamageHp = "defenderDamageHp",
                         defenderDamageCp = "defenderDamageCp";
    static constexpr Key sums[] = {attackerRestoreHp, attackerRestoreCp, attackerDamageHp,
                                   attackerDamageCp,  attackerDamageSp,  defenderRestoreHp,
                                   defenderRestoreCp, defenderDamageHp,  defenderDamageCp};

    // ---- Its lists: effects that are applied at the end, too, and a `damageEntry` for everyone who was hit.
    static constexpr Key attackerBuff = "attackerBuff", attackerDebuff = "attackerDebuff",
                         defenderBuff = "defenderBuff", defenderDebuff = "defenderDebuff", dmgArr = "dmgArr";
    static constexpr Key lists[] = {attackerBuff, attackerDebuff, defenderBuff, defenderDebuff, dmgArr};

    // ---- What talents and sage skills did at once, for the screen.
    static constexpr Key bl_attackerRestoreHp = "bl_attackerRestoreHp", bl_attackerRestoreCp = "bl_attackerRestoreCp",
                         bl_attackerDamageHp = "bl_attackerDamageHp", bl_attackerDamageCp = "bl_attackerDamageCp",
                         bl_defenderRestoreHp = "bl_defenderRestoreHp", bl_defenderRestoreCp = "bl_defenderRestoreCp",
                         bl_defenderDamageHp = "bl_defenderDamageHp", bl_defenderDamageCp = "bl_defenderDamageCp";
    static constexpr Key sen_attackerRestoreHp = "sen_attackerRestoreHp",
                         sen_attackerRestoreCp = "sen_attackerRestoreCp",
                         sen_attackerRestoreSp = "sen_attackerRestoreSp", sen_attackerDamageHp = "sen_attackerDamageHp",
                         sen_attackerDamageCp = "sen_attackerDamageCp", sen_attackerDamageSp = "sen_attackerDamageSp",
                         sen_defenderRestoreHp = "sen_defenderRestoreHp",
                         sen_defenderRestoreCp = "sen_defenderRestoreCp",
                         sen_defenderRestoreSp = "sen_defenderRestoreSp", sen_defenderDamageHp = "sen_defenderDamageHp",
                         sen_defenderDamageCp = "sen_defenderDamageCp", sen_defenderDamageSp = "sen_defenderDamageSp";
};

// An effect, as fighters take it. Many have no amount.
inline Value effectEntry(const QString& type, int duration, const Value& amount = {})
{
    Value entry = Value::record({{"type", type}, {"duration", duration}});
    return amount.isMissing() ? entry : entry.set("amount", amount);
}

// What the action does to one target. Its `dmg` comes with the blow, and stays missing if there is none.
Value damageEntry(const CharacterBase& target);

// To one of the sums.
inline void addTo(Value action, BattleAction::Key sum, int amount)
{
    action.set(sum, wrapToInt32(action[sum].toNumber() + amount));
}

// To one of the lists.
inline void appendTo(Value action, BattleAction::Key list, const Value& entry)
{
    if (!action[list].isList())
        action.set(list, Value::list());
    action[list].push(entry);
}

} // namespace legacy
