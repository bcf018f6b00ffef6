/*
 * Plays out a live battle from the socket's events and answers the server when an animation is
 * over. An action that must be awaited goes through begin(), which flushes what the previous one
 * left, notes the new one in pending and arms a deadline. A weapon or skill outcome waits in
 * actionQueue until the animation's hit shows it through handleHit(); the other kinds show theirs
 * at once. The animation's end, its failure or the deadline leads to acknowledge(), which sends
 * Battle.action.finished. Beside this, awaitServer() arms a silence watch that raises a sign when
 * the server is late.
 */
#include "pvp/battle/PvPBattleHandler.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "build/Theme.h"
#include "platform/data/Json.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/EffectOverlay.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPActionBar.h"
#include "pvp/battle/PvPBattleLoader.h"
#include "pvp/battle/PvPBattleManager.h"

namespace pvp {
namespace {

constexpr int chatLinesKept = 25;
constexpr int longestSkill = 10'000, longestAction = 5000, failedSkillDelay = 600;
constexpr int longestTurn = 1000 * BattleTimer::DEFAULT_TURN_DURATION_SECONDS;

void debug(const char* event, const Value& payload)
{
    if (Character.pvp_debug)
        Log::debug("PvP", QString("[PVP] ") + event + ' ' + json::write(payload));
}

} // namespace

// chatRoom is measured here, before fitSlate() first resizes the lines, so it goes on holding the
// full room that the chat may fill.
PvPBattleHandler::PvPBattleHandler(Battle& battle)
    : battle(battle), timerDisplay(battle.clip["atk_turnTimerTxt"]), chatInput(battle.clip["chatBoxMc.chatInputMc"]),
      line(battle.clip["connectionMC"]), eventHandler(battle.main.runtime.sound),
      chat(battle.clip["chatBoxMc.pvp_match_chat_outputMC"], chatLinesKept, chatInput,
           "battle " + battle.vars.battleId),
      chatRoom(battle.clip["chatBoxMc.pvp_match_chat_outputMC"].boundsIn(battle.clip["chatBoxMc"]))
{
    turnTimer.onTick = [this] { showSeconds(turnTimer.secondsLeft()); };
    turnTimer.onComplete = [this] { onTimeUp(); };
    eventHandler.addListener(battle.clip["btn_close"], Event::Click, [this](Event&) { confirmLeave(); });
    on("connect", &PvPBattleHandler::onConnect);
    on("disconnect", &PvPBattleHandler::onDisconnect);
    listen();
}

PvPBattleHandler::~PvPBattleHandler()
{
    chat.close();
    askForUsedItem();
    closePopups();
    if (const auto open = result.lock())
        open->destroy();
}

void PvPBattleHandler::setup()
{
    // Set before listen() below, which returns before the action events as long as this is false.
    isSetUp = true;
    chat.openInput();
    for (const combat::Team team : {combat::Team::Player, combat::Team::Enemy})
        if (Fighter* fighter = battle.fighter(team))
            fighter->model.onAnimation = [this](const BattleAnimationEvent& event) { onAnimation(event); };
    eventHandler.addListener(chatInput, Event::Enter, [this](Event&) { sendChatMessage(); });
    eventHandler.addListener(battle.clip["btn_UI_Gear"], Event::Click, [this](Event&) { openItems(); });
    eventHandler.addListener(battle.clip["btn_UI_Option"], Event::Click, [this](Event&) { openOptions(); });
    listen();
}

// ---- The connection.

void PvPBattleHandler::on(const char* event, void (PvPBattleHandler::*handler)(const Value&))
{
    // hearServer() comes before the handler because it hides the connection sign: after
    // onDisconnect() it would wipe out the "lost" that had just been shown.
    PvPSocket.on(event, scope, [=, this](const Value& payload) {
        debug(event, payload);
        hearServer();
        (this->*handler)(payload);
    });
}

void PvPBattleHandler::onAct(const char* event, std::function<void(const Value&, Fighter&)> act)
{
    PvPSocket.on(event, scope, [=, this](const Value& action) {
        debug(event, action);
        hearServer();
        // Stopped after hearServer(), which may have just started a new watch; a handler that
        // still waits for the server starts its own.
        silence.stop();
        if (Fighter* actor = battle.fighterWithId(action["id"]))
            act(action, *actor);
        else
            Log::warning("PvPBattleHandler", "Character manager not found");
    });
}

void PvPBattleHandler::onAction(const char* event, Play play)
{
    onAct(event, [=, this](const Value& action, Fighter& actor) {
        if (!isRefused(action, actor))
            (this->*play)(action, actor);
    });
}

void PvPBattleHandler::listen()
{
    on("Battle.ended", &PvPBattleHandler::onBattleEnded);
    on("Battle.gone", &PvPBattleHandler::onBattleGone);
    on("Battle.spectator.count", &PvPBattleHandler::handleSpectatorCount);
    on("Conversation.battle.newMessage", &PvPBattleHandler::handleChatMessage);
    on("Notification.flash", &PvPBattleHandler::handleRefusedLine);
    if (!isSetUp)
        return;
    on("Battle.startAttackBar", &PvPBattleHandler::handleRace);
    on("Battle.action.ambush", &PvPBattleHandler::handleAmbushAction);
    on("Battle.updateInfo", &PvPBattleHandler::handleUpdateInfo);
    onAction("Battle.action.dodge", &PvPBattleHandler::handleDodgeAction);
    onAction("Battle.action.charge", &PvPBattleHandler::handleChargeAction);
    onAction("Battle.action.weapon", &PvPBattleHandler::handleWeaponAction);
    onAction("Battle.action.skill", &PvPBattleHandler::handleSkillAction);
    onAction("Battle.action.scroll", &PvPBattleHandler::handleScrollAction);
    // Skip and run go through onAct(), so an error field in them isn't looked at and they can't be
    // refused.
    onAct("Battle.action.skip", std::bind_front(&PvPBattleHandler::handleSkipAction, this));
    onAct("Battle.action.run", std::bind_front(&PvPBattleHandler::handleRunAction, this));
}

// Whom the server has dismissed doesn't come back by itself: the PvP screen says why.
void PvPBattleHandler::onDisconnect(const Value& reason)
{
    if (reason == "io server disconnect" && !hasEnded)
        return PvPBattleManager.endBattle();
    wasDisconnected = true;
    chat.lose();
    line.gotoAndStop("lost");
    line.show();
}

// While the fighters load, the loader asks the server to go on.
void PvPBattleHandler::onConnect(const Value&)
{
    listen();
    // The exchange comes first in the test so that the flag is cleared whichever path follows. The
    // first connection finds it false and has nothing to catch up on.
    if (!std::exchange(wasDisconnected, false) || hasEnded || !isSetUp)
        return;
    askForUsedItem();
    battle.send("Battle.resync");
    awaitServer(longestTurn);
    for (const combat::Team team : {combat::Team::Player, combat::Team::Enemy})
        if (Fighter* fighter = battle.fighter(team))
            fighter->actions.resendReady();
}

void PvPBattleHandler::awaitServer(int milliseconds)
{
    constexpr int patience = 5000;
    // A watch that already runs is left as it is, not prolonged: after awaitServer(20000), which
    // ends at 25,000 ms, a plain awaitServer() changes nothing. Whoever needs a fresh count stops
    // silence first.
    if (silence.isActive())
        return;
    silence = scope.after(milliseconds + patience, [this] {
        if (wasDisconnected || hasEnded || mayChoose())
            return;
        line.gotoAndStop("silent");
        line.show();
    });
}

// A chat line shows that the connection is well, but the battle may still have to wait.
void PvPBattleHandler::hearServer()
{
    // With the sign hidden, a new count of 5000 ms starts, so it comes back if the battle stays
    // still. While disconnected, arming the watch is left to onConnect().
    if (line.isVisible() && !wasDisconnected)
        awaitServer();
    line.hide();
}

// ---- The turns.

// The bar shows it, and the server then names who acts.
void PvPBattleHandler::handleRace(const Value&)
{
    // Without the stop, an older watch would go on with whatever it had left, and awaitServer()
    // wouldn't replace it by a full 5000 ms.
    silence.stop();
    awaitServer();
}

void PvPBattleHandler::handleAmbushAction(const Value& turn)
{
    constexpr int longest = BattleTimer::DEFAULT_TURN_DURATION_SECONDS;
    if (hasEnded)
        return;
    silence.stop();
    if (battle.isSpectator)
        return turnTimer.startTurnTimer(longest);
    battle.beginTurns();
    turnOwner = turn["id"].toInt();
    // A t below 1 or above the default length is replaced by the default, so the clock can't start
    // at nothing or outlast the longestTurn that onConnect() reckons with.
    const int given = turn["t"].toInt(), seconds = given >= 1 && given <= longest ? given : longest;
    PvPActionBar* bar = battle.actionBar();
    if (turnOwner != battle.ownId) {
        if (bar)
            bar->hideActionBar();
        // The opponent gets the turn plus the 5000 ms of patience: with 10 seconds given, the sign
        // comes after 15,000 ms.
        awaitServer(seconds * 1000);
        return stopTurnTimer();
    }
    if (!bar)
        return Log::warning("PvPBattleHandler", "Character manager not found");
    bar->showActionBar();
    turnTimer.startTurnTimer(seconds);
    showSeconds(turnTimer.secondsLeft());
}

void PvPBattleHandler::showSeconds(int seconds)
{
    timerDisplay.show();
    timerDisplay["txt"].setText(seconds);
}

void PvPBattleHandler::stopTurnTimer()
{
    turnTimer.stopTurnTimer();
    timerDisplay.hide();
}

// Hides the clock like stopTurnTimer(), but the seconds left are kept: paused at 9, it shows 9
// again when isRefused() resumes it.
void PvPBattleHandler::pauseTurnTimer()
{
    turnTimer.pauseTurnTimer();
    timerDisplay.hide();
}

// One that was paused goes on with the seconds it had left; one that runs, runs.
void PvPBattleHandler::resumeTurnTimer()
{
    if (turnTimer.resumeTurnTimer() || turnTimer.isRunning())
        showSeconds(turnTimer.secondsLeft());
}

void PvPBattleHandler::onTimeUp()
{
    battle.send("Battle.action.timeout");
    awaitServer();
    if (PvPActionBar* bar = battle.actionBar(); bar && turnOwner == battle.ownId)
        bar->hideActionBar();
}

// ---- The actions.

// Its actor may choose again. What is said of another's is no concern of ours: it plays.
bool PvPBattleHandler::isRefused(const Value& action, const Fighter& actor)
{
    // A refusal ends here, before begin(), so neither pending nor actionQueue has changed and the
    // player returns to the same turn with the seconds left.
    if (actor.character_manager.getID() != battle.ownId || !action["error"].toBool())
        return false;
    battle.main.showMessage(action["error"].toString());
    usedItem.clear();
    if (PvPActionBar* bar = actor.actions.bar(); bar && !hasEnded) {
        bar->showActionBar();
        resumeTurnTimer();
    }
    return true;
}

void PvPBattleHandler::handleDodgeAction(const Value&, Fighter& actor)
{
    begin("dodge", actor);
    // act() answers false when nothing plays. No end would then be reported, so the action is
    // acknowledged on the spot instead of waiting for the deadline.
    if (!actor.model.act("dodge"))
        acknowledge("dodge");
}

void PvPBattleHandler::handleChargeAction(const Value& action, Fighter& actor)
{
    begin("charge", actor);
    actor.updateStats(action["stat"]);
    const bool plays = actor.model.act("charge");
    battle.overlay().showOverlays(action["overlays"], &actor);
    if (!plays)
        acknowledge("charge");
}

void PvPBattleHandler::handleWeaponAction(const Value& action, Fighter& actor)
{
    // begin() has to come before the push: it flushes the queue, and an action already in it would
    // show its outcome before its own blow.
    begin("weapon", actor);
    actionQueue.push_back(action);
    if (actor.model.attackWithWeapon())
        return;
    PvPBattleLoader::reportError(battle, "weapon label", actor.character_manager.getWeapon());
    if (!actor.model.act("attack_01"))
        forceFinish("weapon");
}

void PvPBattleHandler::handleSkillAction(const Value& action, Fighter& actor)
{
    if (const QString name = action["skillName"].toString(); !name.isEmpty())
        battle.main.showMessage(name);
    begin("skill", actor);
    actionQueue.push_back(action);
    const QString skillId = action["skillId"].toString();
    if (action["copySkill"].toBool())
        actor.actions.playCopySkill(skillId);
    else if (!actor.actions.playSkill(skillId))
        onSkillAnimationFailed(skillId, actor.character_manager.getID());
}

void PvPBattleHandler::handleScrollAction(const Value& action, Fighter& actor)
{
    if (PvPActionBar* bar = actor.actions.bar()) {
        if (!action["scrolls"].isNone()) {
            actor.character_manager.updateScrolls(action["scrolls"].toInt());
            bar->updateScrollsDisplay();
        }
        takeUsedItem();
    }
    begin("scroll", actor);
    if (const auto open = gear.lock())
        open->destroy();
    battle.overlay().showOverlays(action["overlays"]);
    applyStats(action["stats"]);
    if (!actor.model.act("item"))
        acknowledge("scroll");
}

void PvPBattleHandler::handleSkipAction(const Value& action, Fighter& actor)
{
    if (PvPActionBar* bar = actor.actions.bar(); bar && !action["effect_name"].isNone()) {
        battle.main.showMessage(action["effect_name"].toString());
        bar->hideActionBar();
    }
    // There is no begin() here, nor in handleRunAction(): these actions set nothing pending and
    // arm no deadline, so the watch on the server starts right away.
    stopTurnTimer();
    awaitServer();
}

void PvPBattleHandler::handleRunAction(const Value&, Fighter& actor)
{
    actor.actions.showCharacterMc();
    actor.model.act("run");
    stopTurnTimer();
    awaitServer();
}

// ---- What an action has done, and its end.

// Whatever the last one has done shows first, and a skill that is still under way ends. A turn that was offered once
// more while the player chose is over.
void PvPBattleHandler::begin(const QString& kind, Fighter& actor)
{
    flush();
    stopTurnTimer();
    if (PvPActionBar* bar = actor.actions.bar())
        bar->hideActionBar();
    actor.actions.showCharacterMc();
    battle.bringToFront(actor);
    // Drops an earlier action that hasn't ended, without acknowledging it; if its end still comes,
    // acknowledge() sends it under its own kind.
    clearPending();
    pending = {kind, actor.character_manager.getID()};
    deadline = scope.after(kind == u"skill" ? longestSkill : longestAction, [this, kind] {
        Log::warning("PvPBattleHandler", "animasi " + kind + " tidak selesai, lanjut");
        forceFinish(kind);
    });
}

void PvPBattleHandler::clearPending()
{
    deadline.stop();
    pending = {};
}

void PvPBattleHandler::flush()
{
    while (!actionQueue.empty())
        handleHit();
}

void PvPBattleHandler::handleHit()
{
    // An animation that strikes three times for one outcome finds the queue empty from the second
    // hit on.
    if (actionQueue.empty())
        return;
    const Value action = actionQueue.front();
    actionQueue.pop_front();
    const Value actorId = action["id"], targets = action["targets"];
    // targets is one id or a list, and a single 7 becomes [7]. The actor is left out even if
    // named, so that a skill on itself doesn't break off its own animation with a hit.
    if (action["action"] == "weapon" || action["action"] == "skill")
        for (const Value& target : targets.isList() ? targets : Value::list({targets}))
            if (Fighter* struck = battle.fighterWithId(target); struck && struck != battle.fighterWithId(actorId))
                struck->model.act(action["dodged"].toBool() ? "dodge" : "hit");
    if (Fighter* actor = battle.fighterWithId(actorId))
        actor->updateStats(action["stat"]);
    // stat belongs to the actor alone, stats is a list of {id, stat}; where both name the actor,
    // the list is applied last.
    applyStats(action["stats"]);
    battle.overlay().showOverlays(action["overlays"]);
}

void PvPBattleHandler::applyStats(const Value& list)
{
    for (const Value& entry : list)
        if (Fighter* fighter = battle.fighterWithId(entry["id"]))
            fighter->updateStats(entry["stat"]);
}

void PvPBattleHandler::onAnimation(const BattleAnimationEvent& event)
{
    if (event.type == BattleAnimationEvent::HIT)
        return handleHit();
    // A weapon animation that ended without a hit would otherwise leave its outcome queued.
    if (event.type == BattleAnimationEvent::WEAPON_FINISHED)
        flush();
    // pending.kind holds "scroll" for an item, so that event is translated; for the others the
    // event's text has to equal the kind given to begin().
    acknowledge(event.type == BattleAnimationEvent::ITEM_FINISHED ? "scroll" : event.type.toString());
}

void PvPBattleHandler::handleSkillFinished(const QString& skillId)
{
    flush();
    acknowledge("skill", skillId);
}

void PvPBattleHandler::acknowledge(const QString& kind, const QString& skillId)
{
    // A late end of an earlier action may have another kind than the pending one: it is still
    // sent, but the current action keeps its deadline. A charge that ends while a skill is pending
    // leaves the skill's 10,000 ms running.
    if (pending.kind == kind) {
        clearPending();
        awaitServer();
    }
    Value finished = Value::record({{"action", kind}});
    if (!skillId.isEmpty())
        finished.set("skillId", skillId);
    battle.send("Battle.action.finished", finished);
}

void PvPBattleHandler::forceFinish(const QString& kind)
{
    // In this order the outcome shows and the actor stands again before the server hears of the
    // end and can send the next action.
    const int actorId = pending.actorId;
    flush();
    restore(actorId);
    acknowledge(kind);
}

void PvPBattleHandler::restore(int actorId)
{
    if (Fighter* actor = battle.fighterWithId(actorId)) {
        actor->actions.showCharacterMc();
        actor->model.rest();
    }
}

void PvPBattleHandler::onSkillAnimationFailed(const QString& skillId, int actorId)
{
    flush();
    restore(actorId);
    // pending stays set during these 600 ms, with the deadline still armed. skillId is copied,
    // since the reference may not outlive the call.
    scope.after(failedSkillDelay, [this, skillId] { acknowledge("skill", skillId); });
}

// ---- Between the turns.

void PvPBattleHandler::handleUpdateInfo(const Value& update)
{
    if (Fighter* fighter = battle.fighterWithId(update["id"])) {
        PvPActionBar* bar = fighter->actions.bar();
        if (!update["skillCooldowns"].isNone())
            fighter->actions.updateSkillsCooldownDisplay(update["skillCooldowns"]);
        fighter->updateStats(update["stat"]);
        if (bar && !update["scrolls"].isNone()) {
            fighter->character_manager.updateScrolls(update["scrolls"].toInt());
            bar->updateScrollsDisplay();
        }
    }
    applyStats(update["stats"]);
    for (const Value& entry : update["stats"])
        if (Fighter* fighter = battle.fighterWithId(entry["id"]); fighter && !entry["es"].isNone())
            fighter->character_manager.updateEnemyRandomSkills(entry["es"]);
    if (PvPActionBar* bar = battle.actionBar())
        bar->updateSageModeButton();
    if (const QString place = update["changeBg"].toString(); !place.isEmpty())
        battle.loader().loadBackground(place);
    // The presence of resetBg is enough, its value isn't read. If changeBg came too, this later
    // load replaces the first.
    if (!update["resetBg"].isNone())
        battle.loader().loadBackground(battle.vars.battleBackground);
    battle.overlay().showOverlays(update["overlays"]);
}

void PvPBattleHandler::handleSpectatorCount(const Value& count)
{
    battle.clip["spectatorViewMC.txt"].setText(count.toInt());
}

void PvPBattleHandler::handleChatMessage(const Value& message)
{
    chat.add(message);
    fitSlate();
}

void PvPBattleHandler::handleRefusedLine(const Value&)
{
    chat.refuse();
}

// The slate under the lines is as high as they are, up to the room that the art gives them.
void PvPBattleHandler::fitSlate()
{
    constexpr double margin = 12, corner = 16;
    const Clip slate = battle.clip["chatBoxMc.slate"], lines = battle.clip["chatBoxMc.pvp_match_chat_outputMC"];
    // The block keeps its bottom edge and grows upward. With a room from 10 to 110 and 36 of text,
    // height is 40 and y is 70, and the slate starts at 58 and is 64 high. Text of 150 is held to
    // 100, so y is 10.
    const double height = std::min(lines.textSize().height() + 4, chatRoom.height());
    lines.setHeight(height);
    lines.setY(chatRoom.bottom() - height);
    QColor color(theme::ink);
    color.setAlpha(160);
    slate.clearDrawing();
    slate.drawRect({0, lines.y() - margin, chatRoom.width() + 3 * margin, height + 2 * margin}, color, corner);
    chat.show();
}

void PvPBattleHandler::sendChatMessage()
{
    chat.send([this](const QString& words) {
        battle.send("Conversation.battle.sendMessage", Value::record({{"message", words}}));
    });
}

} // namespace pvp
