#pragma once

#include "features/exam/ExamManager.h"
#include "legacy/utils/NumberUtil.h"
#include "support/GameTest.h"

// A mini-game as a chapter of its exam, against that exam's service.
class MiniGameTest : public GameTest {
protected:
    ~MiniGameTest() override { legacy::NumberUtil::source = nullptr; } // a game that draws for ever the same never ends

    struct Chapter {
        ExamManager::Exam exam; // one of the two upper ones
        const char* key;
        int stage; // as the service counts them

        bool isTutors() const { return exam == ExamManager::Exam::DiduvTutor; }
        QString service() const { return isTutors() ? "DiduvTutorExam" : "SpecialJouninExam"; }
    };

    // With all that comes before it passed, and its opening words heard.
    void begin(const Chapter& begun)
    {
        chapter = begun;
        enterVillageAs(chapter.isTutors() ? "Godwit" : "Crake");
        for (int stage = firstStage(); stage < chapter.stage; ++stage) {
            ask("startStage", stage);
            ask("finishStage", stage, Value::list());
        }
        ask("startStage", chapter.stage);
        beginAgain();
    }
    void beginAgain()
    {
        ExamManager::loadStage(main(), chapter.exam, chapter.key);
        settle();
        hearOut();
    }
    void hearOut()
    {
        while (shown("clickMc"))
            click("clickMc");
    }

    bool isPassed() { return ask("getData")["data"][chapter.stage - firstStage()]["status"] == "2"; }
    bool isInVillage() { return screen("Panels.Village").isShown(); }
    int storedTokens() { return server.account()["tokens"].toInt(); }

private:
    int firstStage() const { return chapter.isTutors() ? 24 : 11; }

    template <class... More>
    Value ask(const QString& method, const More&... more)
    {
        Value answer;
        main().service(chapter.service() + '.' + method,
                       chapter.isTutors() ? asPlayer(more...) : asPlayerKeyFirst(more...),
                       [&](const Value& reply) { answer = reply; });
        settle();
        return answer;
    }

    Chapter chapter;
};
