// From a tap on a character to the picture of its dressed figure. The tap is the first, so that its movies are read.
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"

FIGURE_ONCE("select-to-figure", kSecond)
{
    GameInPlay play;
    play.logIn();
    play.open("Panels.CharacterSelect");
    Renderer renderer;
    renderer.render(play.client().stage.root);
    for (auto _ : state) {
        play.click("slot_0");
        renderer.render(play.client().stage.root);
    }
    if (play.at("figure").childAt(0).find("upper_body").childCount() == 0)
        state.SkipWithError("The figure isn't dressed.");
}
