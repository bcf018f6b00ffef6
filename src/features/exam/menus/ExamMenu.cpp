/*
 * Talks to an exam's service for the menus built on it. getData stores the records before it calls
 * onShow, so statusOf and isPassed can be used there; startStage loads the stage and closes the
 * menu once the service agrees.
 */
#include "features/exam/menus/ExamMenu.h"

Screen::PendingCall ExamMenu::getData()
{
    return ask(exam.service + ".getData", asCandidate(), [this](const Value& reply) {
        records = reply["data"];
        onShow();
    });
}

bool ExamMenu::isPassed(int from, int count) const
{
    bool all = true;
    for (int stage = from; stage < from + count; ++stage)
        all &= statusOf(stage) == Passed;
    return all;
}

// The two lower exams' services say which stage they mean; leave for another one is none.
void ExamMenu::startStage(int stage, const QString& key)
{
    const int ownCount = exam.firstStage + stage;
    const int id = exam.numbersStages ? records[stage]["id"].orElse(ownCount).toInt() : ownCount;
    change(exam.service + ".startStage", asCandidate(id), [=, this](const Value& reply) {
        const bool saysWhich = exam.kind == ExamManager::Exam::Chunin || exam.kind == ExamManager::Exam::Jounin;
        // The third part between underscores is the stage, counted from 1: a result ending in "_3"
        // as its third part fits index 2. A missing part reads as 0 and fits none.
        if (saysWhich && reply["result"].toString().section(u'_', 2, 2).toInt() != stage + 1)
            return;
        ExamManager::loadStage(main, exam.kind, key);
        destroy();
    });
}
