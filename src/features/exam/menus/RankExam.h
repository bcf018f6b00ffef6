#pragma once

#include "features/exam/menus/ExamMenu.h"

// The chunin and the jounin exam: five stages side by side, a paper that tells of the chosen one, and the promotion.
class RankExam : public ExamMenu {
public:
    struct Kind {
        Exam exam;
        QString promotion; // the service's method
        void (*promote)(Main&, const Value& rewards);
        bool isQuiet = false;
    };

    RankExam(Main& main, Clip content, const Kind& kind);

private:
    void onShow() override;
    void click(int stage);
    void setRightPanel(int stage);
    void promote();

    const Kind kind;
    const Clip panel, tabMc;
};
