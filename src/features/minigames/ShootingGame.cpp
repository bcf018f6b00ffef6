/*
 * Runs a shooting gallery in which boards rise in ten slots and the player has four hearts to last
 * out the clock. A stage goes from onReady through a title and a countdown to onExam, and from
 * there refreshGameTimer drives it, firing the waves of the stage's path and ending the stage at
 * its last tick. A board runs by the frame hooks that raise sets, from rising through waiting to
 * onHit or onMissed, which change the hearts. isShooting marks a stage as under way even while the
 * help holds the clock.
 */
#include "features/minigames/ShootingGame.h"

#include "legacy/utils/NumberUtil.h"
#include "platform/display/Stage.h"

namespace {

constexpr int tenthOfSecond = 100;  // the tick, in milliseconds
// At 100 ms a tick this makes 32 seconds of play.
constexpr int Timer_Max_Tick = 320; // of a stage
constexpr int ticksToLose = 7;
constexpr int FULL_HEART_NORMAL = 4, numberOfSlots = 10;
constexpr double timeIconEndX = 560;

// The frames at which the art is ready.
constexpr int timeIsCalled = 57;
constexpr int bombBlinds = 2, bombHasSwept = 33;

// raise indexes this with a Kind, so the order must be that of the enum.
constexpr const char* kindLabels[]{"enemy", "trap", "heart"};

int getRandom(int below)
{
    return int(legacy::NumberUtil::getRandom() * below);
}

const char* eitherSide()
{
    return getRandom(2) == 1 ? "dummy_hit_left" : "dummy_hit_right";
}

} // namespace

ShootingGame::ShootingGame(Main& main, Clip content, const Plan* given)
    : MiniGameStage(main, std::move(content), given->script), plan(*given), fieldMC(clip["fieldMC"]),
      panelMC(clip["panelMC"]), helpMC(clip["helpMC"]), cursorMC(clip["cursorMC"])
{
    // The frame hooks keep references to these slots, so the vector must not grow after the
    // constructor.
    for (int number = 1; number <= numberOfSlots; ++number)
        slots.push_back({fieldMC.numbered("enemy", number)});
    for (const char* overlay : {"bombMC", "flashMC", "cursorMC"})
        clip[overlay].setPointerEnabled(false);
    cursorMC.hide();
    clip["stageTxt"].setText(stageName());
    showTime();
    onShowPayPanel(clip["payPanel"]);
    onClick(clip["btnHelp"], &ShootingGame::gotoHelp);
    scope.on(fieldMC, Event::Press, [this](const Event& shot) { handleHitTest(shot.stagePoint); });
    scope.on(clip, Event::Move, [this](const Event& move) { replaceCursor(move.stagePoint); });
    atFrame(clip["bombMC"], bombBlinds, &ShootingGame::stopAllEnemy);
    atFrame(clip["bombMC"], bombHasSwept, &ShootingGame::allEnemyClean);
}

void ShootingGame::startGame()
{
    panelMC.gotoAndStop("intro");
    showPages(panelMC["instMC"], &ShootingGame::onReady);
}

// A second light would be lost in the first.
bool ShootingGame::canBuyTime() const
{
    return gameTimer.isActive() && clip["bombMC"].currentLabel() == "idle";
}

// ---- The pages that explain it.
void ShootingGame::showPages(const Clip& pages, void (ShootingGame::*onwards)())
{
    onClick(pages["btnClose"], onwards);
    onClick(pages["btnLeft"], &ShootingGame::turnPage, pages, -1);
    onClick(pages["btnRight"], &ShootingGame::turnPage, pages, 1);
    turnPage(pages, 0);
}

void ShootingGame::turnPage(const Clip& pages, int by)
{
    // With by = 0 the page stays and only the arrows are set, as showPages needs at first. On page
    // 1 of 3 that leaves just the right one.
    pages.gotoAndStop(pages.currentFrame() + by);
    pages["btnLeft"].setVisible(pages.currentFrame() > 1);
    pages["btnRight"].setVisible(pages.currentFrame() < pages.totalFrames());
    if (const Clip btnGo = pages.find("btnGo"))
        onClick(btnGo, &ShootingGame::onReady);
}

