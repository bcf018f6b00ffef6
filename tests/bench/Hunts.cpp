#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"

// From the tap on a zone to its two drawn posters, and back to the map.
FIGURE("hunt-posters", kMillisecond)
{
    const QString house = "panelMC.panelMC.";
    GameInPlay game;
    game.enterVillage();
    game.open("HuntingHouse");
    game.click(house + "dailyMc.btnClose");
    Renderer renderer;
    renderer.render(game.client().stage.root);
    for (auto _ : state)
        for (const char* button : {"WorldMapMc.HardBoss4", "bossDetailMc.panel.btnClose"}) {
            game.click(house + button);
            renderer.render(game.client().stage.root);
        }
}
