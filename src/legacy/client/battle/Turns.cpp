/*
 * Starts a fighter's turn and ends the taking of commands. characterTurn finds the fighter by type
 * and id and passes it to nextAction, which makes it the attacker, applies the round and then lets
 * it act, fall or be skipped. sendCommand reports the attacker's choice, and onBattle closes the
 * controls. The attacker is shared through the battle, so what belongs to the previous one has to
 * be done before it is replaced.
 */
#include "legacy/client/battle/Turns.h"

#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/Mission135.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"

namespace legacy {

void Turns::characterTurn(const QString& type, unsigned id, const Value& round, const Value& action,
                          const Value& syncData)
{
    if (!player() || !battle.battleMc) // it comes too early, or too late
        return;
    // Refused rows are replaced by an empty list, so that syncHpCpCommandAction can't apply those
    // of an earlier turn.
    commandActionSyncData = checkCanSync(type, round) ? syncData : Value::list();
    showEffectCharId = QString::number(id);
    if (type == "player" && player()->getCharacterId() == int(id))
        return takePlayersTurn(round, action);

    // Other players are on either side.
    const struct {
        const char* type;
        const std::vector<FighterPtr>& fighters;
    } places[] = {
        {"player", battle.enemyArr}, {"player", battle.partyArr}, {"enemy", battle.enemyArr},
        {"party", battle.partyArr},  {"pet", battle.petArr},
    };
    // The type "player" has two rows, so the loop doesn't stop at the first match; a list without
    // the id gives null and is passed over. An id found nowhere starts no turn.
    for (const auto& place : places)
        if (type == place.type)
            if (const FighterPtr fighter = Battle::withId(place.fighters, int(id)))
                nextAction(fighter, round, action);
}

void Turns::takePlayersTurn(const Value& round, const Value& action)
{
    const auto self = player();
    if (battle.isNetwork())
        self->SetSenjutsuPassiveSkill();
    self->updateSkill2003Lv();
    nextAction(self, round, action);
    the<CommandBar>().disablePartySelection();
    if (battle.isTriggerSkill2002 && !self->isBattleDebuffActive(BattleData::EFFECT_STUN) &&
        !self->isBattleDebuffActive(BattleData::EFFECT_SLEEP)) {
        // Cleared before the call, so the skill is triggered once. While the player is stunned or
        // asleep the flag stays set and waits for a later turn.
        battle.isTriggerSkill2002 = false;
        the<CommandBar>().triggerSkill2002();
    }
}

void Turns::nextAction(const FighterPtr& fighter, const Value& round, const Value& action)
{
    // Must run before the attacker is replaced, because onBattle hides the command display of the
    // attacker it finds, which is still the previous one.
    if (battle.isActionBarShow) // the server doesn't wait for ever
        onBattle();
    battle.attacker = fighter;
    bringToFront(fighter);
    // Without a round, the fighter only becomes the attacker and comes to the front.
    if (round.isNone())
        return;
    if (fighter->isDead) {
        the<ActionFinish>().actionFinish_CB();
    } else {
        if (!action.isNone())
            fighter->setBattleAction(action);
        // The round may itself take the fighter's last HP, so life is tested again afterwards. In
        // a local battle a fighter other than a pet falls at 0; otherwise the turn goes on to
        // setupAction.
        fighter->nextRound(round);
        if (battle.isLocal() && fighter->hp() == 0 && fighter->type != CharacterBase::TYPE_PET)
            succumb(fighter);
        else
            setupAction(action);
    }
    if (battle.isLocal() && isPlayer(fighter)) {
        // Counts the player's turns in a local battle, including those where the player was dead
        // or fell.
        ++battle.battleRoundCounter;
        if (battle.round != 0)
            the<Mission135>().Mission135_SpecialAction();
    }
}

// Its wounds were too much for it. It falls before it can act, and may rise again.
void Turns::succumb(const FighterPtr& fighter) const
{
    const Value last = Value::record({{"action", "pass"}, {"resurrectionObj", Value::record()}});
    // The qualified name calls the base version directly and passes by any override in the
    // fighter's own class.
    fighter->CharacterBase::setBattleAction(last);
    the<EffectRules>().letRise(fighter, last);
    fighter->collapse();
}

// Of an enemy that is made of several, the part that moves for all lies behind the others.
void Turns::bringToFront(const FighterPtr& fighter) const
{
    if (!fighter->isMultiPart())
        return fighter->moveToFront();
    // The parts share an id but for its last digit. For fighter 1234 with three parts, first is
    // 1230 and the parts are raised in the order 1231, 1230, 1232. Each call puts its part before
    // the earlier ones, so 1231 ends up at the back.
    const int first = fighter->getCharacterId() / 10 * 10;
    for (int place = 0; place < fighter->limb(); ++place) {
        const int part = place < 2 ? 1 - place : place;
        if (const FighterPtr one = battle.getCharacterById(first + part))
            one->moveToFront();
    }
}

void Turns::sendCommand()
{
    // A missing fighter is sent as id 0.
    const auto idOf = [](const FighterPtr& fighter) { return fighter ? fighter->getCharacterId() : 0; };
    battle.tellClient(
        "battle_command",
        {{"charId", idOf(battle.attacker)}, {"targetId", idOf(battle.defender)}, {"battleAction", action()}});
}

void Turns::onBattle()
{
    // Without the clip there is no bar to hide and isActionBarShow keeps its value, but the menu
    // and the target selection below are closed all the same.
    if (battle.battleMc) {
        battle.battleMc->actionBar->hide();
        battle.isActionBarShow = false;
        if (the<BattleFlags>().senjutsuFeature)
            the<CommandBar>().disableSPButton();
        if (the<BattleFlags>().battleModeSpecial)
            the<Popups>().hidePopupSpecialHpBar();
    }
    the<MapMenu>().hideMenu();
    the<MapMenu>().disableMenu();
    the<CommandBar>().disableTargetSelection();
    if (battle.attacker)
        battle.attacker->hideCmdDisplay();
}

} // namespace legacy