void ShootingGame::gotoHelp()
{
    helpMC.gotoAndStop("open");
    showPages(helpMC["instructionMC"], &ShootingGame::closehelp);
    // Between stages, in the countdown and after the last heart no clock runs, so there is nothing
    // to pause.
    if (!gameTimer.isActive())
        return;
    gameTimer.stop();
    putDownSight();
    stopAllEnemy();
}

void ShootingGame::closehelp()
{
    helpMC.gotoAndStop("closed");
    // Resumes only what gotoHelp stopped. Before the stage is under way it is onExam that starts
    // the clock, and after the last heart the clock must stay still until gotoLose.
    if (!isShooting || numCurrentHeart == 0)
        return;
    onUnpause();
    runAllEnemy();
}

// ---- A stage.
void ShootingGame::onReady()
{
    numCurrentHeart = FULL_HEART_NORMAL;
    for (int heart = 1; heart <= FULL_HEART_NORMAL; ++heart)
        clip["heartBarMC"].numbered("heart", heart).gotoAndStop("full");
    curPathPnt = 0;
    Timer_Tick = 0;
    showTime();
    allEnemyClean();
    for (const char* part : {"skyMC", "roofs", "wall", "washing", "tubs", "lanterns"})
        fieldMC[part].gotoAndStop(gameStage);
    clip["stageTxt"].setText(stageName());

    panelMC.gotoAndStop("ready");
    panelMC["stageReadyMC.titleTxt"].setText(stage().title);
    atFrame(panelMC["stageReadyMC"], titleIsRead, &ShootingGame::onCount);
}

void ShootingGame::onCount()
{
    panelMC.gotoAndStop("count");
    panelMC["countMC"].setPointerEnabled(false); // it fades over the first targets
    atFrame(panelMC["countMC"], countdownSaysGo, &ShootingGame::onExam);
}

// The stage waits for nobody who reads the help, but nobody has to play behind it.
void ShootingGame::onExam()
{
    helpMC.gotoAndStop("closed");
    panelMC.gotoAndStop("exam");
    isShooting = true;
    onUnpause();
}

void ShootingGame::onUnpause()
{
    gameTimer = runClock(tenthOfSecond, [this] { refreshGameTimer(); });
    sight = ::Stage::current().hidePointer();
    cursorMC.show();
    replaceCursor(::Stage::current().pointer());
}

void ShootingGame::refreshGameTimer()
{
    ++Timer_Tick;
    showTime();
    replaceCursor(::Stage::current().pointer()); // a board may have come or gone under it
    const std::vector<Wave>& path = *stage().path;
    // At most one wave is fired in a tick, and only on its exact tick, so the ticks of a path must
    // strictly rise: with waves at 5, 12, 12 the third would never match and would hold up all
    // that follow.
    if (curPathPnt < path.size() && path[curPathPnt].tick == Timer_Tick)
        fire(path[curPathPnt++]);
    if (Timer_Tick == Timer_Max_Tick)
        runTimerFinish();
}

void ShootingGame::runTimerFinish()
{
    isShooting = false;
    gameTimer.stop();
    putDownSight();
    // Otherwise a board still standing could run to its end and cost a heart after the time.
    allEnemyClean();
    playSound("right");
    panelMC.gotoAndStop("timeup");
    atFrame(panelMC["timeUpMC"], timeIsCalled, &ShootingGame::checkWinLose);
}

// Whoever is still there has cleared it.
void ShootingGame::checkWinLose()
{
    if (gameStage == int(plan.stages.size())) {
        clip["payPanel"].hide();
        panelMC.gotoAndStop("complete");
        return onComplete(panelMC["successMc"]);
    }
    panelMC.gotoAndStop("clear");
    panelMC["stageTxt"].setText(stageName());
    onClick(panelMC["btnNext"], &ShootingGame::gotoNextGame);
    onClick(panelMC["btnClose"], &ShootingGame::gotoNextGame);
}

