/*
 * Times a search by name among 10,000 library records, from the tap on the button to the drawn
 * page. The records replace the library's data before the panel opens. Each turn then types the
 * next of four shelves while the timing is paused.
 */
#include "Storage/Library.h"
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/draw/Renderer.h"

// From the tap to the drawn page. The weapons that have a movie are named so that each search finds twelve other ones.
FIGURE("encyclopedia-search", kMillisecond)
{
    constexpr int items = 10'000, perPage = 12, searches = 4;
    GameInPlay game;
    game.enterVillage();
    QStringList ids = Library.getItemIds("wpn").mid(0, perPage * searches);
    while (ids.size() < items)
        ids << "wpn_" + QString::number(100'000 + ids.size());
    Value records = Value::list();
    for (const QString& id : ids) {
        // The size is that of the list so far, so records 0 to 11 are on shelf 0 and 12 to 23 on
        // shelf 1. The full stop ends the number: without it, a search for shelf 1 would fit shelf
        // 10 too.
        const QString name = QString("Letter Opener of Shelf %1.").arg(records.size() / perPage);
        records.push(Value::record({{"id", id}, {"name", name}, {"level", 12}}));
    }
    Library.constructData(records);

    Renderer renderer;
    const Stage& stage = game.client().stage;
    const auto draw = [&] { renderer.render(stage.root, {Stage::width, Stage::height}, stage.quality); };
    game.open("Panels.Encyclopedia_Items");
    draw();
    int turn = 0;
    for (auto _ : state) {
        state.PauseTiming();
        game.type("txt_search", QString("shelf %1.").arg(++turn % searches));
        state.ResumeTiming();
        game.click("btn_search");
        draw();
    }
    if (!game.shown("item_11") || game.text("txt_page") != "1/1")
        state.SkipWithError("the search hasn't found its twelve");
}
