#pragma once

#include "features/exam/ExamStage.h"

// The written test: five questions in any order, of which three must be right. What was answered is marked here for the
// player to see, and again by the server.
class Mission_55 : public ExamStage {
public:
    Mission_55(Main& main, Clip content);

private:
    void onWelcome();
    void gotoExam();
    void onQuestions();
    void loadQuestion();
    void gotoSelected(int option);
    void nextQuestion();
    void onResultFrame();
    void onFinishStage1();

    const Clip panelMC;
    const Value questions; // shuffled
    int question_nr = 0;
    Value answers{false, false, false, false, false}; // the options' places from 0
};
