/*
 * Runs a race of three stages in which the ground moves and the figure stays in place. A stage
 * goes through title and countdown to `onExam`, which starts two loops: a tick that changes the
 * state, and a redraw at each frame that only reads it. Way, obstacles and time left are measured
 * in ticks of actual running, so a stumble holds all three alike. `endRun` stops both loops, at
 * the house or when no time is left, and leads on to the next stage, the report or the words after
 * a loss.
 */
#include "features/minigames/PathGame.h"

#include "Storage/Character.h"
#include "app/kit/Frames.h"
#include "app/kit/PlayerArt.h"
#include "platform/time/Clock.h"

namespace {

constexpr int Timer_Second = 40;                  // milliseconds of a tick
// Five ticks of 40 ms make one step of the path, 200 ms, and five such steps make a second.
constexpr int ticksOfLogic = 5, ticksASecond = 5; // a path's ticks are fifths of a second
constexpr int PENALTY_TIME = 5, TIME_BOUGHT = 10; // seconds
constexpr int lastSeconds = 10;
constexpr int titleStands = 19; // a frame of the stage's title, which leaves during the countdown

// In ticks since an obstacle and its prompt came up. When it is over it has left the stage.
constexpr int OBJECT_ANI_HIT_FRAME = 45, OBJECT_ANI_END_FRAME = 76;
// A prompt starts at 2, so it opens 23 ticks later, at 25, which is 0.92 seconds. Taps count up to
// 48, but an obstacle met on time is settled at 47 and closes the prompt before that.
constexpr int MOUSE_DETECT_HIT_FRAME = 24, MOUSE_DETECT_END_FRAME = 49, promptIsOver = 60;

constexpr double HEAD_ICON_END_X = 580;
constexpr double speed = 30;        // pixels a tick
constexpr double leapsBefore = 285; // an obstacle is that far ahead when it is met
constexpr double houseStandsAt = 900, houseComesFrom = 2280;
constexpr double framesOfTick = 1.6; // the figure is drawn for 40 a second

struct Kind {
    const char* symbol;
    const char* pass;
    const char* fail;
    int halts; // ticks into the stumble
    const char* sound;
};
// Indexed by `Obstacle`, so the order has to be that of the enum. `OBJECT_ENDING` has no entry and
// must not be looked up here.
constexpr Kind kinds[]{
    {"treasury", "s1_2_5_success", "s1_5_6_fail", 14, "dodge"},
    {"hold", "s1_2_5_success", "s2_fail", 5, "dodge"},
    {"enemy", "s3_success", "s3_fail", 7, "slash"},
    {"light", "s4_success", "s4_fail", 11, "fire"},
    {"trap", "s1_2_5_success", "s1_5_6_fail", 14, "dodge"},
    {"light", "s6_success", "s1_5_6_fail", 14, "fire"},
};

// What goes by: how fast against the way itself, and after how many pixels it begins anew.
struct Plane {
    const char* name;
    double pace, period;
};
constexpr Plane planes[]{{"far", 0.05, 1920}, {"smoke", 0.14, 1920}, {"reeds", 0.5, 2880},
                         {"piles", 1, 1920},  {"road", 1, 1920},     {"near", 1.7, 2400}};

QString requirementOf(int seconds)
{
    return QString("Time Requirement: %1s").arg(seconds);
}

} // namespace

// `plan` refers to what `given` points at, which therefore has to outlive the game. `mouseMC` and
// `charMC` are made from `bgMC`, so it has to stay declared before them.
PathGame::PathGame(Main& main, Clip content, const Plan* given)
    : MiniGameStage(main, std::move(content), given->script), plan(*given), bgMC(clip["bgMC"]),
      panelMC(clip["panelMC"]), instructionMC(clip["instructionMC"]), mouseMC(bgMC["mouseMC"]),
      charMC(bgMC["charMC"].add(main.create("CharRunner")))
{
    if (!Character.is_stickman)
        outfit.fillOutfitSelf(charMC);
    getPlayerHead(main, bgMC["runBarMC.iconHolder"]);
    onShowPayPanel(bgMC["payPanel"]);
    onClick(bgMC["btnHelp"], &PathGame::gotoHelp);
    scope.on(mouseMC, Event::Press, [this](Event&) { MouseClick(); });
    prepareStage();
}

void PathGame::startGame()
{
    panelMC.gotoAndStop("intro");
    showBriefing(panelMC, "requestTxt", &PathGame::onOpening);
}

void PathGame::onTimeBought()
{
    timeRequest += TIME_BOUGHT;
}

