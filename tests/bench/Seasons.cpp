// From the tap that opens a season's menu to its first picture. Each is a different season, so that its movie is read.
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"

FIGURE_NAMED(seasonMenu, "season-menu", kMillisecond, Iterations(7))
{
    GameInPlay play;
    play.enterVillage();
    Renderer renderer;
    renderer.render(play.client().stage.root);
    QStringList menus{"HalloweenMenu",        "SummerMenu",    "YinYangMenu",         "IndependenceMenu",
                      "FeastOfGratitudeMenu", "ChristmasMenu", "ConfrontingDeathMenu"};
    for (auto _ : state) {
        play.main().loadExternalSwfPanel(menus.first());
        play.settle();
        renderer.render(play.client().stage.root);
        if (!play.screen(menus.takeFirst()))
            state.SkipWithError("The menu hasn't opened.");
        play.main().removeExternalSwfPanel();
    }
}
