/*
 * Hands the registry named views of the app's messages, notices, dialogues, rewards and small
 * panels. The four functions listed in appScreens at the end add them. Most views go through
 * addView, which enters the village, lets a callback act on Main and gives the result time to
 * appear. The log-out notice and the stats need steps of their own and are registered directly.
 */
#include "app/Registry.h"
#include "app/host/Stats.h"
#include "app/popups/Notices.h"

namespace {

// A view of what `show` lays over the village.
void addView(Registry& registry, const QString& name, std::function<void(Main&)> show, const QString& pointedAt = {})
{
    // The closure holds copies of show and pointedAt, so it can run after addView has returned and
    // its references are gone.
    registry.view(name, [=](Tour& tour) {
        tour.enterVillage();
        show(tour.main());
        tour.wait(600);
        if (!pointedAt.isEmpty())
            tour.hover(pointedAt);
    });
}

// The space at its end keeps the copies apart where the sentence is repeated.
const QString longSentence = "The heron who carries your letter has stopped for lunch, and can't say how long it will "
                             "take this time. ";

void addNoticeViews(Registry& registry)
{
    addView(registry, "Popups.Messages", [](Main& main) {
        main.showMessage("Not enough gold.");
        main.showMessage(longSentence);
        main.giveMessage("You have reached today's limit. The gate opens again tomorrow.");
    });
    addView(registry, "Popups.Notice", [](Main& main) { main.getNotice("Your bag is full."); });
    addView(registry, "Popups.Notice-long", [](Main& main) { main.getNotice(longSentence.repeated(5)); });
    addView(registry, "Popups.Loading", [](Main& main) { main.loading(true); });
    addView(registry, "Popups.Confirmation", [](Main& main) {
        // The returned pointer can be dropped: makeScreen has made the clip hold the screen, and
        // the loader holds the clip.
        showScreen<Confirmation>(main.loader, main, "Do you want to buy the Bamboo Stick for 1,400 gold?", [] {});
    });
    addView(registry, "Popups.Reconnecting", [](Main& main) {
        main.loading(true);
        main.showMessage("Reconnecting...");
    });
    addView(registry, "Popups.Reconnect", [](Main& main) { showScreen<ReconnectNotice>(main.loader, main, [] {}); });
    // A click has to follow the notice, so this can't go through addView. The click returns once
    // what it set off has ended, hence no wait.
    registry.view("Popups.Reconnect-logging-out", [](Tour& tour) {
        tour.enterVillage();
        showScreen<ReconnectNotice>(tour.main().loader, tour.main(), [] {});
        tour.click("btn_logout");
    });

    const QString news = "<b>The autumn fair has come</b><br>" + longSentence + "<br><br>";
    addView(registry, "Panels.News", [=](Main& main) { main.openPopup("Panels.News", news); });
    addView(registry, "Panels.News-long", [=](Main& main) { main.openPopup("Panels.News", news.repeated(9)); });
}

void addDialogueViews(Registry& registry)
{
    addView(registry, "Popups.Dialogue",
            [](Main& main) { main.showDialogue({"You are late, [playername]. So is your letter."}, {}, "chiyo"); });
    addView(registry, "Popups.Dialogue-long", [](Main& main) { main.showDialogue({longSentence.repeated(4)}); });
    addView(registry, "Popups.Dialogue-nobody", [](Main& main) { main.showDialogueNew({"The reeds are silent."}); });
}

void addRewardViews(Registry& registry)
{
    // Answers a closure with its own copies of the arguments, in the shape that addView takes as
    // show.
    const auto giving = [](Main::Gift kind, const QString& rewards, const QString& background = "default") {
        return [=](Main& main) { main.giveReward(kind, rewards, background); };
    };
    // Twelve entries between commas, as the name of the view that uses them says.
    const QString everything = "gold_12500,tokens_20,xp_300,tp_15,ss_5,prestige_40,merit_8,emblem_1,pet_01,ani_5,"
                               "hair_03_%s,item_01:12";
    addView(registry, "Popups.GetReward-twelve", giving(Main::Gift::Got, everything));
    addView(registry, "Popups.ToolTip-skill", giving(Main::Gift::Learned, "skill_01"), "rewardMC.iconMC0.skillIcon");
    addView(registry, "Popups.ToolTip-item", giving(Main::Gift::Plain, "wpn_02,material_01:3"),
            "rewardMC.iconMC1.icon");
    // The name serves twice: "winter" makes the view Popups.GetReward-winter and is also the
    // background passed to giveReward.
    for (const QString season : {"anniversary", "winter", "halloween", "independence", "summer", "ramadhan", "moyai",
                                 "christmas", "thanksgiving"})
        addView(registry, "Popups.GetReward-" + season, giving(Main::Gift::Got, "gold_500,wpn_02,item_02:3", season));
}

void addSmallPanels(Registry& registry)
{
    registry.add<Update>("Panels.Update");
    registry.add<News>("Panels.News");
    registry.view("Stats", [](Tour& tour) {
        tour.enterVillage();
        const auto measure = std::exchange(Stats::memoryInUse, [] { return 321.5; }); // or no two pictures are alike
        // Must come after the exchange, so that the panel reads the fixed 321.5 from the start.
        Stats::toggle(tour.main());
        tour.wait(1200);
        // memoryInUse is static and outlasts this view, so the function that was there before is
        // put back.
        Stats::memoryInUse = measure;
    });
}

// Stands last because objects in one file are constructed in the order of their definitions, and
// longSentence must exist before these functions use it. A new group of views has to be added to
// this list.
const Screens appScreens{addSmallPanels, addNoticeViews, addDialogueViews, addRewardViews};

} // namespace
