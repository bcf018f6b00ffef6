#pragma once

#include "app/Screen.h"
#include "features/exam/ExamManager.h"

// A rank exam as its service has it: stages that open one after another, and at the end a promotion.
class ExamMenu : public Screen {
public:
    struct Exam {
        ExamManager::Exam kind;
        QString service;
        int stages;
        int firstStage;             // as the service counts them
        bool isKeyFirst = true;     // whether it takes the session key before the character's id
        bool numbersStages = false; // whether it goes by the `id` of its records in place of that count
    };

protected:
    enum Status { Locked, Open, Passed };

    ExamMenu(Main& main, Clip content, const Exam& exam) : Screen(main, std::move(content)), exam(exam) {}

    PendingCall getData();     // `onShow` follows
    virtual void onShow() = 0; // again, where a lost reply may have changed something

    int statusOf(int stage) const { return records[stage]["status"].toInt(); } // stages count from 0
    bool isPassed(int from, int count) const;

    // Asks for leave to begin; then the stage takes this screen's place. The key is what ExamManager knows it by.
    void startStage(int stage, const QString& key);

    template <class... More>
    Value asCandidate(const More&... more) const
    {
        return exam.isKeyFirst ? asPlayerKeyFirst(more...) : asPlayer(more...);
    }

    const Exam exam;
    Value records; // one for each stage; a stage without one is locked
};
