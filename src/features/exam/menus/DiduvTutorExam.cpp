/*
 * Sets up the chapter menu for the tutor exam and adds a preview of the rewards to it. Stages,
 * chapters and the scroll come from ChapterExam. Closing the scroll asks the service for the
 * promotion, and the reply makes becomeTutor announce the rewards and enter them in the local
 * character.
 */
#include "features/exam/menus/DiduvTutorExam.h"

#include "Storage/Character.h"
#include "app/kit/RewardSlot.h"

namespace {

// The preview passes on the set's "%s" as it stands, while becomeTutor puts the character's gender
// in that place.
const QStringList rewards{"wpn_988", "set_942_%s", "back_430"};

void becomeTutor(Main& main, const Value& reply)
{
    main.giveReward(Main::Gift::Got, reply["rewards"]);
    main.showMessage(reply["result"].toString());
    Character.addWeapon("wpn_988");
    Character.addSet("set_942_" + QString::number(Character.character_gender));
    Character.addBack("back_430");
    Character.character_rank = "9";
}

} // namespace

// Twelve records make two chapters in each of the six stages. With numbersStages, a record's own
// id is sent to start it; 24 plus its index serves when it has none.
DiduvTutorExam::DiduvTutorExam(Main& main, Clip content)
    : ChapterExam(main, std::move(content),
                  {.exam = {.kind = ExamManager::Exam::DiduvTutor,
                            .service = "DiduvTutorExam",
                            .stages = 12,
                            .firstStage = 24,
                            .isKeyFirst = false,
                            .numbersStages = true},
                   .newRank = 9,
                   .waitsForData = false,
                   .marksOneStage = true}),
      newRewardMc(panel["newRewardMc"])
{
    newRewardMc.hide();
    initButton(panel["rewardBtn"], &DiduvTutorExam::openRewardPreview, "Rewards");
    onClick(newRewardMc["btnClose"], [this] { newRewardMc.hide(); });
}

void DiduvTutorExam::openRewardPreview()
{
    for (int place = 0; place < rewards.size(); ++place)
        showReward(icons, newRewardMc.numbered("iconMC", place), rewards[place]);
    newRewardMc.show();
}

void DiduvTutorExam::showCharInfo()
{
    ChapterExam::showCharInfo();
    finishAni["titleTxt"].setText("Senior Diduv Tutor Exam");
    finishAni["classTxt"].hide();
}

void DiduvTutorExam::closeExamScroll()
{
    finishAni.hide();
    // The callback holds main and not this, so applying the promotion needs nothing from the
    // screen.
    const auto promote = [&main = main](const Value& reply) { becomeTutor(main, reply); };
    change("DiduvTutorExam.promoteToDiduvTutor", asCandidate(), promote, [] {}).withoutOverlay();
}
