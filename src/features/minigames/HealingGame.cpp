#include "features/minigames/HealingGame.h"

#include "Storage/Character.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/CreateFilter.h"
#include "legacy/utils/NumberUtil.h"

namespace {

using legacy::Timeline;

constexpr int tick = 100, ticksPerSecond = 10;
constexpr int TIMER_ALARM = 10; // seconds
constexpr std::array bornOnStage{2, 3, 3};
constexpr int bornTime = 50, npcDieTime = 50; // ticks
constexpr int remedies = 3, MAX_OF_SEQUENCE = 5;
constexpr double stepWidth = 84;

// Of a hundred newcomers, how many are of the first level, and of the first two.
constexpr std::array<std::array<int, 2>, 3> levelsByStage{{{50, 80}, {40, 70}, {30, 60}}};

// The frames at which the art is ready.
constexpr int patientWaits = 11, crossIsGone = 21, introStands = 27;
constexpr int verdictIsRead = 57, heronIsOver = 49;

int below(int count)
{
    return int(legacy::NumberUtil::getRandom() * count);
}

// How long who is healed stays, and who has fainted lies: in ticks, 4 to 6.4 seconds.
int drawStay()
{
    const int seconds = 4 + below(3);
    return seconds * ticksPerSecond + below(5);
}

int drawLevel(int stage)
{
    const auto& share = levelsByStage[size_t(stage - 1)];
    const double part = legacy::NumberUtil::getRandom() * 100;
    return part < share[0] ? 1 : part < share[1] ? 2 : 3;
}

// The numbers from `first`, stirred.
std::vector<int> randomNoRepeat(int first, int count)
{
    std::vector<int> numbers;
    for (int number = first; number < first + count; ++number) {
        numbers.push_back(number);
        std::swap(numbers.back(), numbers[size_t(below(int(numbers.size())))]);
    }
    return numbers;
}

// One of three bars in the same place, the fuller the calmer.
void showShare(const Clip& bars, const QString& prefix, double share, double warnsBelow, double alarmsBelow)
{
    const QString shown = share < alarmsBelow ? "3" : share < warnsBelow ? "2" : "";
    for (const char* number : {"", "2", "3"}) {
        const Clip bar = bars[prefix + number];
        bar.setScaleX(share);
        bar.setVisible(number == shown);
    }
}

} // namespace

HealingGame::HealingGame(Main& main, Clip content, Script script, const Rules* rules)
    : MiniGameStage(main, std::move(content), std::move(script)), rules(*rules), panel(clip["panel"]),
      start([this](Event&) { onReady(); }), next([this](Event&) { nextStage(); }),
      quit([this](Event&) { showFailDialog(); })
{
    for (const char* over : {"timerMC", "healAni"})
        panel[over].setPointerEnabled(false);
    panel["stageTxt"].setText(stageName(currentStage));
    timeNow = at(this->rules.stageTime) * ticksPerSecond;
    showTime();
    onInst(1);
}

// ---- The instructions stand there from the beginning, behind the opening words.
void HealingGame::startGame()
{
    onClick(panel["btnClose"], &HealingGame::onReady);
    onClick(panel["instructionMC.btnLeft"], &HealingGame::onInst, 1);
    onClick(panel["instructionMC.btnRight"], &HealingGame::onInst, 2);
    legacy::Main::initButton(panel["instructionMC.btnGo"], &start, "START");
}

void HealingGame::onInst(int page)
{
    const Clip box = panel["instructionMC"];
    box.gotoAndStop(page);
    box["btnLeft"].setVisible(page == 2);
    box["btnRight"].setVisible(page == 1);
    box["btnGo"].setVisible(page == 2);
    box.find("myTokenTxt").setText(Character.account_tokens);
}

// ---- A stage begins. Who still lay there at the end of the last one lies there until somebody else comes.
void HealingGame::onReady()
{
    panel.gotoAndStop("ready");
    readyGame();
    atFrame(panel["stageAni"], introStands, &HealingGame::readyAniEnd);
}

void HealingGame::nextStage()
{
    ++currentStage;
    onReady();
}

void HealingGame::readyGame()
{
    offClick(panel["btnClose"]);
    onClick(panel["btnClose"], &HealingGame::showFailDialog);
    timeNow = at(rules.stageTime) * ticksPerSecond;
    scoreNow = 0;
    panel["stageTxt"].setText(stageName(currentStage));
    panel["stageAni.stageTxt"].setText(stageName(currentStage));
    panel["targetAni.scoreTxt"].setText(QString("Target: %1").arg(at(rules.stageTargetScore)));
    panel["timerMC"].gotoAndStop(1);
    showTime();
    updateScoring();
}

