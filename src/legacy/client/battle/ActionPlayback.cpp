/*
 * Turns a decided action into its visible start. The message's action is first adjusted (enemy
 * skills, weapon animation), then its effects, dodge count and costs are booked on the attacker
 * and defender held in the shared battle state, and at last the matching animation is started at a
 * computed point. Stats change here mainly in network battles; in local ones much of that booking
 * is skipped. The flow ends by asking `ActionFinish` whether the action is already over.
 */
#include "legacy/client/battle/ActionPlayback.h"

#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/PositionType.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"

namespace legacy {

// The methods below dereference the attacker and `player()` without testing them, so both are
// checked here, before anything is changed.
void ActionPlayback::callBattleAction(const Value& message)
{
    const FighterPtr attacker = battle.attacker;
    if (!attacker || !player())
        return;
    Value action = message["battleAction"];
    const bool isSkill = action["action"] == BattleData::ACTION_SKILL;
    // Renaming the kind to "special" has consequences further on: `payFor` no longer sees a skill,
    // so it takes no CP and sets no cooldown, and `play` sends the action to the acting part. The
    // word for a skill without CP must therefore be shown here.
    if (isSkill && battle.isNetwork() && attacker->type == CharacterBase::TYPE_ENEMY) {
        // Its skills are its movie's special actions.
        if (action["withoutCP"].toBool())
            showWord(attacker, text(1370));
        action.set("action", "special");
        if (!message["charType"].isNone()) // its turn has yet to begin
            return the<Turns>().characterTurn(message["charType"].toString(), unsigned(message["charId"].toInt()),
                                              message["roundObj"], action, message["syncData"]);
    }

    battle.lastBattleAction = action;
    // Counts actions of the player's side of the exchange, not of enemies; `BattleFinish` later
    // writes this number into the clan battle log.
    if (isPlayer(attacker))
        ++battle.round;
    if (action["action"] == "weapon_attack") {
        const Value animation = the<GameTables>().WEAPON_DATA[attacker->getWeapon()]["animation"];
        action.set("animation", animation);
        // The position follows the weapon's own animation. `actionFlow` may still replace the
        // animation for a new character, but it leaves this position as it is.
        action.set("posType", animation == "attack_01" ? PositionType::MELEE_2 : PositionType::MELEE_1);
    }
    attacker->setBattleAction(action);
    // An unknown id keeps the previous defender. The player steps in when there has been none, so
    // that the steps below have a defender to work on.
    battle.setDefenderById(message["targetId"].toInt());
    if (!battle.defender)
        battle.setDefender(player());
    // Effects, dodge and costs are booked before `actionFlow`, because that may find the action
    // finished at once and move the battle on.
    applyEffects(action);
    countDodge(action);
    payFor(action);
    if (battle.isNetwork() && !action["defenderDamageShield"].isNone())
        battle.defender->damageShield = action["defenderDamageShield"].toInt();
    actionFlow(action);
}

void ActionPlayback::applyEffects(const Value& action)
{
    const auto apply = [&](const FighterPtr& fighter, const char* buffs, const char* debuffs) {
        // Buffs are set here in network battles, where the screen makes the changes; debuffs are
        // set in both kinds, unless resisted.
        if (battle.isNetwork())
            for (const Value& buff : action[buffs])
                fighter->setBattleBuff(buff);
        // Leaves the lambda for this fighter alone; the other one still gets its effects.
        if (battle.isLocal() && action["resurrectionObj"].has(QString::number(fighter->getCharacterId())))
            return; // it has fallen, and comes back without them
        for (const Value& debuff : action[debuffs])
            if (holdsFor(debuff["resisted"], *fighter))
                showWord(fighter, text(484));
            else
                fighter->setBattleDebuff(debuff);
    };
    apply(battle.attacker, "attackerBuff", "attackerDebuff");
    apply(battle.defender, "defenderBuff", "defenderDebuff");
}

// Dodges count towards the player's own achievement. A local battle also requires the defender to
// be the player.
void ActionPlayback::countDodge(const Value& action) const
{
    const auto self = player();
    if (holdsFor(action["dodge"], *self) && (battle.isNetwork() || isPlayer(battle.defender)))
        the<Achievement>().updateBattleStat(AchievementData::DODGE, 1);
}

// In a local battle the rules have taken it.
void ActionPlayback::payFor(const Value& action)
{
    // The words for a free skill appear in both kinds of battle, while CP and SP are deducted in
    // network battles.
    const FighterPtr attacker = battle.attacker;
    const QString kind = action["action"].toString();
    const bool isSkill = kind == BattleData::ACTION_SKILL;
    if (isSkill || kind == "bloodline") {
        if (action["withoutCP"].toBool())
            showWord(attacker, text(1370));
        if (battle.isNetwork())
            attacker->updateCP(-action["cp"].toInt());
    }
    // `noCoolDown` is good for one skill: the exchange clears it as it is read. It stands last in
    // the condition, so other actions and local battles leave the flag untouched. With the flag
    // set, the first network skill gets no cooldown and the second does.
    if (isSkill && battle.isNetwork() && !std::exchange(battle.noCoolDown, false))
        attacker->setSkillCooldown(the<GameTables>().SKILL_DATA[action["skillId"].toString()]);
    if (kind == "senjutsu") {
        if (action["withoutSP"].toBool())
            showWord(attacker, text(1862, 2));
        if (battle.isNetwork())
            attacker->updateSP(-action["sp"].toInt());
    }
}

// ---- Its animation.

void ActionPlayback::actionFlow(Value action)
{
    // A successful dodge shows an extra word for each weapon effect that rewards dodging; the
    // bonus itself is not computed here.
    const FighterPtr defender = battle.defender;
    if (holdsFor(action["dodge"], *defender))
        for (const Value& effect : the<GameTables>().WEAPON_DATA[defender->getWeapon()]["effect"])
            if (effect["type"] == "dodge_success_damage_bonus")
                showWord(defender, text(330));
    if (action["action"] == "weapon_attack" && the<Party>().isNewChar)
        action.set("animation", "attack_01");
    play(action, standPoint(action["posType"].toString()));
    // Needed for actions that start no movement, such as a stun, which merely shows a word:
    // nothing else here would move the battle on. While somebody still moves, the call does
    // nothing.
    the<ActionFinish>().actionFinish_CB();
}

void ActionPlayback::play(const Value& action, const TargetPoint& point)
{
    const FighterPtr attacker = battle.attacker;
    PlaybackServices& services = the<PlaybackServices>();
    const QString kind = action["action"].toString();

    // An action that carries `skillCP` is paid from the pet's CP, apart from what `payFor` takes,
    // and in both kinds of battle.
    if ((kind == "attack" || kind == "special") && !action["skillCP"].isNone()) {
        attacker->updatePetCP(-action["skillCP"].toInt());
        attacker->updateBattleFrame();
    }
    // `payFor` has run by now, so the frame is updated after a network battle's CP and SP have
    // been taken.
    if (QStringList{BattleData::ACTION_SKILL, "bloodline", "senjutsu", "dodge"}.contains(kind))
        attacker->updateBattleFrame();

    // A kind that matches no branch, or an item missing from the table, starts nothing;
    // `actionFlow` then still checks for the end.
    if (kind == "attack" || kind == "weapon_attack" || kind == "event_action")
        services.playAttack(attacker, action, point);
    else if (kind == "charge")
        services.playCharge(attacker);
    else if (kind == BattleData::ACTION_SKILL)
        services.playSkill(attacker, action, point);
    else if (kind == "class_skill")
        services.playClassSkill(attacker, action, point);
    else if (kind == "special")
        services.playBattleAction(battle.actingPart(attacker), action, point);
    else if (kind == "bloodline")
        services.playBloodline(attacker, action, point);
    else if (kind == "senjutsu")
        services.playSenjutsu(attacker, action, point);
    else if (kind == "dodge")
        services.playSkip(attacker);
    else if (kind == BattleData::EFFECT_STUN)
        showWord(attacker, text(332).replace("[valamt]", action["duration"].toString()));
    else if (kind == "item")
        if (const Value item = the<GameTables>().ITEM_DATA[action["item"].toString()]; !item.isNone())
            services.playAction(attacker, item["animation"].toString());
}

// Where the attacker acts: beside its target or at it, on the side from which it comes.
TargetPoint ActionPlayback::standPoint(const QString& posType) const
{
    // Hit areas are unscaled, so they are multiplied by the battle scale before being added to
    // positions on the screen.
    constexpr double middle = Data::GAME_WIDTH / 2, scale = Data::BATTLE_CHAR_SCALE,
                     range = PositionType::RANGE_2_OFFSET * scale;
    const FighterPtr attacker = battle.attacker, defender = battle.defender;
    const QPointF at = defender->charMc.position();
    const QSizeF size = defender->getHitArea() * scale;
    const double reach = size.width() + attacker->getHitArea().width() * scale;
    // Equal x counts as coming from the right. With the target at 500, the attacker at 200 and a
    // reach of 120, `away` is -1 and a melee attacker stands at 380.
    const double away = attacker->charMc.x() < at.x() ? -1 : 1;           // from the target, to the attacker
    const double inward = at.x() > middle ? -1 : at.x() < middle ? 1 : 0; // from the target, to the middle

    if (posType == PositionType::MELEE_1 || posType == PositionType::MELEE_2)
        return at + QPointF(away * reach, 0);
    if (posType == PositionType::MELEE_3)
        return at + QPointF(away * (reach + range), 0);
    if (posType == PositionType::RANGE_1)
        return at - QPointF(0, size.height() / 2);
    if (posType == PositionType::RANGE_2)
        return at + QPointF(away < 0 ? -range : 3 * size.width(), 0);
    // Stands near the middle of the screen at the player's height. With a range of 60 and a target
    // right of the middle, that is 40 left of the middle.
    if (posType == PositionType::MELEE_4 && inward != 0)
        return QPointF(middle + inward * range * 2 / 3, player()->charMc.y());
    if (posType == PositionType::RANGE_3 && inward != 0)
        return at + QPointF(inward * size.width() / 2, 0);
    // Reached for a position type not handled above, and for the two middle-based ones when the
    // target stands exactly in the middle.
    return {};
}

} // namespace legacy
