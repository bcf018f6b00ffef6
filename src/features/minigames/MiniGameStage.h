// What stands around a mini-game of an exam: a few words before it, a few after it, and the report of a win.
//
// The game itself is the class that derives from this. Both upper exams play the same five; the later exam's are
// harder, so a game is handed its numbers together with its script, and is entered twice with `addExamStage`.
#pragma once

#include "features/exam/ExamStage.h"

class MiniGameStage : public ExamStage {
public:
    struct Script {
        QStringList textArr;
        std::vector<Words> opening, won, lost;
        QString service; // "SpecialJouninExam", "DiduvTutorExam"
        int stage;       // as the service counts them
    };

    MiniGameStage(Main& main, Clip content, Script script);

protected:
    virtual void startGame() = 0; // once the opening words are through

    // The game calls one of these when it is over, or left.
    void showWinDialog();
    void showFailDialog() override;

    const Script script;
};
