/*
 * Turns the buttons of the command bar into commands for the fighter whose turn it is. A handler
 * first refuses what can't be done now, then sets the command on the attacker and has `Turns` send
 * it. A skill for an ally is split in two: `onSkill` sets the command and remembers the slot, but
 * doesn't send it, and until an ally is chosen or the skill is taken back most other commands are
 * refused. The commands go to `battle.attacker`, while skill lists and used items belong to the
 * main character.
 */
#include "legacy/client/battle/CommandBar.h"

#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/display/Stage.h"

namespace legacy {

// ---- What all commands share.

std::shared_ptr<Character> CommandBar::actor() const
{
    // Null for an attacker of another type. The commands use the result unchecked, so they need a
    // turn that belongs to a `Character`.
    return std::dynamic_pointer_cast<Character>(battle.attacker);
}

// A skill waits for its ally: nothing else can be chosen meanwhile.
bool CommandBar::isChoosingAlly() const
{
    // -1 means that no skill is waiting; 0 is a real slot.
    if (battle.selectedPartySkillID() == -1)
        return false;
    showInfo(text(1801, 0));
    return true;
}

// The first that is there is told.
bool CommandBar::isBarred(std::span<const Obstacle> obstacles) const
{
    // The order of the list decides which reason is told. Someone who suffers from both the first
    // and the second obstacle of `onCharge` reads text 526, not 796.
    for (const Obstacle& obstacle : obstacles)
        if (obstacle.isBuff ? battle.attacker->isBattleBuffActive(obstacle.effect)
                            : battle.attacker->isBattleDebuffActive(obstacle.effect)) {
            showInfo(text(obstacle.text));
            return true;
        }
    return false;
}

void CommandBar::command(const QString& action, const Value& data)
{
    the<Turns>().onBattle();
    // `sendCommand` takes no arguments, so the command has to be set on the actor before it.
    actor()->setPlayerCommand(action, data);
    the<Turns>().sendCommand();
}

void CommandBar::send()
{
    // For the callers that have set the command themselves, because they had to see first whether
    // it was accepted.
    the<Turns>().onBattle();
    the<Turns>().sendCommand();
}

// ---- The plain commands

void CommandBar::onPass()
{
    // Passing isn't refused while a skill waits for its ally; the selection is closed instead.
    disablePartySelection();
    command("pass");
}

void CommandBar::onAttack()
{
    static constexpr Obstacle obstacles[] = {
        {BloodlineData::EFFECT_MERIDIAN_BLOCK, 797},
        {BattleData::EFFECT_DISMANTLE, 797},
        {BattleData::SKILL_341, 797},
    };
    if (isChoosingAlly())
        return;
    // Counts only for the main character, not for a recruited fighter whom the player commands.
    if (!the<Party>().isNewChar && isPlayer(battle.attacker))
        the<Achievement>().updateBattleStat(AchievementData::USE_WEAPON, 1);
    if (!isBarred(obstacles))
        command(BattleData::WEAPON_ATTACK);
}

void CommandBar::onCharge()
{
    static constexpr Obstacle obstacles[] = {
        {BattleData::EFFECT_MERIDIANS_SEAL, 526},
        {BattleData::EFFECT_RESTRICT_CHARGE, 796},
        {BattleData::EFFECT_EXCITATION_CHARGE, 621, true},
        {BloodlineData::EFFECT_RESTRICT_CHARGE, 796},
    };
    if (!isChoosingAlly() && !isBarred(obstacles))
        command("charge");
}

void CommandBar::onDodge()
{
    if (!isChoosingAlly())
        command("dodge");
}

// ---- Skills

void CommandBar::onSkill(const Clip& button)
{
    const int slot = placeOf(button);
    // Pressing the waiting skill again takes it back. This has to come before `isChoosingAlly`,
    // which would refuse the click.
    if (slot == battle.selectedPartySkillID())
        return cancelAlly();
    const Value skill = the<GameTables>().SKILL_DATA[player()->getSkillListArr()[slot].toString()];
    const bool isForAlly = skill["target"].toInt() == SkillData::TARGET_SINGLE_FRIENDLY;
    // An empty party counts as all dead too, so a player without allies gets the same message.
    if (isForAlly && std::ranges::all_of(battle.partyArr, &CharacterBattle::isDead))
        return showInfo(text(1801, 1));
    // The command is set here for either kind of skill. If the actor doesn't accept it, nothing is
    // sent and the choice stays open.
    if (isChoosingAlly() || !actor()->setPlayerCommand(BattleData::ACTION_SKILL, slot))
        return;
    if (!isForAlly)
        return send();
    battle.canSelectparty = true;
    // From now on `isChoosingAlly` holds the other commands back, until the slot is -1 again.
    battle.setSelectedPartySkillID(slot);
    enablePartySelection();
}

void CommandBar::useTalent(const QString& action, int place, const Clip& button)
{
    if (isChoosingAlly())
        return;
    Stage::dispatch({.type = Event::RollOut, .target = button}); // its tooltip closes
    if (actor()->setPlayerCommand(action, place, button.property("skillData")))
        send();
}

void CommandBar::onSenjutsu(const Clip& button)
{
    constexpr int sageMode = 8;
    // The sage mode's button is recognised as the object itself and stands for place 8; the others
    // carry their place in the name.
    useTalent("senjutsu", button == the<BattleFlags>().senninModeBtn ? sageMode : placeOf(button), button);
}

// Class skills come once in a battle. One of them comes by itself.
void CommandBar::onClassSkill(const Clip& button)
{
    if (isChoosingAlly())
        return;
    // The buttons count from 1 and the list from 0: place 2 reads index 1. `value` gives an empty
    // string for an index beyond the list.
    const int slot = placeOf(button) - 1;
    const QString skill = player()->getClassSkillListArr().value(slot);
    if (!battle.attacker->getIsClassSkillAvailable(slot) || skill == "skill2002")
        return;
    // Marked as used before the command goes out, so that it can't be chosen again.
    battle.attacker->setIsClassSkillAvailable(slot, false);
    command(BattleData::ACTION_CLASS_SKILL, skill);
}

void CommandBar::onClassSkillMouseOver(const Clip& button)
{
    if (player()->getClassSkillListArr().value(placeOf(button) - 1) == "skill2002")
        std::ranges::for_each(battle.enemyArr, &CharacterBattle::showClassSkillDetail);
}

void CommandBar::onClassSkillMouseOut(const Clip& button)
{
    if (player()->getClassSkillListArr().value(placeOf(button) - 1) == "skill2002")
        std::ranges::for_each(battle.enemyArr, &CharacterBattle::hideClassSkillDetail);
}

// ---- Running away is the use of a smoke bomb that nobody has to own.

static constexpr const char* smokeBomb = "item1";

void CommandBar::onRun()
{
    if (isChoosingAlly())
        return;
    if (battle.isNetwork())
        return showInfo(text(343));
    // In this mission running away needs neither a confirmation nor luck.
    if (the<Mission>().curMissionID == "msn0")
        return command("item", smokeBomb);
    the<Popups>().showConfirmation(text(285), [this] { checkRun(); }, {});
}

void CommandBar::checkRun()
{
    // A draw below the constant succeeds, and the smoke bomb then goes out like any other item.
    if (NumberUtil::getRandom() < BattleData::BATTLE_RUN_CHANGE) {
        the<Achievement>().updateBattleStat(AchievementData::RUN, 1);
        return command("item", smokeBomb);
    }
    showInfo(text(345));
    the<Turns>().onBattle();
    // A failed attempt costs the turn: the actor passes, and the action is finished directly
    // instead of being sent.
    actor()->setPlayerCommand("pass");
    the<ActionFinish>().actionFinish_CB();
}

// ---- Items

void CommandBar::useItem(const QString& itemId)
{
    constexpr unsigned limit = BattleData::CONSUMABLE_LIMIT;
    if (battle.consumablesUsed >= limit)
        return showInfo(replaceFirst(text(339), "[valconsumablelimit]", QString::number(limit)));
    if (battle.isNetwork()) {
        const PvpState& pvp = the<PvpState>();
        // The counter rises as the scroll is looked up, so the first item turns "scroll_1" to its
        // second frame.
        battle.scrollDisplay(pvp.PvpPlayerPost == "tournament" ? pvp.PvpPlayerPost : pvp.PvpBattleType)
            .find("scroll_" + QString::number(++battle.consumablesUsed))
            .gotoAndStop(2);
    }
    // The flag is lowered as it is read, so it keeps just one item from being noted as used.
    if (!std::exchange(the<BattleFlags>().checkUseTokenInsteadItem, false))
        player()->addUsedBattleItem(itemId);
    command("item", itemId);
}

// ---- What missions allow.

void CommandBar::enableButtons(const Value& names)
{
    for (const Value& name : names)
        if (battle.battleMc)
            battle.battleMc->actionBar->enableButton(name.toString());
}

void CommandBar::enableActionBarAllButtons()
{
    if (battle.battleMc)
        battle.battleMc->actionBar->enableAllButtons();
}

} // namespace legacy
