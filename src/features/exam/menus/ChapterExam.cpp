/*
 * Runs the menu of an exam whose stages are split into chapters. The constructor asks for the
 * records, and each reply leads to onShow, which sets up the stage buttons; a click on one opens
 * its chapters in the right panel, and the claim button there starts the chapter shown. The
 * panel's animation and the reply can finish in either order, so both onRest and onShow call
 * greetWhoeverHasPassed, which acts once the panel rests and the records are in. The closing
 * scroll then runs by frame callbacks and ends in the subclass's closeExamScroll.
 */
#include "features/exam/menus/ChapterExam.h"

#include "Storage/Character.h"
#include "app/kit/PlayerArt.h"

namespace {

constexpr int stages = 6, chaptersOfAStage = 2, mostChapters = 3;

// Stages and chapters count from 1, the exam's records from 0.
int recordOf(int stage, int chapter)
{
    // Stage 1 chapter 1 is record 0, and stage 6 chapter 3 is 2 * 5 + 3 - 1 = 12, the thirteenth
    // record.
    return chaptersOfAStage * (stage - 1) + chapter - 1;
}

} // namespace

ChapterExam::ChapterExam(Main& main, Clip content, const Kind& kind)
    : ExamMenu(main, std::move(content), kind.exam), kind(kind), panel(clip["panelMC.panel"]),
      rightPanel(panel["rightPanel"]), finishAni(panel["finishAni"])
{
    coverHub();
    // The button just starts the exit animation; the screen is destroyed when the panel reaches
    // its last frame.
    onClick(panel["btnClose"], [this] { panel.gotoAndPlay("exit"); });
    atFrame(panel, panel.labelFrames("rest").start, &ChapterExam::onRest);
    atFrame(panel, panel.totalFrames(), &ChapterExam::destroy);
    rightPanel.hide();
    finishAni.hide();
    reloadWith([this] { getData(); });
    if (kind.waitsForData)
        getData().orClose();
    else
        getData().withoutOverlay().closableBy(panel["btnClose"]);
}

void ChapterExam::onShow()
{
    for (int stage = 1; stage <= stages; ++stage)
        setUpStage(stage);
    // Frame 1 means that the list hasn't opened yet. When onShow runs again later, the list stays
    // where it is.
    if (const Clip list = panel["stageMc"]; list.currentFrame() == 1)
        list.play();
    // Once the panel rests it must not be played again from here, or it would run on towards its
    // last frame, where destroy is waiting.
    if (kind.waitsForData && !isResting)
        panel.play();
    greetWhoeverHasPassed();
}

void ChapterExam::onRest()
{
    panel.stop();
    isResting = true;
    greetWhoeverHasPassed();
}

void ChapterExam::greetWhoeverHasPassed()
{
    const bool isPromoted = Character.rank() >= kind.newRank;
    // The last record stands for the whole exam here. Whoever already holds the new rank or a
    // higher one isn't shown the scroll again.
    if (isResting && !isPromoted && statusOf(exam.stages - 1) == Passed)
        showExamPassed();
}

// ---- Stages and chapters.

int ChapterExam::chaptersOf(int stage) const
{
    // The last stage takes whatever records are left from number 10 on: 13 records give it three
    // chapters, 12 give it two.
    return stage < stages ? chaptersOfAStage : exam.stages - recordOf(stage, 1);
}

void ChapterExam::setUpStage(int stage)
{
    const Clip button = panel["stageMc"].numbered("stage", stage);
    bool isLocked = true;
    // One chapter that isn't locked is enough to open the stage, while the tick below needs all of
    // them passed.
    for (int chapter = 1; chapter <= chaptersOf(stage); ++chapter)
        isLocked &= statusOf(recordOf(stage, chapter)) == Locked;
    button.gotoAndStop(isLocked ? "locked" : "enable");
    button["tickMC"].setVisible(isPassed(recordOf(stage, 1), chaptersOf(stage)));
    // onShow can run more than once, so the handler of an earlier run goes first. This also leaves
    // a locked stage without one.
    offClick(button);
    if (!isLocked)
        onClick(button, &ChapterExam::mouseClick, stage);
}

void ChapterExam::mouseClick(int stage)
{
    const Clip list = panel["stageMc"];
    // The loop does nothing for an exam that keeps its marks. Locked buttons are passed over, so
    // that they don't turn to "enable".
    for (int other = 1; other <= stages && kind.marksOneStage; ++other)
        if (const Clip button = list.numbered("stage", other); button.currentLabel() != "locked")
            button.gotoAndStop("enable");
    list.numbered("stage", stage).gotoAndStop("selected");
    showChapter(stage, 1);
}

void ChapterExam::showChapter(int stage, int chapter)
{
    const int record = recordOf(stage, chapter);
    const Clip tabMc = rightPanel["tabMc"];
    rightPanel.show();
    // The labels count records and not stages: stage 2 chapter 1 is record 2 and shows "stage3".
    tabMc.gotoAndStop("stage" + QString::number(record + 1));
    for (int each = 1; each <= mostChapters; ++each)
        setUpTab(stage, each, chapter);

    for (const char* mark : {"stageMC", "stageTick", "completeMC"})
        tabMc[mark].setVisible(statusOf(record) == Passed);
    tabMc["stageMC"].setText(QString("Finish Chapter %1").arg(chapter));
    offClick(tabMc["btnClaim"]);
    onClick(tabMc["btnClaim"], [=, this] { startStage(record, QString("stage%1c%2").arg(stage).arg(chapter)); });
}

// The way back to a first chapter is always open.
void ChapterExam::setUpTab(int stage, int chapter, int shown)
{
    const Clip tab = rightPanel.find("tab" + QString::number(chapter));
    tab.setVisible(chapter <= chaptersOf(stage));
    // Going on would read a neighbour's record: recordOf(1, 3) is 2, which belongs to stage 2
    // chapter 1.
    if (!tab.isVisible())
        return;
    const int status = statusOf(recordOf(stage, chapter));
    const bool isLocked = chapter > 1 && status == Locked;
    tab.gotoAndStop(chapter == shown ? "select" : "unselect");
    tab["lockMC"].setVisible(isLocked);
    tab["tickMC"].setVisible(status == Passed);
    offClick(tab);
    if (!isLocked)
        onClick(tab, &ChapterExam::showChapter, stage, chapter);
}

// ---- The scroll of whoever has passed. What is written on it appears at its own frames.

void ChapterExam::showExamPassed()
{
    atFrame(finishAni, 223, &ChapterExam::showCharInfo);
    atFrame(finishAni, 227, &ChapterExam::showBadge);
    atFrame(finishAni, 245, &ChapterExam::confirmExamScroll);
    finishAni.show();
    finishAni.gotoAndPlay(2); // the first is where it waits
}

void ChapterExam::showCharInfo()
{
    getPlayerHead(main, finishAni["iconHolder"]).setScale(3);
    finishAni["nameTxt"].setText("Name:");
    finishAni["nameField"].setText(Character.character_name);
    finishAni["rankTxt"].setText("Rank:");
    finishAni["classTxt"].setText("Class:");
}

void ChapterExam::showBadge()
{
    finishAni["badgeMC"].gotoAndStop("genius");
}

void ChapterExam::confirmExamScroll()
{
    finishAni.stop();
    initButton(finishAni["btnGo"], &ChapterExam::closeExamScroll, "Confirm");
}
