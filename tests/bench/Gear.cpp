// From a turn of the trunk's page to the picture of its ten icons. Each page is new, so that its movies are read.
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"

FIGURE_NAMED(gearPage, "gear-page", kMillisecond, Iterations(10))
{
    GameInPlay play;
    play.enterVillage();
    const QStringList weapons = Library.getItemIds("wpn");
    QStringList owned;
    for (int index = 0; index < 200; ++index)
        owned << weapons[index % weapons.size()] + ":1";
    Character.character_weapons = owned.join(',');
    play.open("Panels.UI_Gear");
    Renderer renderer; // one for all pictures, as in the window
    renderer.render(play.client().stage.root);
    for (auto _ : state) {
        play.click("btn_next");
        renderer.render(play.client().stage.root);
    }
    if (play.text("txt_page") != "11/20" || play.at("item_9.iconMc.iconHolder").childCount() == 0)
        state.SkipWithError("The page isn't filled.");
}
