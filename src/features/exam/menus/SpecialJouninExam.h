#pragma once

#include "features/exam/menus/ChapterExam.h"

// Ends with the choice of a special class, which comes with the rank.
class SpecialJouninExam : public ChapterExam {
public:
    SpecialJouninExam(Main& main, Clip content);

private:
    void showExamPassed() override;
    void showCharInfo() override;
    void showClassSelection();
    void changeClass(int place);
    void mouseOverClassBtn(int place);
    void showConfirmationClass();
    void continueExamScroll();
    void closeExamScroll() override;
    void onShowReward();
    void onCloseReward();

    const Clip rewardAni;
    int selected_class = -1; // its place among the five
};
