// Nobody opens the small clips by name, so the tour sets them out on a battlefield of its own.
#include "app/Registry.h"
#include "app/clips/Animation.h"
#include "app/clips/ScrollScript.h"
#include "app/kit/AssetLoads.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/SwfPanel.h"

namespace {

// Answers a container with the panel and, above it, the battle background. The caller adds its
// clips on top and decides how long to wait.
Clip enterBattlefield(Tour& tour)
{
    tour.enterVillage();
    const Clip field = Clip::container();
    loadSwfPanel(tour.main(), field);
    // The callback keeps its own copy of the field, as the movie may arrive after this statement.
    loadSwf("mission", "mission_1020", [field](const Loaded& loaded) {
        const Clip place = field.add(loaded.content["BattleBG"]);
        place.setWidth(place.width() + 100);
        place.setX(-50);
    });
    // Even a wait of 0 returns only when the loads have ended, so the background lies in the field
    // before a caller adds to it.
    tour.wait(0);
    return field;
}

void showBanner(Tour& tour)
{
    showScreen<Animation>(enterBattlefield(tour), tour.main());
    // Without a startBattle the banner closes itself at frame 18, so the wait has to end before
    // that.
    tour.wait(230);
}

void showSmallClips(Tour& tour)
{
    Main& main = tour.main();
    const Clip field = enterBattlefield(tour);
    // Answers the clip it has placed, so that scale, text or count can be set in the same
    // statement.
    const auto place = [&](const Clip& clip, double x, double y) {
        field.add(clip).moveTo(x, y);
        return clip;
    };
    place(createPlayerMc(main)->clip, 1400, 940);
    place(getPlayerHead(main, field), 300, 300).setScale(3);
    place(main.create("damagedeal"), 900, 500)["txt"].setText("-348 Critical");
    place(main.create("healing"), 900, 620)["txt"].setText("250");
    // Six rows, one for each count from 0 to 5, lie 50 apart from y 640 down to 890.
    for (int count = 0; count <= 5; ++count)
        ScrollScript{place(main.create("ScrollScript"), 680, 640 + 50 * count)}.updateDisplay(count);
    tour.wait(500);
}

void addClipViews(Registry& registry)
{
    registry.view("Clips.Animation", showBanner);
    registry.view("Clips.Small", showSmallClips);
}

const Screens clipViews{addClipViews};

} // namespace
