/*
 * Adds the choice of a class to the chapter menu's closing scroll. The scroll halts at frame 230
 * for the choice, and after the confirmation continueExamScroll lets it run on to its own button.
 * That button swaps the scroll for the reward animation, and the promotion is requested when this
 * one ends. selected_class carries the choice through all these steps, and the local character
 * changes when the service has replied.
 */
#include "features/exam/menus/SpecialJouninExam.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/Frames.h"
#include "features/gear/ClassPlate.h"

namespace {

using SpecialClass::CLASS_SKILL_ARR;

// This list, the names below and CLASS_SKILL_ARR run in the same order, and a place indexes all
// three: place 4 is "select_heal" and "Medical Class". A change to one needs the same change in
// the others.
const QStringList CLASS_BTN_NAME_ARR{"select_info", "select_surprise", "select_perceive", "select_attack",
                                     "select_heal"};
const QStringList CLASS_NAME_ARR{"Intelligence Class", "Surprise Attack Class", "Sensor Class", "Heavy Attack Class",
                                 "Medical Class"};

void becomeSpecialJounin(const QString& classId)
{
    Character.updateSkills("skill_345");
    Character.addSet("set_588_" + QString::number(Character.character_gender));
    Character.character_rank = "7";
    Character.character_class = classId;
}

} // namespace

// Thirteen records give the last stage a third chapter. The service counts them from 11, so stage
// 1 chapter 2, which is record 1, is sent as 12.
SpecialJouninExam::SpecialJouninExam(Main& main, Clip content)
    : ChapterExam(main, std::move(content),
                  {.exam = {ExamManager::Exam::SpecialJounin, "SpecialJouninExam", 13, 11},
                   .newRank = 7,
                   .waitsForData = true,
                   .marksOneStage = false}),
      rewardAni(panel["rewardAni"])
{
    rewardAni.hide();
}

void SpecialJouninExam::showExamPassed()
{
    // Frame 230 lies between the badge at 227 and the confirm button at 245, so the class is
    // settled before the scroll can be closed.
    atFrame(finishAni, 230, &SpecialJouninExam::showClassSelection);
    ChapterExam::showExamPassed();
}

void SpecialJouninExam::showCharInfo()
{
    ChapterExam::showCharInfo();
    // The icon has no class to show yet; continueExamScroll fills it and brings it back.
    finishAni["iconMC"].hide();
}

void SpecialJouninExam::showClassSelection()
{
    finishAni.stop();
    const Clip choice = finishAni["classSelectionMC"];
    choice.show();
    choice.gotoAndPlay(1);
    choice["tooltip"].hide();
    // Without this the tooltip could come between the pointer and a banner, and end the hover that
    // opened it.
    choice["tooltip"].setPointerEnabled(false);
    for (int place = 0; place < CLASS_BTN_NAME_ARR.size(); ++place) {
        const Clip banner = choice[CLASS_BTN_NAME_ARR[place]];
        showClass(banner["cloth.badge"], CLASS_SKILL_ARR[place]);
        banner["cloth.classTitle"].setText(CLASS_NAME_ARR[place]);
        banner["highlightMC"].hide();
        banner["learnt"].hide();
        onClick(banner, &SpecialJouninExam::changeClass, place);
        on(banner, Event::RollOver, &SpecialJouninExam::mouseOverClassBtn, place);
        on(banner, Event::RollOut, [choice] { choice["tooltip"].hide(); });
    }
    // The button stays disabled until changeClass has run. That keeps the initial -1 in
    // selected_class from being used as an index in the steps that follow.
    initButtonDisable(choice["btnComfirm"], "Confirm");
}

void SpecialJouninExam::changeClass(int place)
{
    selected_class = place;
    const Clip choice = finishAni["classSelectionMC"];
    for (int each = 0; each < CLASS_BTN_NAME_ARR.size(); ++each)
        choice[CLASS_BTN_NAME_ARR[each]]["highlightMC"].setVisible(each == place);
    initButton(choice["btnComfirm"], &SpecialJouninExam::showConfirmationClass, "Confirm");
}

void SpecialJouninExam::mouseOverClassBtn(int place)
{
    const Clip tooltip = finishAni["classSelectionMC.tooltip"];
    describeClass(tooltip, CLASS_SKILL_ARR[place], icons, "skills");
    tooltip.gotoAndStop(frameOfIndex(place));
    tooltip.show();
}

void SpecialJouninExam::showConfirmationClass()
{
    confirm("Are you sure to become a member of " + CLASS_NAME_ARR[selected_class] + " ?",
            &SpecialJouninExam::continueExamScroll);
}

void SpecialJouninExam::continueExamScroll()
{
    finishAni["classSelectionMC"].hide();
    showClass(finishAni["iconMC.badge"], CLASS_SKILL_ARR[selected_class]);
    finishAni["iconMC.txt"].setText(CLASS_NAME_ARR[selected_class]);
    finishAni["iconMC"].show();
    // Goes on from where showClassSelection stopped it, towards the confirm button at frame 245.
    finishAni.play();
}

void SpecialJouninExam::closeExamScroll()
{
    finishAni.hide();
    rewardAni.show();
    // The animation stops at "shown" until its button sends it to "exit"; its last frame then
    // calls onCloseReward. Both callbacks are set before it starts to play.
    atFrame(rewardAni, rewardAni.labelFrames("shown").start, &SpecialJouninExam::onShowReward);
    atFrame(rewardAni, rewardAni.totalFrames(), &SpecialJouninExam::onCloseReward);
    rewardAni.gotoAndPlay("idle");
}

void SpecialJouninExam::onShowReward()
{
    rewardAni.stop();
    const Clip panelMC = rewardAni["panelMC"];
    showClass(panelMC["iconMC1"], CLASS_SKILL_ARR[selected_class]);
    panelMC["iconMC3"].gotoAndStop(QString::number(Character.character_gender));
    initButton(
        panelMC["btnGo"], [this] { rewardAni.gotoAndPlay("exit"); }, "Confirm");
}

void SpecialJouninExam::onCloseReward()
{
    rewardAni.stop();
    rewardAni.hide();
    // The id is copied into the callback, so the reply is applied with the same class that was
    // sent and without reading the screen again.
    const QString classId = CLASS_SKILL_ARR[selected_class];
    const auto promote = [classId](const Value&) { becomeSpecialJounin(classId); };
    change("SpecialJouninExam.promoteToSpecialJounin", asCandidate(classId), promote, [] {}).withoutOverlay();
}
