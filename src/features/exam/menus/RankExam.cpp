/*
 * Runs the menu of an exam with its stages side by side. Every reply to getData repaints the tiles
 * through onShow; a click on an open or passed tile fills the right panel, whose button starts the
 * stage. When all stages are passed and the reward is unclaimed, the claim button appears and
 * leads to promote.
 */
#include "features/exam/menus/RankExam.h"

#include "app/kit/Frames.h"
#include "app/kit/QuietClicks.h"

RankExam::RankExam(Main& main, Clip content, const Kind& kind)
    : ExamMenu(main, std::move(content), kind.exam), kind(kind), panel(clip["panelMC.panel"]),
      tabMc(panel["rightPanel.tabMc"])
{
    if (kind.isQuiet)
        quietClicksWithin(clip);
    onClick(panel["btnClose"], &RankExam::destroy);
    onClick(panel["btnClaim"], &RankExam::promote);
    panel["rightPanel"].hide();
    panel["btnClaim"].hide();
    reloadWith([this] { getData(); });
    getData().orClose();
}

void RankExam::onShow()
{
    for (int stage = 0; stage < exam.stages; ++stage) {
        const Clip tile = panel.numbered("stage", stage + 1);
        // Any status other than Open or Passed counts as locked, even one that the enum doesn't
        // know.
        const bool isLocked = statusOf(stage) != Open && statusOf(stage) != Passed;
        tile.gotoAndStop(isLocked ? "locked" : "normal");
        tile["tickMC"].setVisible(statusOf(stage) == Passed);
        offClick(tile);
        if (!isLocked)
            onClick(tile, &RankExam::click, stage);
    }
    // Whether the reward was claimed is read from the first record alone.
    panel["btnClaim"].setVisible(isPassed(0, exam.stages) && records[0]["claimed"].toString() == "0");
}

// What somebody has looked at keeps its colours.
void RankExam::click(int stage)
{
    panel.numbered("stage", stage + 1).gotoAndStop("selected");
    panel["rightPanel"].show();
    setRightPanel(stage);
}

void RankExam::setRightPanel(int stage)
{
    tabMc.gotoAndStop(frameOfIndex(stage));
    tabMc["btnStart"].setVisible(statusOf(stage) != Passed);
    tabMc["completeMC"].setVisible(statusOf(stage) == Passed);
    // All stages share this one button, so the handler of the stage shown before must go, or a
    // press would start that one too.
    offClick(tabMc["btnStart"]);
    onClick(tabMc["btnStart"], [this, stage] { startStage(stage, "stage" + QString::number(stage + 1)); });
}

void RankExam::promote()
{
    // Hidden before the request goes out, so that a second press can't send another.
    panel["btnClaim"].hide();
    const QString method = exam.service + u'.' + kind.promotion;
    const auto apply = [&main = main, promote = kind.promote](const Value& reply) { promote(main, reply["rewards"]); };
    const auto tell = [this](const Value& reply) { reportFailure(main, reply, {.refusal = FailureStyle::Notice}); };
    change(method, asCandidate(), apply, [] {}).otherwise(tell);
}