void ShootingGame::gotoNextGame()
{
    ++gameStage;
    onReady();
}

void ShootingGame::gotoLose()
{
    isShooting = false;
    allEnemyClean();
    panelMC.gotoAndStop("lose");
    panelMC["detailTxt"].setText(stageName());
    onClick(panelMC["btnQuit"], &ShootingGame::showFailDialog);
    onClick(panelMC["btnClose"], &ShootingGame::showFailDialog);
}

// ---- The boards.
void ShootingGame::fire(const Wave& wave)
{
    for (int left = wave.count; left > 0; --left) {
        // Gathered anew for each board, since raise has just filled a slot. If all are taken, the
        // rest of the wave is dropped.
        std::vector<Slot*> free;
        for (Slot& slot : slots)
            if (slot.isIdle())
                free.push_back(&slot);
        if (free.empty())
            return;
        Slot& slot = *free[size_t(getRandom(int(free.size())))];
        if (wave.count == oneHeart)
            return raise(slot, Heart);
        raise(slot, getRandom(10) <= wave.chance / 10 ? Enemy : Trap);
    }
}

void ShootingGame::raise(Slot& slot, Kind kind)
{
    slot.clip.gotoAndStop(kindLabels[kind]);
    const Clip dummy = slot.dummy();
    const auto at = [&](int frame, auto action) { scope.atFrame(dummy, frame, action); };
    // The hooks follow the dummy's frames. Once risen it waits in letStand; then it plays
    // dummy_end, during which isWaiting still holds and a late shot counts. From dummy_gone on it
    // can't be hit, and at the last frame it counts as missed.
    at(dummy.labelFrames("dummy_start").end, [this, &slot] {
        slot.isWaiting = true;
        slot.stood = 0;
        letStand(slot);
    });
    for (const char* hit : {"dummy_hit_left", "dummy_hit_right"})
        at(dummy.labelFrames(hit).end, [this, &slot, kind] { onHit(slot, kind); });
    at(dummy.labelFrames("dummy_gone").start, [&slot] { slot.isWaiting = false; });
    at(dummy.totalFrames(), [this, &slot, kind] { onMissed(slot, kind); });
    dummy.gotoAndPlay("dummy_start");
}

void ShootingGame::letStand(Slot& slot)
{
    slot.dummy().stop();
    // Counts the ticks stood, so that a pause can be taken up where it was left: with a stay of 20
    // and 8 already stood, 12 more ticks follow. stood must hold a number on entry and is emptied
    // at the end.
    slot.stay = scope.every(
        tenthOfSecond, [&slot] { ++*slot.stood; }, plan.stay - *slot.stood,
        [&slot] {
            slot.stood.reset();
            slot.dummy().gotoAndPlay("dummy_end");
        });
}

void ShootingGame::onHit(Slot& slot, Kind kind)
{
    if (kind == Trap) {
        loseHeart();
        resetEnemyAfter(slot, "penaltyMC");
    } else if (kind == Heart) {
        gainHeart();
        resetEnemyAfter(slot, "heartMC");
    } else {
        slot.clip.gotoAndStop("idle");
    }
}

void ShootingGame::onMissed(Slot& slot, Kind kind)
{
    // Only an enemy let go costs a heart; a trap or a heart board may sink without harm.
    if (kind == Enemy) {
        loseHeart();
        resetEnemyAfter(slot, "penaltyMC");
    } else {
        slot.clip.gotoAndStop("idle");
    }
}

void ShootingGame::resetEnemyAfter(Slot& slot, const QString& name)
{
    // The dummy is idle now, but the slot keeps its kind until the effect is over, so that no new
    // board rises into it.
    slot.dummy().gotoAndStop("idle");
    const Clip effect = slot.dummy()[name];
    effect.gotoAndPlay("show");
    scope.atFrame(effect, effect.totalFrames(), [&slot] { slot.clip.gotoAndStop("idle"); });
}

