/*
 * Runs the player's side of a turn. offerTurn puts the character into `offered`, shows its bar and
 * starts the clock; turnEnds empties `offered` again, hides the controls and closes the popups
 * tied to the choice. Running and items come in through whoMayAct, which reads `offered` and
 * `isHeld` together with the fight's own flags. endChoice can also hide the bar in the middle of a
 * turn, and then `offered` stays, so that the bar can return.
 */
#include "Combat/controls/PlayerControls.h"

#include "Combat/Battle.h"
#include "Combat/BattleManager.h"
#include "Combat/controls/ActionBar.h"
#include "Combat/controls/BattleItems.h"
#include "Combat/controls/SkillLab.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/Character.h"
#include "app/popups/Notices.h"

using combat::BattleVars;
using combat::CharacterModel;

namespace {

constexpr const char* actionBarNames[] = {"actionBar", "actionBar1", "actionBar2"};

} // namespace

Battle* battleOnStage()
{
    Battle* battle = BattleManager.getBattle();
    return battle && battle->clip.isOnStage() ? battle : nullptr;
}

PlayerControls::PlayerControls(Battle& battle)
    : battle(battle), gearButton(battle.clip["btn_UI_Gear"]),
      sageButton(battle.clip["char_hpcp.btn_activate_senjutsu"]), eventHandler(battle.main.runtime.sound),
      timer(battle.clip["atk_turnTimerTxt"], [this] { onTimeUp(); }), tooltip(battle), speed(battle),
      autoBattle(battle, *this, speed)
{
    for (const char* name : actionBarNames)
        battle.clip[name].hide();
    gearButton.hide();
    sageButton.hide();
}

PlayerControls::~PlayerControls() = default;

void PlayerControls::fillActionBar(CharacterModel& character)
{
    // The slot picks both the art and the place in `bars`, so it must be 0 to 2: slot 1 takes
    // "actionBar1" and bars[1].
    const Clip art = battle.clip[actionBarNames[character.place.slot]];
    bars[character.place.slot] = std::make_unique<ActionBar>(battle, character, art, tooltip);
    eventHandler.addListener(art.find("btnRun"), Event::Click, [this](Event&) { onRun(); });
}

void PlayerControls::begin()
{
    speed.speedApply();
    eventHandler.addListener(sageButton, Event::Click, [this](Event&) { useSageMode(); });
    installLabKeys(battle.main);
}

ActionBar* PlayerControls::barOf(const CharacterModel& character) const
{
    // Null for an enemy, and for a slot whose bar was never filled, so callers that can meet
    // either must check.
    return character.place.team == combat::Team::Player ? bars[character.place.slot].get() : nullptr;
}

// ---- A turn.

CharacterModel* PlayerControls::whoMayAct() const
{
    const BattleVars& vars = battle.fight().vars;
    // `offered` outlives the choice itself, so it isn't enough alone: the fight must still be
    // choosing and running, and no item may be waiting for its answer.
    return vars.IS_CHOOSING && !isHeld && vars.MATCH_RUNNING ? offered : nullptr;
}

void PlayerControls::offerTurn(CharacterModel& character, bool isExceptional)
{
    const combat::Setup& setup = character.fight.setup;
    // Set before the bar is shown, because setActionBarVisible turns away a character who isn't
    // the offered one.
    offered = &character;
    hideSenjutsu(character);
    setActionBarVisible(character, true);
    if (setup.BATTLE_MODE != BattleVars::TEST_MATCH)
        timer.startTurnTimer();

    gearButton.setVisible(battle.showGUI && !isExceptional);
    battle.clip["dh_hint.captureBtn"].setVisible(!isExceptional && setup.capture);
}

// A bar also comes back within its turn, after the Intelligence class has shown itself.
void PlayerControls::setActionBarVisible(CharacterModel& character, bool visible)
{
    ActionBar* bar = barOf(character);
    // Hidden before the early return, so it goes even when the call is for a character without a
    // bar.
    gearButton.hide();
    if (!bar || &character != offered)
        return;
    if (!visible)
        return endChoice();

    bar->refresh();
    bar->clip.show();
    gearButton.setVisible(battle.showGUI && offersItems());
    showSageButton();
    autoBattle.autoTurn();
}

void PlayerControls::whenChoiceEnds(combat::Next closePopup)
{
    popups.push_back(std::move(closePopup));
}

