/*
 * Lets buffs held by either fighter answer an action with debuffs. reactiveBufforDebuffTarget runs
 * react twice, first for the attacker's buffs, which strike the defender, then for the defender's,
 * which strike the attacker. react rolls each matching buff, parses its requirement into a
 * Reaction, asks comes whether the action provokes it, then sets the debuff and reports it. Both
 * reports are stored in the action that is returned, so the caller can see what was given.
 */
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/battle/rules/action/TalentEffects.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// Talents may leave a buff that gives debuffs away: to the defender whenever the fighter acts, or to the attacker
// whenever it is struck.

// Such a buff tells in its requirement what it gives, "stun|2|1|0|100|100||fire,wind": a debuff's type, duration,
// target, amount, chances and requirement, and the kinds of skills on which it reacts, if not on every blow.
struct EffectTriggers::Reaction {
    explicit Reaction(const QString& text)
    {
        // QStringList::value gives an empty string for a place that isn't there, so a short
        // requirement is read without running past its end.
        const QStringList fields = text.split('|');
        const auto number = [&](int place) { return Value(fields.value(place)).toInt(); };
        debuff = Value::record({{"type", fields.value(0)},
                                {"duration", number(1)},
                                {"target", number(2)},
                                {"amount", number(3)},
                                {"chancetohit", number(4)},
                                {"chancetoeffect", number(5)},
                                {"requirement", fields.value(6)}});
        // A text of up to two characters counts as no list. skillTypes then stays empty, which
        // comes takes to mean every blow; "fire,wind" gives two kinds.
        if (fields.value(7).size() > 2)
            skillTypes = fields[7].split(',');
    }

    Value debuff;
    QStringList skillTypes;
};

Value EffectTriggers::reactiveBufforDebuffTarget(const Value& given)
{
    Value action = given;
    const Value received = react(action, true);
    action.set(Key::EFFECT_REACTIVE_DEBUFF_DEFENDER, received);
    action.set(Key::EFFECT_REACTIVE_DEBUFF_ATTACKER, react(action, false));
    // A debuff that changes HP or CP is also applied at once. This is done for the defender's
    // report, not for the attacker's.
    for (const Value& entry : received)
        if (entry["Effect"]["type"].toString() == BloodlineData::EFFECT_UPDATE_HP_CP)
            the<TalentEffects>().updateHpAndCp(entry["Effect"], action);
    return action;
}

Value EffectTriggers::react(const Value& action, bool toDefender)
{
    // The holder owns the buff and the target gets the debuff. The two swap with toDefender, and
    // so does the effect name looked for.
    const FighterPtr &holder = toDefender ? attacker : defender, &target = toDefender ? defender : attacker;
    const char* name =
        toDefender ? BloodlineData::EFFECT_REACTIVE_DEBUFF_DEFENDER : BloodlineData::EFFECT_REACTIVE_DEBUFF_ATTACKER;
    Value report = Value::list();
    for (const auto& [key, buff] : CharacterBase::chanceEffects(holder->getBattleBuff())) {
        if (CharacterBase::effectName(key) != name)
            continue;
        // The keys have the form "name.skill": effectName yields the first part for the comparison
        // above, and section takes the skill after the first dot.
        const QString skill = key.section('.', 1, 1), requirement = buff["requirement"].toString();
        const double bonus = toDefender && skill.contains("skill1034") ? GetShadowCaptureBonus() : 0;
        // The chance comes from the buff itself. The two chances inside the requirement are merely
        // carried along in the debuff. The roll is made before the requirement and the action are
        // looked at, so it is used up even when nothing comes of it.
        if (!succeeds(buff["chancetoeffect"].toInt() + bonus) || requirement.isEmpty())
            continue;
        const Reaction reaction(requirement);
        if (!comes(reaction, action, toDefender))
            continue;
        target->setBattleDebuff(reaction.debuff);
        report.push(
            Value::record({{"Effect", reaction.debuff}, {"BLSkillID", skill}, {"charId", defender->getCharacterId()}}));
    }
    return report;
}

bool EffectTriggers::comes(const Reaction& reaction, const Value& action, bool toDefender) const
{
    static const QStringList blows{BattleData::ACTION_SKILL, BattleData::WEAPON_ATTACK, "bloodline", "attack"};
    const QString kind = action[Key::action].toString();
    // With no kinds named, the action must be one of the blows. The attacker's buff also needs at
    // least one blow with damage other than 0, while the defender's reacts even if it lost
    // nothing.
    if (reaction.skillTypes.isEmpty()) {
        const Value struck = action[Key::dmgArr];
        const bool hurt =
            std::any_of(struck.begin(), struck.end(), [](const Value& blow) { return blow[Key::dmg].toInt() != 0; });
        return blows.contains(kind) && (hurt || !toDefender);
    }

    // Other actions than skills get an empty record here, hence an empty type, and so never
    // provoke a reaction that names its kinds.
    const Value skill =
        kind == BattleData::ACTION_SKILL ? the<GameTables>().SKILL_DATA[action[Key::skillId].toString()] : Value();
    const QString type = skill["type"].toString();
    if (type.isEmpty() || !reaction.skillTypes.contains(type))
        return false;
    const bool strikes = skill["damage"].toNumber() > 0;
    if (!toDefender)
        return strikes;
    // For the attacker's buff, a damaging skill counts unless its effect is healing. A skill
    // without damage counts only if the fighter aims at itself and the debuff has TARGET_SELF.
    return strikes ? skill["effect"]["type"].toString() != BattleData::EFFECT_HEAL
                   : defender == attacker && reaction.debuff["target"].toInt() == BloodlineData::TARGET_SELF;
}

double EffectTriggers::GetShadowCaptureBonus() const
{
    static constexpr struct {
        const char* skill;
        double byLevel[10];
    } bonuses[] = {{"1011", {1, 1.5, 2, 3, 4, 5, 6, 7, 8.5, 10}}, {"1012", {1, 2, 2, 3, 4.2, 5.6, 6, 7, 8.5, 10}}};
    // Percentage points, added to the buff's own chance in react. Level 3 of "1011" gives 2 and
    // level 5 of "1012" gives 4.2, so both together turn a chance of 20 into 26.2. Levels outside
    // 1 to 10 add nothing, which also keeps the index within byLevel.
    double bonus = 0;
    for (const Value& learned : attacker->getData(DBCharacterData::BLOODLINE_SKILL))
        for (const auto& [skill, byLevel] : bonuses)
            if (const int level = learned["level"].toInt();
                learned["skill_id"].toString() == skill && level >= 1 && level <= int(std::size(byLevel)))
                bonus += byLevel[level - 1];
    return bonus;
}

} // namespace legacy