void HealingGame::readyAniEnd()
{
    panel.gotoAndStop("count");
    atFrame(panel["readyMC"], countdownIsOver, &HealingGame::countAniEnd);
}

void HealingGame::countAniEnd()
{
    panel.gotoAndStop("play");
    onShowPayPanel(panel["payPanel"]);
    for (Bed& bed : patients)
        bed.status = Status::None;
    bornNpcSeq = randomNoRepeat(0, beds);
    for (int newcomer = 0; newcomer < at(bornOnStage); ++newcomer) {
        placeNewcomer(bornNpcSeq.front());
        bornNpcSeq.erase(bornNpcSeq.begin());
    }
    bornNpcCounter = bornTime;
    gameTimer = runClock(tick, [this] { MainTimeCounter(); });
}

// ---- Ten times a second.
void HealingGame::MainTimeCounter()
{
    --timeNow;
    showTime();
    for (int slot = 0; slot < beds && gameTimer.isActive(); ++slot)
        tickBed(slot);
    if (!bornNpcSeq.empty() && --bornNpcCounter <= 0) {
        placeNewcomer(bornNpcSeq.front());
        bornNpcSeq.erase(bornNpcSeq.begin());
        bornNpcCounter = bornTime;
    }
    if (timeNow <= 0 && gameTimer.isActive())
        endStage();
}

void HealingGame::tickBed(int slot)
{
    Bed& bed = patients[size_t(slot)];
    if (bed.status == Status::None)
        return;
    if (--bed.counter > 0) {
        if (const Clip bars = bed.status == Status::Waiting ? bed.npc.find("countBar") : Clip())
            showShare(bars, "percentBar", double(bed.counter) / npcDieTime, 0.5, 0.1);
        return;
    }
    switch (bed.status) {
    case Status::None: return;
    case Status::Waiting: return gotoDie(bed);
    case Status::Treated: return gotoRecovered(bed);
    case Status::Dead: return gotoStand(bed);
    case Status::Healed: return gotoEndAniFinish(slot);
    }
}

void HealingGame::showTime()
{
    const double total = at(rules.stageTime) * ticksPerSecond;
    const double alarm = TIMER_ALARM * ticksPerSecond;
    showShare(panel["bars"], "timebarMC", timeNow / total, 0.5 + 0.5 / total, (alarm + 0.5) / total);
    if (timeNow <= alarm && panel["timerMC"].currentFrame() == 1) {
        panel["timerMC"].gotoAndStop(Timeline::SHOW);
        playSound("heartbeat");
    }
}

void HealingGame::updateScoring() const
{
    const int target = at(rules.stageTargetScore);
    panel["scoreNowTxt"].setText(QString("%1/%2").arg(std::min(scoreNow, target)).arg(target));
}

// ---- Patients.
void HealingGame::placeNewcomer(int slot)
{
    const Clip holder = panel.numbered("npc", slot + 1);
    holder.removeChildren();
    Bed& bed = patients[size_t(slot)];
    bed.lv = drawLevel(currentStage);
    bed.npc = holder.add(clip.numbered("npc_level", bed.lv).another());
    bed.npc.setName("npc");
    bed.status = Status::Waiting;
    bed.counter = npcDieTime;
    atFrame(bed.npc, patientWaits, &HealingGame::npcStand, slot);
    bed.npc.gotoAndPlay(Timeline::SHOW);
}

// It can be treated from now on, by a new row.
void HealingGame::npcStand(int slot)
{
    Bed& bed = patients[size_t(slot)];
    bed.npc.stop();
    bed.step = 0;
    bed.row.resize(size_t(rules.SEQUENCE_ALL_ARRAY[size_t(currentStage - 1)][size_t(bed.lv - 1)]));
    for (size_t place = 0; place < bed.row.size(); ++place) {
        bed.row[place] = below(remedies) + 1;
        const Clip icon = bed.npc.numbered("step", int(place) + 1);
        icon.setX(stepWidth * (double(place) - double(bed.row.size()) / 2));
        icon.gotoAndStop(Timeline::SHOW);
        icon["iconMC"].gotoAndStop("rescue" + QString::number(bed.row[place]));
    }
    npcResetAllStep(bed);
    for (int remedy = 1; remedy <= remedies; ++remedy) {
        const Clip button = bed.npc.numbered("btn", remedy);
        const auto glow = [body = bed.npc["npc"]](Filters filters) {
            return [=](Event&) { body.setFilters(filters); };
        };
        scope.on(button, Event::Click, [=, this](Event&) { npcAddStep(slot, remedy); });
        scope.on(button, Event::RollOver, glow({legacy::CreateFilter::getGlowFilter(Qt::cyan, 12)}));
        scope.on(button, Event::RollOut, glow({}));
    }
}