void PlayerControls::endChoice()
{
    // Clearing this also silences an item's answer that is still to come, since that answer acts
    // only while the hold stands.
    isHeld = false;
    for (const auto& bar : bars)
        if (bar)
            bar->clip.hide();
    gearButton.hide();
    sageButton.hide();
    tooltip.hideTooltip();
    // The list is emptied before the first call, so each popup is closed once even if closing one
    // leads back here.
    for (const combat::Next& close : std::exchange(popups, {}))
        close();
}

void PlayerControls::hideActionBars()
{
    turnEnds();
}

void PlayerControls::turnEnds()
{
    stopTurnTimer();
    // A second call finds nobody offered and does no more than stop the timer. By the time the
    // popups close, whoMayAct is already null.
    if (std::exchange(offered, nullptr))
        endChoice();
}

void PlayerControls::stopTurnTimer()
{
    timer.stopTurnTimer();
}

void PlayerControls::onTimeUp()
{
    turnEnds();
    if (battle.fight().vars.MATCH_RUNNING)
        battle.fight().startRun();
}

void PlayerControls::actionsChanged(CharacterModel& character)
{
    if (&character != offered || !character.fight.vars.IS_CHOOSING)
        return; // a hidden bar is drawn when it appears
    barOf(character)->refresh();
    showSageButton();
}

void PlayerControls::hideSenjutsu(CharacterModel& character)
{
    if (ActionBar* bar = barOf(character))
        bar->hideSenjutsu();
}

void PlayerControls::onKeyDown(int key)
{
    const CharacterModel* character = whoMayAct();
    // F works at any time, but Q and W need the main player's own turn; in a teammate's turn they
    // do nothing.
    const bool isOwnTurn = character && character->place == combat::mainPlayer;
    if (key == Qt::Key_F)
        speed.speedCycle();
    else if (key == Qt::Key_Q && isOwnTurn)
        barOf(*character)->onChargeUsed();
    else if (key == Qt::Key_W && isOwnTurn)
        barOf(*character)->onWeaponAttack();
}

// ---- Sage mode, which is the main player's alone.

void PlayerControls::showSageButton()
{
    // Needs an offered character. Rank 8 shows the button and rank 7 doesn't; within that, it is
    // merely disabled while sage mode can't be used.
    sageButton.setVisible(offered->place == combat::mainPlayer && offered->character_manager.getRank() > 7);
    enableButton(sageButton, offered->actions_manager.canUseSageMode());
}

void PlayerControls::useSageMode()
{
    if (CharacterModel* character = whoMayAct())
        character->actions_manager.useSageMode();
}

// ---- Running away. The timer goes on while the player thinks it over.

void PlayerControls::onRun()
{
    if (!whoMayAct())
        return;
    QString words = "Do you want to run away from this battle?";
    if (battle.fight().setup.worldBoss)
        words += "\nIt costs you this try, and your damage won't count.";
    const std::weak_ptr<Screen> question =
        showScreen<Confirmation>(battle.clip, battle.main, words, scope.guard([this] { onRunConfirm(); }));
    // Held weakly, as the question may have been answered and gone before the choice ends.
    whenChoiceEnds([question] {
        if (const auto open = question.lock())
            open->destroy();
    });
}

void PlayerControls::onRunConfirm()
{
    // Asked again, since the turn may have run out after the question was opened.
    if (!whoMayAct())
        return;
    for (combat::Fighter* member : battle.fight().character_team_players)
        if (!member->isDead())
            member->playAnimation("run");
    turnEnds();
    battle.runAway();
}

// ---- Items.

bool PlayerControls::offersItems() const
{
    return offered && offered->fight.vars.IS_CHOOSING && !offered->actions_manager.isGreyedOut();
}

std::function<void(bool)> PlayerControls::holdTurnForItem(const QString& itemId)
{
    CharacterModel* user = whoMayAct();
    if (!user || !offersItems())
        return {};
    isHeld = true;
    timer.pause();
    return scope.guard([this, user, itemId](bool accepted) {
        // The hold is taken off first in either case, or whoMayAct would stay null after a
        // refusal.
        if (!std::exchange(isHeld, false))
            return; // something has ended the battle meanwhile
        if (accepted) {
            // This empties `offered`, which is why the item's user was captured beforehand.
            turnEnds();
            onUseItem(battle, *user, itemId);
        } else {
            timer.resume();
            autoBattle.autoTurn();
        }
    });
}
