// From a tap on a character to the picture of its dressed figure. The tap is the first, so that its movies are read.
#include "bench/Figure.h"
#include "support/Checkout.h"
#include "tour/Playthrough.h"

FIGURE_ONCE("select-to-figure", kSecond)
{
    Playthrough play(inContent(""));
    play.logIn();
    play.open("Panels.CharacterSelect");
    for (auto _ : state) {
        play.click("slot_0");
        benchmark::DoNotOptimize(play.picture());
    }
    if (play.at("figure").childAt(0).find("upper_body").childCount() == 0)
        state.SkipWithError("The figure isn't dressed.");
}
