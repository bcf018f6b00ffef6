/*
 * Runs a turn in a local battle. characterTurn picks the fighter, setupAction finds out whether
 * debuffs force its action, processCommand carries out a chosen one, and checkExtraTurn lets a
 * copied or stolen skill follow. Chosen, random and follow-up actions all pass through
 * finalizeBattleAction, which calls the rule classes in a fixed order on the attacker's record.
 * The attacker, the defender and the attacker's gear are kept between these calls, so
 * characterTurn has to come first.
 */
#include "legacy/client/battle/rules/BattleProcessor.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/ActionResolution.h"
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/Commands.h"
#include "legacy/client/battle/rules/Countermoves.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/HitChecks.h"
#include "legacy/client/battle/rules/RoundStart.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"

namespace legacy {

// Fills the lists once; further calls do nothing until destroyInstance resets the flag. The player
// comes first, if there is one, then enemies, then party, and searches by id go through them in
// that order.
void BattleProcessor::init()
{
    if (initialized)
        return;
    const Battle& battle = the<Battle>();
    if (const auto player = the<Party>().getMainChar())
        characterArr.push_back(player);
    characterArr.insert(characterArr.end(), battle.enemyArr.begin(), battle.enemyArr.end());
    characterArr.insert(characterArr.end(), battle.partyArr.begin(), battle.partyArr.end());
    petArr = battle.petArr;
    initialized = true;
}

bool BattleProcessor::isPrivileged(int characterId) const
{
    return (AppData::type == AppData::TS ? portalAdminArr : adminArr).contains(characterId);
}

// ---- Whose turn it is.

static FighterPtr fighterOfId(const std::vector<FighterPtr>& fighters, int id)
{
    const auto found = std::ranges::find(fighters, id, [](const FighterPtr& one) { return one->getCharacterId(); });
    return found == fighters.end() ? nullptr : *found;
}

void BattleProcessor::setDefenderById(int id)
{
    // Characters are searched before pets, so if both had the same id, the character would be
    // taken.
    for (const auto* fighters : {&characterArr, &petArr})
        if (const FighterPtr found = fighterOfId(*fighters, id)) {
            defender = found;
            return;
        }
}

bool BattleProcessor::characterTurn(const QString& type, unsigned id)
{
    const bool isPet = type == "pet";
    const bool isKnown = isPet || type == "player" || type == "enemy" || type == "party";
    // An unknown type finds nobody. Attacker and defender then become null and the gear records
    // empty, and the result is false.
    const FighterPtr fighter = isKnown ? fighterOfId(isPet ? petArr : characterArr, int(id)) : nullptr;
    setAttacker(fighter);
    defender = fighter;
    if (!fighter)
        return false;
    // The debuff is used up here, so it costs a single turn. The result still only says whether
    // the fighter is alive; skipBattleTurn has to be looked at separately.
    if (fighter->isBattleDebuffActive(SenjutsuData::EFFECT_SS_SKIP_BATTLE_TURN)) {
        skipBattleTurn = true;
        fighter->removeDebuff(SenjutsuData::EFFECT_SS_SKIP_BATTLE_TURN);
    }
    return !fighter->isDead;
}

// Sets the attacker together with its gear records, since rules such as charge and useSkill read
// the gear from there and not from the fighter.
void BattleProcessor::setAttacker(const FighterPtr& fighter)
{
    const auto& tables = the<GameTables>();
    attacker = fighter;
    attackerWeapon = fighter ? tables.WEAPON_DATA[fighter->getWeapon()] : Value();
    attackerBackItem = fighter ? tables.BACK_ITEM_DATA[fighter->getBackItem()] : Value();
    attackerAccessory = fighter ? tables.ACCESSORY_DATA[fighter->getAccessory()] : Value();
}

Value BattleProcessor::nextRound()
{
    roundObj = the<RoundStart>().nextRound();
    return roundObj;
}

// ---- What it must do.

// Of several debuffs that force it, the last one shows. Those that make it strike do so at once, all the same.
Value BattleProcessor::setupAction()
{
    actionLimited = false;
    if (attacker->hp() == 0 && attacker->type != CharacterBase::TYPE_PET) // it falls instead
        return nullptr;
    Value forced = nullptr;
    // forcedBy may carry out a whole action, which can change the debuffs. So each key is looked
    // up again and must still be active when its turn comes.
    for (const QString& key : attacker->getBattleDebuff().keys())
        if (const Value debuff = attacker->getBattleDebuff()[key]; CharacterBase::isActive(debuff))
            if (const Value action = forcedBy(key, debuff); !action.isNone())
                forced = action;
    if (!forced.isNone()) {
        // With this class skill active, the forced action is still returned, but marked so that it
        // can be overridden.
        actionLimited = attacker->isClassSkillActive("skill2001");
        forced.set(BattleAction::debuffOverride, actionLimited);
    }
    return forced;
}

// Returns the action this debuff forces on the attacker, or null if it leaves the choice free.
// Chaos and hallucinations don't just name an action: it has been carried out by the time this
// returns.
Value BattleProcessor::forcedBy(const QString& key, const Value& debuff)
{
    static const QStringList paralyses{BattleData::EFFECT_STUN, BattleData::EFFECT_FEAR, BattleData::EFFECT_PET_FREEZE,
                                       BattleData::EFFECT_PETRIFICATION, BattleData::EFFECT_SLEEP};
    static const QString hallucinations = BloodlineData::EFFECT_HALLUCINATIONS + QString(".skill1020");

    // The silver chain holds only while its amount is 2, even during an enemy's special action.
    // The paralyses hold at any amount, but not during such an action.
    const bool isHeld = key == BattleData::EFFECT_SILVER_CHAIN_BUNDLE
                            ? debuff["amount"].toInt() == 2
                            : paralyses.contains(key) && !the<Mission>().isSpecialActionOfEnemy;
    if (isHeld) {
        attacker->setBattleAction(
            Value::record({{BattleAction::action, key}, {BattleAction::duration, debuff["duration"]}}));
        return attacker->getBattleAction();
    }
    if (key == BattleData::EFFECT_CHAOS || key == hallucinations)
        return actAtRandom();
    // Types other than these two must pass; characters of these two may still choose for
    // themselves.
    if (key == BattleData::EFFECT_DISMANTLE && attacker->type != CharacterBase::TYPE_CHARACTER &&
        attacker->type != CharacterBase::TYPE_AICHARACTER) {
        attacker->setCommand("pass");
        return attacker->getBattleAction();
    }
    return nullptr;
}

// Only characters that the computer plays strike about them; all others are at a loss.
Value BattleProcessor::actAtRandom()
{
    const auto character = std::dynamic_pointer_cast<Character>(attacker);
    if (character && character->type == CharacterBase::TYPE_AICHARACTER) {
        const double roll = NumberUtil::getRandom();
        // Below 0.3 it strikes, from 0.3 up to 0.6 it passes, and otherwise it charges: 30, 30 and
        // 40 percent. A roll of 0.45 is a pass.
        character->setPlayerCommand(roll < 0.3 ? "weapon_attack" : roll < 0.6 ? "pass" : "charge");
        the<Commands>().setCharacterCommand(character->getBattleAction());
    } else {
        attacker->setCommand("pass");
    }
    // The target must be settled before finalizeBattleAction, whose rules read the defender. If
    // there is none, the fighter passes and no rules run.
    if (!the<EffectRules>().randomTarget()) {
        attacker->setCommand("pass");
        return attacker->getBattleAction();
    }
    finalizeBattleAction();
    Value action = attacker->getBattleAction();
    // Read after the rules have run, as a heal may have made the user the defender.
    action.set(BattleAction::targetType, defender->type);
    action.set(BattleAction::targetId, defender->getCharacterId());
    return action;
}

// ---- What it does.

void BattleProcessor::processCommand(const Value& command)
{
    the<Commands>().setCommand(command);
    finalizeBattleAction();
}

// All of the rules write into the same record, so nobody has to store it again.
void BattleProcessor::finalizeBattleAction()
{
    showOHN_chaos = true;
    Value action = attacker->getBattleAction();
    // Sums and lists start out empty, so nothing left in the record from before is applied again.
    for (const auto* sum : BattleAction::sums)
        action.set(sum, 0);
    for (const auto* list : BattleAction::lists)
        action.set(list, Value::list());
    // The rules mark the effect, which may be the skill table's own.
    if (const Value effect = action[BattleAction::effect]; !effect.isNone())
        action.set(BattleAction::effect, effect.copy());

    // These checks write what processBattleAction reads, such as dodge and critical, so they come
    // before it. Resurrection comes last, when the action and its countermoves have changed what
    // they will.
    the<HitChecks>().checkDodge();
    the<HitChecks>().checkDamageModifier();
    the<HitChecks>().checkCritical();
    the<HitChecks>().checkStun();
    the<Countermoves>().checkFeedbackEffectBefore();
    the<ActionResolution>().processBattleAction();
    the<Countermoves>().checkFeedbackEffectAfter();
    the<Countermoves>().checkFeedback();
    the<Countermoves>().checkExtraAttack();
    the<EffectRules>().checkResurrection();
}

// ---- What follows at once. Whoever copies a skill is the attacker from then on, and so a copy may be copied, too.

bool BattleProcessor::checkExtraTurn()
{
    const Value action = attacker->getBattleAction();
    // A copied skill goes before a stolen one: if the record has both, only the copy is used.
    if (action[BattleAction::copyJutsu].toBool()) {
        // setAttacker overwrites the attacker, so the old one is kept here to become the target.
        // The copier's own gear then counts for the skill.
        const FighterPtr copied = attacker;
        setAttacker(defender);
        defender = copied;
        useAtOnce(action[BattleAction::skillId].toString());
        return true;
    }
    const Value stolen = action[BattleAction::stealSkillId];
    if (!action.isNone())
        Out::debug("BattleProcessor", stolen.isNone() ? "stealSkillId is null" : "stealSkillId is not null");
    // For a stolen skill nobody changes places: the same attacker acts again.
    if (!stolen.isNone())
        useAtOnce(stolen.toString());
    return !stolen.isNone();
}

// The follow-up goes through the same checks and countermoves as a chosen command, so its record
// may call for yet another one, which the next checkExtraTurn finds.
void BattleProcessor::useAtOnce(const QString& skillId)
{
    the<Commands>().setCharacterCommand(Value::record({{BattleAction::action, BattleData::ACTION_SKILL},
                                                       {BattleAction::skillId, skillId},
                                                       {BattleAction::noCooldown, true}}));
    finalizeBattleAction();
}

} // namespace legacy
