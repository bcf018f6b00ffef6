/*
 * Runs the start of a turn as one fixed sequence in setupViewForAmbush: shared state is cleared,
 * skip_turn may end the turn at once, the effects act and count down, and a fighter still standing
 * goes on to act. From there a player is offered the controls, getAttack or a forced action acts
 * for the fighter, or startRun passes the turn. What holds the fighter back travels as the key
 * that showActiveEffects returns, which handleSkipTurns judges by its traits. The stage functions
 * at the end pick a new element and deal elements to the enemies.
 */
#include "Combat/rules/flow/Turn.h"

#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/Rolls.h"
#include "Combat/rules/flow/Titans.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {
namespace {

// The order matters: setElementsForStage4 counts onward from the stage's element and wraps round
// at the end.
constexpr Key battle_stages_fllw[] = {u"wind", u"fire", u"thunder", u"earth", u"water"};

// Clears what the last attack left in the shared vars before this fighter's effects can read it.
// It also makes the fighter attacker_model, whose effects the titan functions look at.
void takeTheTurn(Fighter& fighter)
{
    BattleVars& vars = fighter.fight.vars;
    vars.SKILL_USED_ID.clear();
    vars.ATTACK_TYPE = BattleVars::AttackType::None;
    vars.IS_SELF_SKILL = vars.IS_CRITICAL = vars.GENJUTSU_REBOUND = false;
    vars.PLAYER_TARGET = vars.MASTER_PLAYER_TARGET;
    vars.IS_CHOOSING = false;
    fighter.IS_DODGED = false; // that was the last attack on it, and not what it does to itself
    resetTitans(fighter.fight);
    fighter.fight.attacker_model = &fighter;
}

// Such a turn is lost before any effect has acted or been counted down.
bool losesTurnToSkipTurn(Fighter& fighter)
{
    const Effect skip = fighter.getEffect(u"skip_turn");
    if (!skip || !fighter.fight.dice.chance(skip.number("chance")))
        return false;
    // Counted down here because the lost turn ends before deductDurationOfEffects is reached. If
    // the chance fails, that later step is left to deal with the duration.
    skip.set("duration", skip.number("duration") - 1);
    return true;
}

// Whoever was hit last may block the next blow that it takes.
void handleBlockDamage(Fighter& attacker)
{
    Fight& fight = attacker.fight;
    Fighter* defender = fight.defender_model;
    if (!defender || !attacker.isCharacter())
        return;
    const double block = double(defender->checkBlockDamage()) - attacker.asCharacter()->checkIgnoreBlockDamage();
    // With a block of 30 and 10 of it ignored, 20 is left, so a roll below 20 parries. Zero or
    // less means that a roll of 0 or more can't parry.
    defender->IS_BLOCK_DAMAGE = block > fight.dice.roll();
    if (defender->IS_BLOCK_DAMAGE)
        fight.showEffectInfo(defender->place.master(), "Parry", false);
}

void resetVarsForNextTurn(Fighter& fighter)
{
    Fight& fight = fighter.fight;
    // Only this fighter's temporary amounts end now; entries of other bearers stay in the list
    // until their own turn.
    std::erase_if(fight.reset_new_amount_objects, [&](const Fight::Reset& reset) {
        if (reset.bearer == fighter.place)
            reset.effect.remove("new_amount");
        return reset.bearer == fighter.place;
    });
    fight.vars.resetVarsForNextTurn();
    fight.struck.clear();
    fight.hit_damage = 0;
    fight.controls.hideActionBars();
    fight.field.bringToFront(fighter);
}

// A fighter that its own effects have felled passes its turn, unless it is revived.
bool hasFallen(Fighter& fighter)
{
    HealthManager& pools = fighter.health_manager;
    // A dead fighter that is no character gets no try at reviving, while a living one of any kind
    // is still checked.
    const bool mayRevive = fighter.isCharacter() || !fighter.isDead();
    // A revival also returns true, which ends setupViewForAmbush, but startRun is called here only
    // for a fighter that stays dead.
    if (mayRevive && (pools.checkActivateUnyielding() || pools.checkReviveEOM()))
        return true;
    if (!fighter.isDead())
        return false;
    fighter.fight.startRun();
    return true;
}

void handlePlayerTurn(Fight& fight)
{
    fight.scene.targetChanged();
    fight.scene.playersTurnBegins();
    fight.agility_bar_manager.endWithLastTurn();
    // Changes the stage on every second turn of the main player: from 0 the count goes to 1 and
    // nothing happens, then to 2, which resets it to 0 and picks a new element.
    if (fight.setup.twist == Twist::JouninStage4 && ++fight.current_round > 1) {
        fight.current_round = 0;
        setRandomStage(fight);
    }
}

void handleNonControllableAttacker(Fighter& fighter)
{
    using Type = BattleVars::AttackerType;
    Fight& fight = fighter.fight;
    fight.vars.ATTACKER_TYPE = fighter.isPet()     ? Type::Pet
                               : fighter.isNpc()   ? Type::Npc
                               : fighter.isEnemy() ? Type::Enemy
                                                   : Type::Character;
    // A pet's master comes from its own place, an NPC's is slot 0 of its team. For other fighters
    // master_model is left as it was.
    if (fighter.isPet())
        fight.master_model = fight.at(fighter.place.master());
    else if (fighter.isNpc())
        fight.master_model = fight.at({fighter.place.team, 0});
    fighter.getAttack();
}

void setActionsAvailable(Fighter& fighter, bool isExceptional = false)
{
    Fight& fight = fighter.fight;
    if (!fight.isMainPlayerOrControllable(fighter.place))
        return handleNonControllableAttacker(fighter);

    ActionsManager& actions = fighter.asCharacter()->actions_manager;
    fight.vars.IS_CHOOSING = true;
    fight.controls.offerTurn(*fighter.asCharacter(), isExceptional);
    if (isExceptional) {
        actions.greyOutActions(true);
        fight.agility_bar_manager.enable_actions = true;
    }
    if (fight.setup.BATTLE_MODE == BattleVars::SHADOWWAR_MATCH)
        actions.checkEffectForShadowWar();
    actions.checkUseIntelligenceClass();
    actions.reduceCooldownToHeavyAttackClass();
    // Turns of other controllable fighters don't get here, so they don't advance the round count
    // for the stage.
    if (fighter.place == mainPlayer)
        handlePlayerTurn(fight);
}

// A turn that an effect takes away or limits.
void handleSkipTurns(Fighter& fighter, const Effects::Row& hold)
{
    using enum Effects::Trait;
    const bool isConfused = hold.has(Confuses);
    const bool isForced = hold.has(Confuses, Bars);
    const CharacterModel* character = fighter.asCharacter();

    // Tested first, so a character with an exceptional skill ready gets its limited choice even
    // under a hold that would otherwise force its action or pass its turn.
    if (character && (isForced || hold.has(SkipsTurn)) && character->actions_manager.canUseExceptionalSkill()) {
        fighter.IS_CHAOS = isConfused;
        setActionsAvailable(fighter, true);
    } else if (isForced) {
        fighter.handleChaos();
    } else if (hold.has(Teases)) {
        fighter.handleTease();
    } else if (character && hold.has(Restricts, Seals)) {
        // Restricting or sealing holds still leave a character its turn. Any other fighter under
        // them falls through to startRun, unless an earlier branch took it.
        setActionsAvailable(fighter);
    } else {
        fighter.fight.startRun();
    }
}

} // namespace