// Serves the sheet before the first stage and the help during a run; only `onwards` differs.
// `OBJECT_LIGHT2` gets no line of its own, which holds good while it wants as many taps as
// `OBJECT_LIGHT`, as in both plans.
void PathGame::showBriefing(const Clip& sheet, const QString& requirement, void (PathGame::*onwards)())
{
    sheet[requirement].setText(requirementOf(timeRequest));
    for (int type = OBJECT_TREASURY; type <= OBJECT_TRAP; ++type)
        sheet.numbered("taps_", type).gotoAndStop(plan.hits[type]);
    onClick(sheet["btnPay"], onwards);
    onClick(sheet["btnClose"], onwards);
}

void PathGame::prepareStage()
{
    timeRequest = stage().timePass;
    penaltyTime = covered = 0;
    curPathPnt = 0;
    arrival.reset();
    bgMC["skyMC"].gotoAndStop(gameStage);
    for (const Plane& plane : planes)
        bgMC[plane.name].gotoAndStop(gameStage);
    bgMC["stageTxt"].setText(QString("Stage %1/3").arg(gameStage));
    bgMC["payPanel.glowAni"].gotoAndStop("off");
    bgMC["buildingMC"].hide();
    bgMC["payPanel"].show();
    playRunner("stand");
    drawRun();
    charMC.play();
    showTimeLeft();
}

void PathGame::onOpening()
{
    // Has to come before selling starts: it sets `timeRequest` afresh, and time bought during the
    // title or the countdown would be lost if it ran later.
    prepareStage();
    isSelling = true;
    panelMC.gotoAndStop("opening");
    panelMC["stageReadyMC.titleTxt"].setText(stage().title);
    panelMC["timeCountTxt"].setText(requirementOf(timeRequest));
    atFrame(panelMC["stageReadyMC"], titleStands, &PathGame::onReady);
}

void PathGame::onReady()
{
    panelMC.gotoAndStop("ready");
    panelMC["readyAniMC"].setPointerEnabled(false); // it fades over the first steps
    atFrame(panelMC["readyAniMC"], countdownSaysGo, &PathGame::onExam);
}

// Nobody has to run behind the help.
void PathGame::onExam()
{
    instructionMC.gotoAndStop("closed");
    panelMC.gotoAndStop("exam");
    isUnderWay = runningFlag = true;
    playRunner("run");
    onUnpause();
}

void PathGame::gotoNextGame()
{
    ++gameStage;
    onOpening();
}

void PathGame::gotoHelp()
{
    instructionMC.gotoAndStop("open");
    showBriefing(instructionMC, "timeReqTxt", &PathGame::closehelp);
    onPause();
}

void PathGame::closehelp()
{
    instructionMC.gotoAndStop("closed");
    // The help can also be opened during the title or the countdown. Then there is no run to take
    // up again, and `onExam` starts it in its own time.
    if (isUnderWay)
        onUnpause();
}

void PathGame::onPause()
{
    ticking.stop();
    drawing.stop();
}

void PathGame::onUnpause()
{
    // Without this, the first picture after a pause would be drawn a full tick ahead.
    lastTick = Clock::instance().now();
    ticking = runClock(Timer_Second, [this] { refreshGameTimer(); });
    drawing = scope.eachFrame([this] { drawRun(); });
}

void PathGame::refreshGameTimer()
{
    lastTick = Clock::instance().now();
    // The figure goes first because it may stop or release the run, and the check below has to see
    // that on the same tick. The prompt goes on even during a stumble, while `covered` and the
    // obstacle's age stand still.
    updateCharAni();
    updateMouseAni();
    if (!arrival)
        showTimeLeft();
    if (!runningFlag)
        return;
    ++covered;
    ++obstacleFrame;
    if (arrival && covered >= *arrival)
        endRun("win", &PathGame::charWinAniEnd);
    else if (!arrival && covered % ticksOfLogic == 0)
        refreshGameLogic();
}

void PathGame::updateCharAni()
{
    ++actTicks;
    if (act == "run")
        return;
    const auto [first, last] = charMC.labelFrames(act);
    // `actTicks` is at least 1 here, so the 0 that `playRunner` leaves in `haltsAt` never matches,
    // and a passed obstacle doesn't halt the run.
    if (actTicks == haltsAt)
        runningFlag = false;
    // At 1.6 frames a tick, an act whose last frame lies 32 after its first still stands at tick
    // 20, which is 32, and is over at tick 21, which is 33.6.
    if (actTicks * framesOfTick > last - first) {
        runningFlag = true;
        playRunner("run");
    }
}

void PathGame::updateMouseAni()
{
    if (promptFrame == 1)
        return;
    if (++promptFrame == promptIsOver)
        promptFrame = 1;
    if (promptFrame == MOUSE_DETECT_HIT_FRAME + 1) {
        mouseMC.gotoAndStop("tap");
        updateHitNum();
    }
}

