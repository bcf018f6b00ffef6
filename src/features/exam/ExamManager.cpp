/*
 * Finds the mission number behind an exam and a menu key, and starts that stage. A linear search
 * through one table gives the number, from which both the class name and the movie's path are
 * built. Starting also writes to StageState, which an ExamStage copies as it is constructed, so
 * those lines must come before the load.
 */
#include "features/exam/ExamManager.h"

#include "Combat/StartMission.h"

namespace {

using ExamManager::Exam;

// The first chapters of the two upper exams are mini-games.
struct Stage {
    Exam exam;
    const char* key;
    int mission;
};
// The rows of an exam must stay together with its closing stage last, because loadStage knows the
// end of an exam by the row that follows. The mission numbers give no order: stage5c1 is 201, yet
// stage2c1 is 202.
constexpr Stage stages[]{
    {Exam::Chunin, "stage1", 55},           {Exam::Chunin, "stage2", 56},
    {Exam::Chunin, "stage3", 57},           {Exam::Chunin, "stage4", 58},
    {Exam::Chunin, "stage5", 59},

    {Exam::Jounin, "stage1", 132},          {Exam::Jounin, "stage2", 133},
    {Exam::Jounin, "stage3", 134},          {Exam::Jounin, "stage4", 135},
    {Exam::Jounin, "stage5", 136},

    {Exam::SpecialJounin, "stage1c1", 200}, {Exam::SpecialJounin, "stage1c2", 205},
    {Exam::SpecialJounin, "stage2c1", 202}, {Exam::SpecialJounin, "stage2c2", 206},
    {Exam::SpecialJounin, "stage3c1", 203}, {Exam::SpecialJounin, "stage3c2", 207},
    {Exam::SpecialJounin, "stage4c1", 204}, {Exam::SpecialJounin, "stage4c2", 208},
    {Exam::SpecialJounin, "stage5c1", 201}, {Exam::SpecialJounin, "stage5c2", 209},
    {Exam::SpecialJounin, "stage6c1", 210}, {Exam::SpecialJounin, "stage6c2", 211},
    {Exam::SpecialJounin, "stage6c3", 212},

    {Exam::DiduvTutor, "stage1c1", 250},    {Exam::DiduvTutor, "stage1c2", 259},
    {Exam::DiduvTutor, "stage2c1", 249},    {Exam::DiduvTutor, "stage2c2", 260},
    {Exam::DiduvTutor, "stage3c1", 248},    {Exam::DiduvTutor, "stage3c2", 261},
    {Exam::DiduvTutor, "stage4c1", 247},    {Exam::DiduvTutor, "stage4c2", 262},
    {Exam::DiduvTutor, "stage5c1", 251},    {Exam::DiduvTutor, "stage5c2", 263},
    {Exam::DiduvTutor, "stage6c1", 264},    {Exam::DiduvTutor, "stage6c2", 265},
};

const Stage* findStage(Exam exam, const QString& key)
{
    // The QString on one side makes this a comparison of the text, not of pointers.
    const auto isWanted = [&](const Stage& stage) { return stage.exam == exam && stage.key == key; };
    const auto found = std::ranges::find_if(stages, isWanted);
    return found == std::end(stages) ? nullptr : &*found;
}

} // namespace

void ExamManager::loadStage(Main& main, Exam exam, const QString& key)
{
    const Stage* stage = findStage(exam, key);
    // An unknown key is sorted out first, so it ends here without a word to the player.
    if (!stage || !hasSkillEquipped(main))
        return;
    StageState.isMission = false;
    // Chunin's stage5 is followed by a Jounin row, so it ends its exam. The last row of the table
    // has no successor and must be tested first, or std::next(stage) would be read past the end.
    StageState.endsExam = stage == std::prev(std::end(stages)) || std::next(stage)->exam != exam;
    loadStageOfClass(main, getStageClass(exam, key), QString("mission/mission_%1.swf").arg(stage->mission));
}

QString ExamManager::getStageClass(Exam exam, const QString& key)
{
    const Stage* stage = findStage(exam, key);
    return stage ? QString("Mission_%1").arg(stage->mission) : QString();
}