void setupViewForAmbush(Fighter& fighter)
{
    takeTheTurn(fighter);
    fighter.effects_manager.areListedNext = true;
    checkForSnakeShadow(fighter);
    checkPurify(fighter);
    fighter.debuff_resist = false;
    resetKnowledgeOfTime(fighter);
    getCriticalAndAccuracyWhenHPBelow(fighter);
    getAccuracyBelowHP(fighter);
    fighter.effects_manager.areListedNext = false;
    fighter.IS_CHAOS = false;
    // Returning here means that durations, cooldowns and the SP of the turn all stay untouched.
    if (losesTurnToSkipTurn(fighter))
        return fighter.fight.startRun();

    // Read before the durations drop, so a hold that runs out in the next step still governs this
    // turn.
    const QString hold = showActiveEffects(fighter);
    deductDurationOfEffects(fighter);
    handleBlockDamage(fighter);
    checkCombustion(fighter);
    fighter.effects_manager.resetHasAddedHpCpEffects();
    resetVarsForNextTurn(fighter);
    fighter.health_manager.addSPOfTurn();
    checkPurifyOnRoundStart(fighter);
    checkPassiveEffects(fighter);
    checkMeridianCutOffFinish(fighter);
    checkDecreaseMaxCPFinish(fighter);
    checkIncreaseMaxHPCPFinish(fighter);
    // The effects above may have ended the match or felled the fighter, so this must come before
    // cooldowns are counted and actions offered.
    if (!fighter.fight.vars.MATCH_RUNNING || hasFallen(fighter))
        return;

    if (CharacterModel* character = fighter.asCharacter())
        character->actions_manager.countCooldownsDown();
    checkBackgroundChangeFinish(fighter);
    if (hold.isEmpty())
        setActionsAvailable(fighter);
    else
        handleSkipTurns(fighter, Effects::rowOf(hold));
}

// Draws until the element differs from the present one, so the stage always changes. The enemies
// follow only if can_set_elements is already on.
void setRandomStage(Fight& fight)
{
    Key element;
    do
        element = battle_stages_fllw[fight.dice.indexIn(std::size(battle_stages_fllw))];
    while (element == fight.setup.stage_mode);
    fight.setup.stage_mode = element.toString();
    fight.scene.stageChanged();
    if (fight.can_set_elements)
        setElementsForStage4(fight);
}

// The enemies get the stage's element and the two after it. The first that lives gets the stage's own.
void setElementsForStage4(Fight& fight)
{
    // Switched on for good here: from the first call on, each setRandomStage gives the enemies new
    // elements too.
    fight.can_set_elements = true;
    const QString& stage = fight.setup.stage_mode;
    const size_t count = std::size(battle_stages_fllw);
    const size_t first = std::ranges::find(battle_stages_fllw, Key(stage)) - battle_stages_fllw;
    // A stage whose name is not among the five elements leaves the enemies as they are.
    if (first == count)
        return;

    bool isStageElementGiven = false;
    for (Fighter* fighter : fight.enemy_team_players) {
        if (!fighter->isEnemy())
            continue;
        // Until setModes returns true, each enemy is offered the stage's own element; after that
        // the slot is the offset. On an earth stage (index 3), slot 1 then gets water (4) and slot
        // 2 wraps to (3 + 2) % 5 = 0, wind.
        const Key element = battle_stages_fllw[(first + (isStageElementGiven ? fighter->place.slot : 0)) % count];
        isStageElementGiven |= static_cast<EnemyModel*>(fighter)->setModes(stage, element.toString());
    }
}

} // namespace combat