void PathGame::refreshGameLogic()
{
    // With no time left the run still goes on until no act, obstacle or prompt is pending. If the
    // end of the path comes up before such a moment, the stage is won.
    const bool isFree = act == "run" && jumpResult == Jump::Nothing && promptFrame == 1;
    if (timeLeft() == 0 && isFree)
        return endRun("lose", &PathGame::charLoseAniEnd);
    // The old obstacle has to be cleared before the next point is looked at. Otherwise one that
    // follows after exactly 15 steps would find the way still taken and be dropped.
    meetObstacle();
    nextPathPoint();
}

void PathGame::meetObstacle()
{
    if (!obstacle)
        return;
    // This is looked at every fifth tick, when the age is 1, 6, 11 and so on, so an obstacle is
    // met at 46 and not at 45. It waits longer if the figure is still in another act.
    if (obstacleFrame >= OBJECT_ANI_HIT_FRAME && act == "run" && jumpResult != Jump::Nothing)
        settleObstacle(jumpResult == Jump::Wait && needHitNum == 0);
    if (obstacleFrame >= OBJECT_ANI_END_FRAME) {
        obstacle.reset();
        bgMC["objectHolder1"].gotoAndStop("none");
        bgMC["objectHolder4"].gotoAndStop("none");
    }
}

// One that would come up while another is still on the way never does.
void PathGame::nextPathPoint()
{
    const std::vector<Point>& path = stage().path;
    // Each step is seen once, since a halted run doesn't get this far. A point whose tick is
    // already past never matches, and it would block all that follow.
    if (curPathPnt >= path.size() || path[curPathPnt].tick != Path_Counter())
        return;
    const Obstacle next = path[curPathPnt++].type;
    if (next == OBJECT_ENDING)
        return pathEnd();
    if (obstacle)
        return;
    obstacle = next;
    obstacleFrame = 1;
    jumpResult = Jump::Wait;
    needHitNum = plan.hits[next];
    promptFrame = 2;
    mouseMC.gotoAndStop("wait");
    bgMC["objectHolder1"].gotoAndStop(kinds[next].symbol);
    bgMC["objectHolder1.taps"].gotoAndStop(needHitNum);
    safeGoto(bgMC["objectHolder4"], kinds[next].symbol);
}

// A tap too many spoils it, even though the number was right before.
void PathGame::MouseClick()
{
    const bool isDetectTime = promptFrame > MOUSE_DETECT_HIT_FRAME && promptFrame < MOUSE_DETECT_END_FRAME;
    if (jumpResult != Jump::Wait || !isDetectTime || !ticking.isActive())
        return;
    // For three taps, the first three bring this to 0, and a fourth before the obstacle is met
    // falls through to the failure below.
    if (needHitNum > 0) {
        --needHitNum;
        playSound("pick");
        return updateHitNum();
    }
    jumpResult = Jump::Fail;
    playSound("wrong");
    mouseMC["iconMC"].hide();
    mouseMC["bombMC"].gotoAndPlay("show");
}

void PathGame::updateHitNum() const
{
    mouseMC["iconMC"].gotoAndStop(QString("%1mouse").arg(needHitNum));
}

void PathGame::settleObstacle(bool isPassed)
{
    const Kind& kind = kinds[*obstacle];
    playRunner(isPassed ? kind.pass : kind.fail);
    playSound(isPassed ? kind.sound : "hit");
    mouseMC.gotoAndStop("idle");
    bgMC["objectHolder1.taps"].hide();
    if (isPassed) {
        mouseMC["successAniMC"].gotoAndPlay("show");
    } else {
        // Set after `playRunner`, which resets it to 0.
        haltsAt = kind.halts;
        penaltyTime += PENALTY_TIME;
        mouseMC["failAniMC"].gotoAndPlay(jumpResult == Jump::Fail ? "over" : "miss");
    }
    // Cleared only now, as the choice between "over" and "miss" still needed it. From here on
    // further taps are ignored, and the obstacle can't be settled twice.
    jumpResult = Jump::Nothing;
    if (const Clip objMC = bgMC["objectHolder1"].find("objMC"))
        objMC.gotoAndPlay(isPassed ? "dead" : "won");
}

void PathGame::playRunner(const QString& label)
{
    act = label;
    actTicks = haltsAt = 0;
}

// The house comes into sight, and nothing can go wrong any more.
void PathGame::pathEnd()
{
    isSelling = false;
    bgMC["payPanel.glowAni"].gotoAndStop("off");
    bgMC["buildingMC"].show();
    bgMC["payPanel"].hide();
    // (2280 - 900) / 30 are 46 more ticks, or 1.84 seconds. While this is set, the tick neither
    // counts down the time shown nor asks for a loss.
    arrival = covered + qRound((houseComesFrom - houseStandsAt) / speed);
}

