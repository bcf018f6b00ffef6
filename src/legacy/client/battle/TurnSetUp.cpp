/*
 * Decides what the attacker does with its turn. setupAction either plays an action that was given
 * with the turn or, if this client runs the fighter, goes on to command, which aims by the
 * fighter's type. Fighters run by the computer then go straight to sendCommand, while the player's
 * character and controllable party members wait for the command bar. The aim is left in the
 * battle's defender, and the ally a computer's character may heal in holdTargetIsMember.
 */
#include "legacy/client/battle/ActionPlayback.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

// What a fighter does with its turn, and whom it goes against.

void Turns::setupAction(const Value& action)
{
    // An action with debuffOverride isn't played here. It goes on to command, where it serves to
    // explain to the player why the turn is forced.
    if (!action.isNone() && !action["debuffOverride"].toBool())
        return playGivenAction(action);
    // In a network battle, a fighter that another client commands gets nothing more here.
    if (!isRunHere())
        return;
    const Value illusion = battle.attacker->getBattleDebuff()[BattleData::EFFECT_CUBE_ILLUSION];
    // This comes before command, which picks a new defender, so the word appears over the one that
    // is set now.
    if (battle.isLocal() && battle.defender && CharacterBase::isActive(illusion))
        showWord(battle.defender,
                 text(674).replace("[valturn]", QString::number(roundHalfUp(illusion["duration"].toNumber()))));
    command(action);
}

void Turns::playGivenAction(const Value& action)
{
    if (battle.isNetwork())
        battle.attacker->setBattleAction(action);
    // Both a target type and a positive id are needed to aim at somebody else. An action with
    // targetId 0 goes against the player.
    if (!action["targetType"].isNone() && action["targetId"].toInt() > 0)
        battle.setDefenderById(action["targetId"].toInt());
    else
        battle.setDefender(player());
    if (action["action"] == BattleData::EFFECT_SILVER_CHAIN_BUNDLE)
        showWord(battle.attacker, text(677).replace("[valturn]", action["duration"].toString()));
    the<ActionPlayback>().callBattleAction(Value::record({{"battleAction", action}, {"targetId", action["targetId"]}}));
}

// In a network battle each player's client commands that player and its pet.
bool Turns::isRunHere() const
{
    const auto self = player();
    return battle.isLocal() || isPlayer(battle.attacker) ||
           (self->pet() && self->pet()->getCharacterId() == battle.attacker->getCharacterId());
}

void Turns::command(const Value& forced)
{
    switch (battle.attacker->type) {
    case CharacterBase::TYPE_CHARACTER:
        aimAtSelected();
        if (!forced.isNone())
            explainForcedTurn(forced);
        // Returns without sendCommand, because the command is only known once the player has used
        // the bar. The cases that break have aimed already and send at once; an unknown type sends
        // nothing.
        return the<CommandBar>().onPlayerCommand();
    case CharacterBase::TYPE_AICHARACTER: return commandComputer();
    case CharacterBase::TYPE_ENEMY: aimAtPlayersSide(); break;
    case CharacterBase::TYPE_NPC: aimAtEnemy(); break;
    case CharacterBase::TYPE_PET: aimAsPet(); break;
    default: return;
    }
    sendCommand();
}

void Turns::commandComputer()
{
    // command has already tested the type, so the result of the cast is used without a null check.
    const auto character = std::dynamic_pointer_cast<AICharacter>(battle.attacker);
    character->skillCheck();
    if (battle.isPartyControllable) {
        aimAtSelected();
        return the<CommandBar>().onPlayerCommand();
    }
    if (character->friendly) {
        aimAtEnemy();
        battle.holdTargetIsMember = weakAlly();
    } else {
        battle.setDefender(player());
        // May be null, when no other enemy is left alive.
        battle.holdTargetIsMember = weakFellow();
    }
    sendCommand();
}

// ---- Whom it goes against.

static FighterPtr drawnFrom(const std::vector<FighterPtr>& fighters)
{
    // The list must not be empty. The upper bound stays just below the size so that the cast to an
    // index can't pass the end: for three fighters it is 2.999, which gives 2.
    return fighters[size_t(NumberUtil::randomNumber(0, double(fighters.size()) - 0.001))];
}

