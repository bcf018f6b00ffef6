#pragma once

#include "features/exam/menus/ChapterExam.h"

// Ends with the rank at once, and shows beforehand what comes with it.
class DiduvTutorExam : public ChapterExam {
public:
    DiduvTutorExam(Main& main, Clip content);

private:
    void openRewardPreview();
    void showCharInfo() override;
    void closeExamScroll() override;

    const Clip newRewardMc;
};