// The figure's last act plays by itself.
void PathGame::endRun(const QString& label, void (PathGame::*then)())
{
    // The redraw has to stop before the last act starts, since `drawRun` puts the figure on a
    // frame of `act` each time and would break the animation off.
    onPause();
    isUnderWay = isSelling = runningFlag = false;
    drawRun();
    playSound(label);
    bgMC["payPanel.glowAni"].gotoAndStop("off");
    charMC.gotoAndPlay(label);
    atFrame(charMC, charMC.labelFrames(label).end, then);
}

void PathGame::charWinAniEnd()
{
    charMC.stop();
    if (gameStage == int(plan.stages.size())) {
        panelMC.gotoAndStop("complete");
        return onComplete(panelMC["successMC"]);
    }
    panelMC.gotoAndStop("win");
    panelMC["stageTxt"].setText(QString("Stage %1/3").arg(gameStage));
    onClick(panelMC["btnNext"], &PathGame::gotoNextGame);
}

void PathGame::charLoseAniEnd()
{
    charMC.stop();
    panelMC.gotoAndStop("lose");
    onClick(panelMC["btnQuit"], &PathGame::showFailDialog);
}

int PathGame::Path_Counter() const
{
    return covered / ticksOfLogic;
}

// A second counts as gone when it has begun.
int PathGame::timeLeft() const
{
    // Step 0 gives 0, steps 1 to 5 give 1, and step 6 gives 2.
    const int gone = (Path_Counter() + ticksASecond - 1) / ticksASecond;
    return std::max(0, timeRequest - gone - penaltyTime);
}

void PathGame::showTimeLeft() const
{
    const int left = timeLeft();
    const Clip clock = bgMC["timerMC"], text = clock["timer"];
    const QString shown = QString("%1s").arg(left, 2, 10, QChar('0'));
    if (left <= lastSeconds && left > 0)
        bgMC["payPanel.glowAni"].gotoAndStop("on");
    // This is called on every tick, so the beat and the sound below have to be kept to changes of
    // the number. A penalty can jump over a value: from 12 to 7 there is no heartbeat at 10.
    if (text.text() == shown)
        return;
    text.setText(shown);
    text.setTextColor(left <= lastSeconds ? Qt::red : Qt::white);
    if (left > lastSeconds)
        return;
    clock.gotoAndPlay("beat");
    if (left == lastSeconds || left == lastSeconds / 2)
        playSound("heartbeat");
}

// As far as the time has come since the last tick.
void PathGame::drawRun() const
{
    // The limit matters during a purchase: the redraw goes on while no tick renews `lastTick`, and
    // the picture would run away from the state.
    const double sinceTick = std::min(1.0, double(Clock::instance().now() - lastTick) / Timer_Second);
    const double moved = runningFlag ? sinceTick : 0, way = (covered + moved) * speed;
    // After 100 ticks the way is 3000 pixels. The road, with a period of 1920, then stands at
    // -1080, and the far plane, at a pace of 0.05, at -150.
    for (const Plane& plane : planes)
        bgMC[plane.name].setX(-std::fmod(way * plane.pace, plane.period));

    // The 1 makes up for meeting at an age of 46: there the obstacle is exactly `leapsBefore`
    // ahead.
    const double ahead = leapsBefore + (OBJECT_ANI_HIT_FRAME + 1 - obstacleFrame - moved) * speed;
    bgMC["objectHolder1"].setX(bgMC["charMC"].x() + ahead);
    bgMC["objectHolder4"].setX(bgMC["charMC"].x() + ahead);
    if (arrival)
        bgMC["buildingMC"].setX(houseStandsAt + *arrival * speed - way);

    // The path's last tick counts as the whole way. The stretch to the house goes beyond it, hence
    // the limit of 1.
    const double share = std::min(1.0, way / speed / ticksOfLogic / stage().path.back().tick);
    showWay(bgMC["runBarMC.iconHolder"], share, HEAD_ICON_END_X);

    // A ring closes until it is time to tap, and then the time burns down.
    const double prompted = promptFrame + sinceTick;
    // The fuse shrinks from 1 at frame 24 to 0.25 at frame 45. The ring comes in from about 2.5 at
    // frame 2 and reaches 1 at frame 24, just before taps count.
    if (const Clip fuse = mouseMC.find("fuse"))
        fuse.setScale(1 - 0.75 * (prompted - MOUSE_DETECT_HIT_FRAME) / (OBJECT_ANI_HIT_FRAME - MOUSE_DETECT_HIT_FRAME));
    else if (const Clip ring = mouseMC.find("ring"))
        ring.setScale(1 + 1.6 * std::max(0.0, 1 - prompted / MOUSE_DETECT_HIT_FRAME));

    const auto [first, last] = charMC.labelFrames(act);
    const int frame = int((actTicks + sinceTick) * framesOfTick);
    // Running loops through its frames; any other act holds its last one until `updateCharAni`
    // ends it.
    charMC.gotoAndStop(first + (act == "run" ? frame % (last - first + 1) : std::min(frame, last - first)));
}