void Turns::aimAtPlayersSide()
{
    // The player is put in without a test, so there is always somebody to draw from.
    std::vector<FighterPtr> candidates{player()};
    std::ranges::copy_if(battle.partyArr, std::back_inserter(candidates),
                         [](const FighterPtr& member) { return !member->isDead; });
    battle.setDefender(drawnFrom(candidates));
}

std::vector<FighterPtr> Turns::enemiesLeft(bool asleep) const
{
    std::vector<FighterPtr> left;
    for (const FighterPtr& enemy : battle.enemyArr)
        if (!enemy->isDead && asleep != enemy->getBattleDebuff()[BattleData::EFFECT_SLEEP].isNone())
            left.push_back(enemy);
    return left;
}

// Nobody wakes a sleeper without need.
void Turns::aimAtEnemy()
{
    // Sleepers are only looked at once the first pass has found nobody awake. If both passes come
    // back empty, the defender stays unchanged.
    for (const bool asleep : {false, true})
        if (const auto candidates = enemiesLeft(asleep); !candidates.empty())
            return battle.setDefender(drawnFrom(candidates));
}

void Turns::aimAsPet()
{
    if (battle.attacker->side == BattleData::SIDE_HOSTILE)
        battle.setDefender(player());
    else if (const auto awake = enemiesLeft(false); !awake.empty())
        battle.setDefender(drawnFrom(awake));
    else if (const auto asleep = enemiesLeft(true); !asleep.empty())
        battle.setDefender(asleep.back());
}

void Turns::aimAtSelected()
{
    // A reference, so that the choice below is written into the battle itself. A living mark is
    // kept; a dead or missing one gives way to the first living enemy.
    FighterPtr& selected = battle.selectedTarget;
    if (selected)
        selected->hideSelection();
    if (!selected || selected->isDead)
        for (const FighterPtr& enemy : battle.enemyArr)
            if (!enemy->isDead) {
                selected = enemy;
                break;
            }
    if (selected)
        selected->displaySelection();
    battle.setDefender(selected);
}

// ---- Whom a computer's character would heal.

static int percentLeft(const FighterPtr& fighter)
{
    // A maximum of 0 counts as 0 percent, which avoids dividing by it. Fractions are cut off: 1 HP
    // of 300 gives 0.
    const unsigned most = fighter->maxHP();
    return most ? int(fighter->hp() * 100.0 / most) : 0;
}

FighterPtr Turns::weakAlly() const
{
    FighterPtr weak = player();
    // Members are measured against the player's percentage. The player is the answer if no living
    // member other than the attacker is below it.
    const int players = percentLeft(weak);
    for (const FighterPtr& member : battle.partyArr)
        if (!member->isDead && member != battle.attacker && percentLeft(member) < players)
            weak = member;
    return weak;
}

FighterPtr Turns::weakFellow() const
{
    FighterPtr weak;
    int least = 0;
    for (const FighterPtr& enemy : battle.enemyArr) {
        if (enemy->isDead || enemy == battle.attacker)
            continue;
        if (const int percent = percentLeft(enemy); !weak || least == 0 || percent < least) {
            weak = enemy;
            least = percent;
        }
    }
    return weak;
}

// ---- The player is held by something, and may only break free.

void Turns::explainForcedTurn(const Value& action) const
{
    const QString hallucinations = BloodlineData::EFFECT_HALLUCINATIONS + QString(".skill1020");
    const QHash<QString, int> names{
        {BattleData::EFFECT_CHAOS, 734},         {hallucinations, 820},
        {BattleData::EFFECT_STUN, 281},          {BattleData::EFFECT_PET_FREEZE, 820},
        {BattleData::EFFECT_PETRIFICATION, 954}, {BattleData::EFFECT_SLEEP, 280},
        {BattleData::EFFECT_FEAR, 304},          {BattleData::EFFECT_SILVER_CHAIN_BUNDLE, 676},
    };
    // The first two make an action of their own, and so are told by the debuff.
    QString cause = action["action"].toString();
    // Chaos is looked up last, so it is the cause given when both debuffs are present. Either one
    // replaces the name taken from the action.
    for (const QString& key : {hallucinations, QString(BattleData::EFFECT_CHAOS)})
        if (!battle.attacker->getBattleDebuff()[key].isNone())
            cause = key;
    // A cause without an entry leaves the place in the text empty.
    showInfo(text(1454).replace("[valamount]", names.contains(cause) ? text(names[cause]) : ""));
}

} // namespace legacy
