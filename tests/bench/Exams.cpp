// The exams' menus: from the tap that opens one to its first picture, and a frame of what moves in them.
#include "bench/Figure.h"
#include "platform/draw/Renderer.h"
#include "support/Checkout.h"
#include "tour/Playthrough.h"

// Each is a different one, so that its movie is read.
FIGURE_NAMED(examMenu, "exam-menu", kMillisecond, Iterations(4))
{
    Playthrough play(inContent(""));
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
    Playthrough play(inContent(""));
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