// What has been given since the row began again stays ticked.
void HealingGame::npcResetAllStep(const Bed& bed) const
{
    for (size_t place = bed.step; place < bed.row.size(); ++place) {
        const Clip icon = bed.npc.numbered("step", int(place) + 1);
        place == bed.step ? icon.gotoAndPlay("select") : icon.gotoAndStop(Timeline::SHOW);
    }
}

void HealingGame::npcAddStep(int slot, int remedy)
{
    Bed& bed = patients[size_t(slot)];
    if (!gameTimer.isActive() || bed.step >= bed.row.size())
        return;
    if (bed.row[bed.step] != remedy) {
        playSound("wrong");
        bed.step = 0;
        const Clip cross = bed.npc["falseAni"];
        atFrame(cross, crossIsGone, [this, slot] {
            if (const Bed& treated = patients[size_t(slot)]; treated.npc.find("step1"))
                npcResetAllStep(treated);
        });
        return cross.gotoAndPlay(2);
    }
    playSound("right");
    bed.npc.numbered("step", int(++bed.step)).gotoAndPlay("tick");
    if (bed.step < bed.row.size())
        bed.npc.numbered("step", int(bed.step) + 1).gotoAndPlay("select");
    else
        gotoRecover(bed);
}

// It counts with the next tick, and only once.
void HealingGame::gotoRecover(Bed& bed)
{
    bed.step = bed.row.size();
    bed.status = Status::Treated;
    bed.counter = 1;
}

void HealingGame::gotoRecovered(Bed& bed)
{
    ++scoreNow;
    updateScoring();
    panel["heartMC"].gotoAndPlay("beat");
    bed.npc.gotoAndPlay("recover");
    showAmount(bed, "+" + QString::number(bed.lv * 10), 0xFFCC00);
    bed.status = Status::Healed;
    bed.counter = drawStay();
}

void HealingGame::gotoDie(Bed& bed)
{
    bed.npc.gotoAndPlay(Timeline::DEAD);
    showAmount(bed, "-50", 0xFF0000);
    bed.status = Status::Dead;
    bed.counter = drawStay();
}

void HealingGame::gotoStand(Bed& bed)
{
    bed.npc.gotoAndPlay(Timeline::STAND);
    bed.status = Status::Waiting;
    bed.counter = npcDieTime;
}

// Only now, as a healed one makes room, is the stage's target looked at.
void HealingGame::gotoEndAniFinish(int slot)
{
    placeNewcomer(slot);
    if (isPassed())
        endStage();
}

void HealingGame::showAmount(const Bed& bed, const QString& amount, QColor color) const
{
    bed.npc["score.txt"].setText(amount);
    bed.npc["score.txt"].setTextColor(color);
    bed.npc["score"].gotoAndPlay(1); // it may have risen once already
}

// ---- A stage ends.
void HealingGame::endStage()
{
    gameTimer.stop();
    const Clip banner = panel[timeNow <= 0 ? "timesUpMC" : "passAniMC"];
    panel["timerMC"].gotoAndStop(1);
    atFrame(banner, verdictIsRead, [=, this] {
        banner.gotoAndStop(1);
        isPassed() ? onWin() : onLose();
    });
    banner.gotoAndPlay(2);
}

void HealingGame::onWin()
{
    if (currentStage == stages) {
        panel.gotoAndStop("complete");
        return onComplete(panel["completeMC"], "Mission Complete");
    }
    panel.gotoAndStop("win");
    panel["displayTxt"].setText(stageName(currentStage + 1));
    legacy::Main::initButton(panel["winNoPay"], &next, "NEXT");
}

void HealingGame::onLose()
{
    panel.gotoAndStop("lose");
    panel["displayTxt"].setText(stageName(currentStage));
    legacy::Main::initButton(panel["againBtn"], &quit, "Exit");
}

// ---- The heron heals all, while the clock waits.
bool HealingGame::canBuyTime() const
{
    return gameTimer.isActive();
}

void HealingGame::onTimeBought()
{
    gameTimer.stop();
    atFrame(panel["healAni"], heronIsOver, &HealingGame::healAllNPC);
    panel["healAni"].gotoAndPlay(2);
    playSound("heal");
}

void HealingGame::healAllNPC()
{
    for (Bed& bed : patients)
        if (bed.status == Status::Waiting || bed.status == Status::Dead)
            gotoRecover(bed);
    gameTimer = runClock(tick, [this] { MainTimeCounter(); });
}
