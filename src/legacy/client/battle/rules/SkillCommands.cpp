/*
 * Turns a command to use a skill into the action record that the attacker will carry out, or calls
 * pass() instead. useSkill works out the price first, from the attacker's effects and then the
 * weapon, and gives up before touching the attacker if the skill is unknown, cooling down, too
 * dear or barred. It then fills one record in steps: prepareEffect adds healing, damage and
 * self-inflicted harm, and strikeItself takes that harm off. The helpers get the record by value
 * yet share it with the caller, so one reads what another has set. The CP price is merely noted in
 * the action, while the HP price is paid here.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/Commands.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// A copied or stolen skill, which has `noCooldown`, is used whether it is ready or not, and stays as ready as it was.
void Commands::useSkill(const Value& command)
{
    const Value skill = the<GameTables>().SKILL_DATA[command[Key::skillId].toString()];
    const bool heedsCooldown = !command[Key::noCooldown].toBool();
    if (skill.isNone() || (heedsCooldown && attacker->isBattleSkillCooldown(skill["id"].toString())))
        return pass();
    // Asked once and kept, because a weapon's chance to make the skill free is rolled inside; a
    // second call could give another answer.
    const Cost cost = costOf(skill);
    if (int(attacker->cp()) < cost.cpRequire || isBarred(skill))
        return pass();

    // prepareEffect reads the effect back out of this record, and healMember the CP, so both must
    // be in it before they run.
    Value action = Value::record({{Key::action, BattleData::ACTION_SKILL},
                                  {Key::skillId, skill["id"]},
                                  {Key::posType, skill["posType"]},
                                  {Key::cp, cost.cpRequire},
                                  {Key::effect, effectOf(skill["effect"])}});
    // These two can't change places: prepareEffect sets selfhit, which strikeItself adds to and
    // then takes off. It also means that damage and shares of HP are reckoned from what the
    // attacker has before paying.
    prepareEffect(action, skill);
    strikeItself(action, skill);
    if (heedsCooldown)
        attacker->setSkillCooldown(skill);

    // Comes after prepareEffect, so that a skill on oneself overrules the defender chosen there. A
    // value outside these three leaves both the defender and the action's target alone.
    switch (skill["target"].toInt()) {
    case SkillData::TARGET_SELF: defender = attacker; break;
    case SkillData::TARGET_FRIENDLY: action.set(Key::target, "friendly"); break;
    case SkillData::TARGET_HOSTILE: action.set(Key::target, "allEnemy"); break;
    }
    // Marks a skill that a weapon's chance made free. A cost that an effect brought down to 0 goes
    // without the mark.
    if (cost.withoutCp)
        action.set(Key::withoutCP, true);
    attacker->setBattleAction(action);
}

bool Commands::isBarred(const Value& skill) const
{
    // The first group of effects stops ninjutsu alone; the block and the buff after it stop a
    // skill of whatever type.
    const bool isNinjutsu = SkillData::ALL_NINJUTSU_TYPES.contains(skill["type"].toString());
    return (isNinjutsu && isUnder({BattleData::EFFECT_BUNDLE, BattleData::SKILL_377, BattleData::EFFECT_MERIDIANS_SEAL,
                                   BattleData::EFFECT_ECSTATIC_SOUND})) ||
           isUnder({BloodlineData::EFFECT_MERIDIAN_BLOCK}) ||
           attacker->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF);
}

// ---- What it costs.

namespace {

// The cost becomes so many percent of what it was, in this order.
struct CostChange {
    const char *buff = nullptr, *debuff = nullptr; // one of the two
    int percent = 0;
    int perPoint = 0; // and for each point of the effect's amount
    bool wholePoints = false;
};
// Each row works on what the rows before it left. With the three fixed debuffs active, a cost of
// 100 becomes 140, then 280, then 1120. The first row makes it 0, and no later percentage can
// raise that again.
constexpr CostChange costChanges[] = {
    {.buff = BattleData::EFFECT_EXCITATION_CP, .percent = 0},
    {.buff = BattleData::EFFECT_REDUCE_CP_REQUIRE, .perPoint = 1, .wholePoints = true},
    {.debuff = BattleData::EFFECT_CUBE_ILLUSION, .percent = 140},
    {.buff = BattleData::EFFECT_PET_SAVE_CP, .percent = 100, .perPoint = -1},
    {.debuff = BloodlineData::EFFECT_EXTRA_CP_USE, .percent = 200},
    {.debuff = BattleData::SKILL_341, .percent = 100, .perPoint = 1},
    {.debuff = BattleData::EFFECT_TRANSFORM, .percent = 400},
};

} // namespace

// Starts from the skill's own CP, applies the rows whose effect is active on the attacker, and
// lets the weapon have the last word on the result.
Commands::Cost Commands::costOf(const Value& skill) const
{
    int cost = skill["cp"].toInt();
    for (const CostChange& change : costChanges) {
        const Value effect =
            change.buff ? attacker->getBattleBuff()[change.buff] : attacker->getBattleDebuff()[change.debuff];
        if (!CharacterBase::isActive(effect))
            continue;
        const Value amount = effect["amount"];
        const double points = change.wholePoints ? amount.toInt() : amount.toNumber();
        // An amount of 80 leaves 80 percent under EFFECT_REDUCE_CP_REQUIRE (0 + 1 * 80), but an
        // amount of 30 leaves 70 under EFFECT_PET_SAVE_CP (100 - 1 * 30).
        cost = shareOf(cost, change.percent + change.perPoint * points);
    }
    return checkWpnReduceCp(cost);
}

// A weapon makes skills cheaper, or now and then free.
Commands::Cost Commands::checkWpnReduceCp(int cost) const
{
    bool withoutCp = false;
    for (const Value& effect : attackerWeapon["effect"]) {
        if (effect["type"].toString() != BattleData::EFFECT_REDUCE_CP_REQUIRE)
            continue;
        // A positive amount is the percentage that remains, so 90 turns 200 into 180. An entry
        // without one is the other kind, which rolls its chance to make the skill free.
        if (const double percent = effect["amount"].toNumber(); percent > 0) {
            cost = shareOf(cost, percent);
            withoutCp = false;
        } else if (succeeds(effect["chance"].toNumber())) {
            cost = 0;
            withoutCp = true;
        }
    }
    return {cost, withoutCp};
}

// ---- What it will do.

void Commands::prepareEffect(Value action, const Value& skill)
{
    const Value effect = action[Key::effect];
    const QString type = effect["type"].toString();
    // Healing skills keep their strength in the damage field. They return early, so their action
    // has neither a hit chance nor damage.
    if (type == SkillData::EFFECT_TYPE_HEAL || type == BattleData::EFFECT_ALL_CP_HEAL) {
        action.set(Key::heal, type == SkillData::EFFECT_TYPE_HEAL ? Formula::randomizeValue(skill["damage"].toNumber())
                                                                  : int(attacker->maxHP()));
        defender = attacker;
        return;
    }
    if (type == BattleData::EFFECT_HEAL_MEMBER)
        return healMember(action);

    action.set(Key::skill_hit_chance, skill["skill_hit_chance"]);
    const bool costsHp = type == SkillData::EFFECT_HALFHP_DAMAGE_REDUCTION;
    // A share of the HP left, not of the maximum: 50 percent at 900 HP is 450. The 64-bit product
    // keeps large pools from overflowing before the division.
    if (costsHp)
        action.set(Key::selfhit, int(attacker->hp() * qint64(effect["amount"].toInt()) / 100));
    // A skill without damage gets no dmg entry at all, unless it is one that is paid for in HP.
    if (costsHp || skill["damage"].toInt() != 0)
        action.set(Key::dmg, the<EffectRules>().calcSkillDamage(attacker, skill));
}

// Life for life: the ally gains two fifths of its pools, and the healer pays with its own.
void Commands::healMember(Value action)
{
    // Without a held member the defender stays whoever it was.
    if (const FighterPtr member = the<Battle>().holdTargetIsMember)
        defender = member;
    const auto twoFifths = [](unsigned pool) { return int(qint64(pool) * 2 / 5); };
    Value effect = action[Key::effect];
    const int amount = effect["amount"].toInt(), cost = action[Key::cp].toInt();
    // On top of the price goes a share of the CP that would remain after it: with 500 CP, a cost
    // of 100 and an amount of 50, that is 200 more, and the action's CP becomes 300.
    const int extraCp = int((qint64(attacker->cp()) - cost) * amount / 100);
    effect.set("regenCP", twoFifths(defender->maxCP()));
    effect.set("cpDisplay", extraCp);
    action.set(Key::heal, twoFifths(defender->maxHP()));
    action.set(Key::cp, cost + extraCp);
    action.set(Key::selfhit, shareOf(attacker->hp(), amount));
    action.set(Key::targetId, defender->getCharacterId());
}

// Some skills take their toll before they are known to hit.
void Commands::strikeItself(Value action, const Value& skill)
{
    if (skill["type"].toString() == SkillData::TYPE_TAIJUTSU) {
        const Value relief = attacker->getBattleBuff()[BloodlineData::EFFECT_MODIFY_TAIJUTSU_SELFHIT];
        const double percent = CharacterBase::isActive(relief) ? 100 - relief["amount"].toNumber() : 100;
        // Added to whatever prepareEffect put there. At 2000 maximum HP the toll is 100, and a
        // relief of 40 leaves 60 of it.
        addTo(action, Key::selfhit, shareOf(shareOf(attacker->maxHP(), 5), percent));
    }
    // Leaves the attacker a single HP: at 300 the change is -299.
    if (action[Key::effect]["type"].toString() == BattleData::EFFECT_FINAL_ATTACK)
        attacker->updateHP(1 - int(attacker->hp()));
    if (const int selfhit = action[Key::selfhit].toInt(); selfhit > 0)
        attacker->updateHP(-selfhit);
}

} // namespace legacy
