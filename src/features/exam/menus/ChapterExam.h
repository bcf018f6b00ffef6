#pragma once

#include "features/exam/menus/ExamMenu.h"

// The two upper exams: six stages of two chapters, of which the last may have more, and a scroll for whoever has passed
// them all.
class ChapterExam : public ExamMenu {
protected:
    struct Kind {
        Exam exam;
        int newRank;
        bool waitsForData;  // the panel opens with the stages
        bool marksOneStage; // else each that was looked at stays marked
    };

    ChapterExam(Main& main, Clip content, const Kind& kind);

    virtual void showExamPassed();
    virtual void showCharInfo();
    virtual void closeExamScroll() = 0;

    const Kind kind;
    const Clip panel, rightPanel, finishAni;

private:
    void onShow() override;
    void onRest();
    void greetWhoeverHasPassed();

    int chaptersOf(int stage) const;
    void setUpStage(int stage);
    void mouseClick(int stage);
    void showChapter(int stage, int chapter);
    void setUpTab(int stage, int chapter, int shown);

    void showBadge();
    void confirmExamScroll();

    bool isResting = false;
};
