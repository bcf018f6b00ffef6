/*
 * Settles what the attacker does this turn and stores it as its battle action. `setCommand`
 * branches by the kind of fighter: players and computer-led characters pass through
 * `setCharacterCommand`, which checks what their debuffs allow, while pets, enemies and NPCs take
 * the action that they choose themselves. Where a choice is barred or makes no sense, the action
 * becomes a pass. Computer-led fighters and those with an action of their own are then aimed at
 * the battle's defender.
 */
#include "legacy/client/battle/rules/Commands.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/PositionType.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/data/WeaponData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// ---- Who chooses.

void Commands::setCommand(const Value& given)
{
    Value command = given.isNone() ? Value::record() : given;
    command.set(Key::noCooldown, false);
    switch (attacker->type) {
    case CharacterBase::TYPE_CHARACTER: return setCharacterCommand(command);
    case CharacterBase::TYPE_AICHARACTER: return setComputerCommand();
    case CharacterBase::TYPE_PET: return setPetCommand();
    case CharacterBase::TYPE_ENEMY:
    case CharacterBase::TYPE_NPC: return takeOwnAction();
    }
}

void Commands::setComputerCommand()
{
    // With a controllable party the AI isn't asked, and the action that the fighter already holds
    // is used. Either way the choice is read back and put through the same checks as a player's.
    if (!the<Battle>().isPartyControllable)
        if (const auto character = std::dynamic_pointer_cast<AICharacter>(attacker))
            character->aiAction();
    setCharacterCommand(attacker->getBattleAction());
    aimAsShown();
}

// A pet doesn't wake a sleeper.
void Commands::setPetCommand()
{
    // This looks at the defender as it stands before the pet has chosen, since `aimAsShown` runs
    // only after the choice.
    if (defender->isBattleDebuffActive(BattleData::EFFECT_SLEEP))
        pass();
    else
        takeOwnAction();
}

// Its movie chooses, and may hand out the same record again.
void Commands::takeOwnAction()
{
    attacker->setBattleAction();
    const Value chosen = attacker->getBattleAction();
    if (chosen.isNone())
        return pass();
    // Later rules write their results into the action. Without the copy they would end up in the
    // movie's own record and turn up again on its next turn.
    Value action = chosen.copy();
    attacker->setBattleAction(action);
    if (attacker->type == CharacterBase::TYPE_ENEMY) {
        // `DamageProcessing::strike` ends early if there is no damage, but takes a zero through
        // all its steps. An enemy's zero means no blow, so it is cleared.
        if (action[Key::dmg].toNumber() == 0)
            action.set(Key::dmg, nullptr);
        if (action[Key::heal].toNumber() == 0)
            action.set(Key::heal, nullptr);
    }
    aimAsShown();
}

void Commands::aimAsShown()
{
    if (const FighterPtr target = the<Battle>().getDefender())
        processor.setDefenderById(target->getCharacterId());
}

// ---- What was chosen.

bool Commands::isUnder(std::initializer_list<const char*> debuffs) const
{
    return std::ranges::any_of(debuffs, [&](const char* debuff) { return attacker->isBattleDebuffActive(debuff); });
}

Value Commands::effectOf(const Value& source)
{
    // A new record keeps later marks, such as `resisted`, out of the game's tables. The chance is
    // left behind, so it has to be rolled on the source.
    return effectEntry(source["type"].toString(), source["duration"].toInt(), source["amount"].toInt());
}

void Commands::setCharacterCommand(const Value& command)
{
    const QString action = command[Key::action].toString(), skillId = command[Key::skillId].toString();
    // These two get past `actionLimited`, but not past the debuff that skips the turn.
    const bool breaksFree = action == "dodge" || (action == BattleData::ACTION_CLASS_SKILL && skillId == "skill2001");
    if ((processor.actionLimited && !breaksFree) || isUnder({SenjutsuData::EFFECT_SS_SKIP_BATTLE_TURN}))
        return pass();

    if (action == BattleData::WEAPON_ATTACK)
        return attackWithWeapon();
    if (action == BattleData::ACTION_SKILL)
        return useSkill(command);
    if (action == BattleData::ACTION_CLASS_SKILL)
        return useClassSkill(command);
    if (action == "dodge")
        return attacker->setCommand("dodge");
    if (action == "item")
        return attacker->setBattleAction(Value::record({{Key::action, action}, {Key::item, command[Key::item]}}));
    if (action == "senjutsu")
        return attacker->setBattleAction(command);
    // A blocked bloodline action falls through to the pass at the end, as does any action without
    // a branch here.
    if (action == "bloodline" && !isUnder({BloodlineData::EFFECT_MERIDIAN_BLOCK}))
        return attacker->setBattleAction(command);
    const bool mayCharge = !isUnder({BattleData::EFFECT_MERIDIANS_SEAL, BattleData::EFFECT_RESTRICT_CHARGE,
                                     BloodlineData::EFFECT_RESTRICT_CHARGE}) &&
                           !attacker->isBattleBuffActive(BattleData::EFFECT_EXCITATION_CHARGE);
    if (action == "charge" && mayCharge)
        return; // the fighter has that action already
    pass();
}

void Commands::attackWithWeapon()
{
    static const QStringList onHit{BattleData::EFFECT_DODGE_REDUCTION, BattleData::EFFECT_BLIND,
                                   BattleData::EFFECT_BLEEDING,        BattleData::EFFECT_POISON,
                                   BattleData::EFFECT_FEAR_WEAKEN,     BattleData::INSTANT_KILL,
                                   BattleData::INSTANT_CUT_HALF_HP,    BattleData::EFFECT_BURNING,
                                   BattleData::EFFECT_HAMSTRING,       BattleData::EFFECT_BURN};

    if (isUnder({BloodlineData::EFFECT_MERIDIAN_BLOCK, BattleData::EFFECT_DISMANTLE, BattleData::SKILL_341}))
        return pass();
    const int damage = attacker->getWeaponDamage();
    const Value animation = attackerWeapon[WeaponData::ANIMATION];
    Value action = Value::record(
        {{Key::action, BattleData::WEAPON_ATTACK},
         {Key::posType, animation.toString() == "attack_01" ? PositionType::MELEE_2 : PositionType::MELEE_1},
         {Key::dmg, processor.isPrivileged(attacker->getCharacterId()) ? 400000 : damage}});
    if (!animation.isNone())
        action.set(Key::animation, animation);
    // Each listed effect has its own roll, but the action holds just one: if two succeed, the
    // later one replaces the earlier.
    for (const Value& effect : attackerWeapon["effect"])
        if (onHit.contains(effect["type"].toString()) && succeeds(effect["chance"].toNumber()))
            action.set(Key::effect, effectOf(effect));
    attacker->setBattleAction(action);
}

void Commands::useClassSkill(const Value& command)
{
    const Value skill = the<GameTables>().SKILL_DATA[command[Key::skillId].toString()];
    if (skill.isNone())
        return pass();
    const Value effect = effectOf(skill["effect"]);
    Value action = Value::record({{Key::action, BattleData::ACTION_CLASS_SKILL},
                                  {Key::skillId, command[Key::skillId]},
                                  {Key::posType, skill["posType"]},
                                  {Key::effect, effect}});
    // The zero stands in for the real damage, which `DamageProcessing::takeShareOfHp` works out
    // from the target's HP. Without a damage field the blow would end before it got there.
    if (effect["type"].toString() == BattleData::SKILL_2004)
        action.set(Key::dmg, 0);
    attacker->setBattleAction(action);
}

} // namespace legacy
