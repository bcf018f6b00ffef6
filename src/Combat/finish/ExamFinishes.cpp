// An exam's battle sends nothing: its stage goes on, and reports itself when it is complete.
#include "Combat/finish/Finisher.h"

#include "Storage/Character.h"

// The first that holds decides.
void Finisher::finishExam()
{
    // All conditions are read while the table is built, and a row holds just the name of what to
    // continue with. Five special jounin stages share one finish. The second jounin stage is also
    // known by its mission's id. The last three rows run from stage 5 down to 3, so a lower
    // stage's flag that is still set doesn't hide a higher one.
    const std::pair<bool, const char*> stages[]{
        {exam.is_diduv_tutor_exam_s1c2, "continueDiduvTutorExamS1C2"},
        {exam.is_diduv_tutor_exam_s2c2, "continueDiduvTutorExamS2C2"},
        {exam.is_diduv_tutor_exam_s3c2, "continueDiduvTutorExamS3C2"},
        {exam.is_diduv_tutor_exam_s4c2, "continueDiduvTutorExamS4C2"},
        {exam.is_diduv_tutor_exam_s5c2, "continueDiduvTutorExamS5C2"},
        {exam.is_diduv_tutor_exam_s6c1, "continueDiduvTutorExamS6C1"},
        {exam.is_diduv_tutor_exam_s6c2, "continueDiduvTutorExamS6C2"},
        {exam.is_special_jounin_exam_s1c2, "continueSpecialJouninExamS1C2"},
        {exam.is_special_jounin_exam_s2c2, "continueSpecialJouninExamS2C2"},
        {exam.is_special_jounin_exam_s3c2, "continueSpecialJouninExamS3C2"},
        {exam.is_special_jounin_exam_s4c2 || exam.is_special_jounin_exam_s5c2 || exam.is_special_jounin_exam_s6c1 ||
             exam.is_special_jounin_exam_s6c2 || exam.is_special_jounin_exam_s6c3,
         "finishSpecialJouninExam"},
        {exam.is_jounin_exam_stage2 || Character.mission_id == "jounin_stage2_4", "continueJouninExamStage2"},
        {exam.is_jounin_exam_stage5, "finishStage5Jounin"},
        {exam.is_jounin_exam_stage4, "finishStage4Jounin"},
        {exam.is_exam_stage5, "continueStage5"},
        {exam.is_exam_stage4, "continueStage4"},
        {exam.is_exam_stage3, "continueStage3"},
    };
    for (const auto& [isRunning, continuation] : stages)
        if (isRunning)
            return goOn(continuation);

    // The chunin exam's second stage is known by who guards its two scrolls.
    const int scroll = int(QStringList{"ene_31", "ene_36"}.indexOf(exam.exam_enemy)) + 1;
    // An enemy who isn't listed has index -1, which the added 1 turns into 0. "ene_31" gives
    // scroll 1 and "ene_36" gives scroll 2.
    if (scroll == 0)
        return showNoRewards();
    // Cleared before going on, so the same guard doesn't mark a later battle as one for a scroll.
    exam.exam_enemy.clear();
    goOn("continueStage2", scroll);
}

// The chunin exam, and the third stage of the jounin's, end like any lost battle.
bool Finisher::hasFailDialog() const
{
    // Asked by finishLost before it tries the fail dialog. Whatever isn't named here goes straight
    // to the plain "Lost" window, so a new stage with such a dialog needs its flag in this list as
    // well as a row in the table above.
    return exam.is_jounin_exam_stage2 || exam.is_jounin_exam_stage4 || exam.is_jounin_exam_stage5 ||
           exam.is_special_jounin_exam_s1c2 || exam.is_special_jounin_exam_s2c2 || exam.is_special_jounin_exam_s3c2 ||
           exam.is_special_jounin_exam_s4c2 || exam.is_special_jounin_exam_s5c2 || exam.is_special_jounin_exam_s6c1 ||
           exam.is_special_jounin_exam_s6c2 || exam.is_special_jounin_exam_s6c3 || exam.is_diduv_tutor_exam_s1c2 ||
           exam.is_diduv_tutor_exam_s2c2 || exam.is_diduv_tutor_exam_s3c2 || exam.is_diduv_tutor_exam_s4c2 ||
           exam.is_diduv_tutor_exam_s5c2 || exam.is_diduv_tutor_exam_s6c1 || exam.is_diduv_tutor_exam_s6c2;
}
