/*
 * Wires the library's buttons: five books load as panels named after their buttons, the effects
 * book as an external one.
 */
#include "features/encyclopedia/Encyclopedia.h"

#include "app/kit/QuietClicks.h"

Encyclopedia::Encyclopedia(Main& main) : Screen(main, "Encyclopedia")
{
    coverHub();
    quietClicksWithin(clip);
    onClick(clip["btn_close"], &Encyclopedia::destroy);
    // Copied into the handler, which outlives the loop.
    for (const QString book : {"Items", "Pets", "Skills", "Enemy", "Npc"})
        onClick(clip["btn_Encyclopedia_" + book], [&main, book] { main.loadPanel("Panels.Encyclopedia_" + book); });
    onClick(clip["btn_Encyclopedia_Effect"], [&main] { main.loadExternalSwfPanel("EncyclopediaEffect"); });
}
