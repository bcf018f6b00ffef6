// The exams' menus and stages: from the tap that opens one to its first picture, and a frame of what moves in a menu.
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "features/exam/ExamManager.h"
#include "features/stages/StageLoad.h"
#include "platform/draw/Renderer.h"

// Each is a different one, so that its movie is read.
FIGURE_NAMED(examMenu, "exam-menu", kMillisecond, Iterations(4))
{
    GameInPlay play;
    play.enterVillageAs("Crake");
    Renderer renderer;
    renderer.render(play.client().stage.root);
    QStringList menus{"ChuninExam", "JouninExam", "SpecialJouninExam", "DiduvTutorExam"};
    for (auto _ : state) {
        play.main().loadExternalSwfPanel(menus.first());
        play.settle();
        renderer.render(play.client().stage.root);
        if (!play.screen(menus.takeFirst()))
            state.SkipWithError("The menu hasn't opened.");
        play.main().removeExternalSwfPanel();
    }
}

// The folding screen opens, and the scroll of whoever has passed unrolls over it.
FIGURE_NAMED(examScrollFrame, "exam-scroll-frame", kMillisecond, Iterations(280))
{
    GameInPlay play;
    play.server.setCharacter(Value::record({{"exam_specialJounin", Value::record({{"passed", 13}})}}),
                             play.characterId("Crake"));
    play.enterVillageAs("Crake");
    play.open("SpecialJouninExam");
    Renderer renderer;
    renderer.render(play.client().stage.root);
    for (auto _ : state) {
        play.wait(25);
        renderer.render(play.client().stage.root);
    }
}

// The largest movies, with all maps of a stage.
FIGURE_NAMED(examStage, "exam-stage", kMillisecond, Iterations(3))
{
    using ExamManager::Exam;
    GameInPlay play;
    play.enterVillageAs("Avocet");
    Renderer renderer;
    renderer.render(play.client().stage.root);
    std::vector<std::pair<Exam, const char*>> stages{
        {Exam::Chunin, "stage2"}, {Exam::Jounin, "stage2"}, {Exam::Jounin, "stage3"}};
    for (auto _ : state) {
        ExamManager::loadStage(play.main(), stages.back().first, stages.back().second);
        play.settle();
        renderer.render(play.client().stage.root);
        if (!currentStage<Screen>())
            state.SkipWithError("The stage hasn't opened.");
        stages.pop_back();
    }
}