void ShootingGame::stopAllEnemy()
{
    for (const Slot& slot : slots) {
        // Leaves stood as it is, unlike allEnemyClean, so that runAllEnemy can go on from it.
        slot.stay.stop();
        if (!slot.isIdle())
            slot.dummy().stop();
    }
}

void ShootingGame::runAllEnemy()
{
    for (Slot& slot : slots) {
        // A board that was waiting stands out the rest of its time, and one caught rising or
        // sinking plays on. An idle dummy in a taken slot is showing an effect and must not be set
        // off again.
        if (slot.stood)
            letStand(slot);
        else if (!slot.isIdle() && slot.dummy().currentLabel() != "idle")
            slot.dummy().play();
    }
}

void ShootingGame::allEnemyClean()
{
    for (Slot& slot : slots) {
        slot.stay.stop();
        slot.stood.reset();
        slot.isWaiting = false;
        slot.clip.gotoAndStop("idle");
    }
}

// ---- The hand.
ShootingGame::Slot* ShootingGame::targetAt(QPointF stagePoint)
{
    const auto found = std::ranges::find_if(
        slots, [&](const Slot& slot) { return slot.isWaiting && slot.clip["area"].covers(stagePoint); });
    return found == slots.end() ? nullptr : &*found;
}

void ShootingGame::handleHitTest(QPointF stagePoint)
{
    if (!isShooting)
        return;
    replaceCursor(stagePoint);
    cursorMC["shotMC"].gotoAndPlay("shot");
    if (Slot* slot = targetAt(stagePoint)) {
        playSound("hit");
        // Shut before the hit plays, so that a second shot finds no target here and the stay can't
        // send the board to dummy_end halfway through.
        slot->isWaiting = false;
        slot->stay.stop();
        slot->stood.reset();
        slot->dummy().gotoAndPlay(eitherSide());
        return;
    }
    playSound("dodge");
    if (const Clip missAni = fieldMC["missAni"]; missAni.currentLabel() == "idle") {
        const QPointF place = fieldMC.fromStage(stagePoint);
        missAni.moveTo(place.x(), place.y());
        missAni.gotoAndPlay(eitherSide());
    }
}

void ShootingGame::replaceCursor(QPointF stagePoint)
{
    if (!sight)
        return;
    const QPointF place = clip.fromStage(stagePoint);
    cursorMC.moveTo(place.x(), place.y());
    cursorMC.gotoAndStop(targetAt(stagePoint) ? "over" : "idle");
}

void ShootingGame::putDownSight()
{
    sight.reset();
    cursorMC.hide();
}

// ---- Hearts and time. The end comes a moment after the last heart.
void ShootingGame::loseHeart()
{
    // The boards still run between the last heart and gotoLose. Another loss would otherwise ask
    // for a heart 0 and call gotoLose a second time.
    if (numCurrentHeart == 0)
        return;
    clip["heartBarMC"].numbered("heart", numCurrentHeart--).gotoAndPlay("empty");
    clip["flashMC"].gotoAndPlay("beat");
    playSound("wrong");
    if (numCurrentHeart > 0)
        return;
    gameTimer.stop();
    putDownSight();
    after(ticksToLose * tenthOfSecond, &ShootingGame::gotoLose);
}

void ShootingGame::gainHeart()
{
    playSound("heal");
    // A heart board hit after the last heart must not bring the player back, as gotoLose is
    // already on its way.
    if (numCurrentHeart > 0 && numCurrentHeart < FULL_HEART_NORMAL)
        clip["heartBarMC"].numbered("heart", ++numCurrentHeart).gotoAndStop("full");
}

void ShootingGame::showTime() const
{
    // The cast matters: in whole numbers tick 80 of 320 would give 0 instead of 0.25 of the way.
    showWay(clip["runBarMC.iconMC"], double(Timer_Tick) / Timer_Max_Tick, timeIconEndX);
}
