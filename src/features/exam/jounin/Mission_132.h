#pragma once

#include "features/exam/ExamStage.h"

#include <array>

// The game of hand seals. A technique's seals are shown for a while and covered; then they are to be made again, in the
// same order. Six right answers pass the stage, and the third mistake ends it.
class Mission_132 : public ExamStage {
public:
    Mission_132(Main& main, Clip content);

    const std::vector<int>& sequence() const { return answer; } // for the tour

private:
    enum Result { Pressed = 1, Memorising, Answering, Right, Wrong, Begin }; // the frames of `mc_Result`

    void initialScreen();
    void resetQuestion();
    void startExam();
    void getExam();
    void turnTimerTick();
    void turnTimerCompleted();
    void gotoSelected(int button);
    void checkAnswer();

    void showResult(Result result);
    void showRow(const std::vector<int>& seals, int rest);
    void showRound();
    void letAnswer(int button, bool enabled);
    void clearBoard();
    Clip iconAt(size_t place) const; // of the answer's row
    void landSeal();
    void onPass();

    const Clip panelMC, mc_Result;
    int currentQuestionNumber = 1; // the level; past the last one when all is done
    int heart = 3;
    int secondsLeft = 0;
    std::vector<int> answer, userAnswers; // seals, from 1
    std::array<int, 10> shownOn{};        // the seal on each button
    bool win = false;
};
