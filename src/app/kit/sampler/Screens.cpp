/*
 * Registers the sampler's views, each a named series of steps that a tour plays. Those of the
 * stall share atTheStall, which enters the village, opens the screen and clicks the given buttons
 * in order; the others open the shelf or hide the village's HUD.
 */
#include "app/Registry.h"
#include "app/kit/sampler/Sampler.h"

namespace {

// Presses these on the stall, and lets that much time pass.
Registry::Steps atTheStall(const QStringList& buttons, int milliseconds = 100)
{
    // Captures by copy, because the steps run after this function has returned and its arguments
    // are gone.
    return [=](Tour& tour) {
        tour.enterVillage();
        showScreen<SamplerStall>(tour.main().loader, tour.main());
        tour.wait(0);
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(milliseconds);
    };
}

void addSamplerViews(Registry& registry)
{
    registry.view("Kit.List", atTheStall({"tab1", "btn_next", "item_3", "btn_more_10"}));
    registry.view("Kit.List-search", [](Tour& tour) {
        // Without buttons this only opens the stall and waits the default 100 ms; the search then
        // starts from the first tab's list.
        atTheStall({})(tour);
        tour.type("txt_search", "reed");
        tour.click("btn_search");
        tour.hover("item_0");
    });
    registry.view("Kit.SkillPreview", atTheStall({"tab3", "item_2"}, 700));
    registry.view("Kit.FighterPreview", atTheStall({"tab4", "item_1", "petPreview.attack_01"}, 400));
    registry.view("Kit.RewardsAndBadges", [](Tour& tour) {
        tour.enterVillage();
        showScreen<SamplerShelf>(tour.main().loader, tour.main());
        tour.wait(100);
    });
    registry.view("Kit.Backdrop", [](Tour& tour) {
        tour.enterVillage();
        tour.main().handleVillageHUDVisibility(false);
    });
}

// An object at namespace scope, so the views are handed over during static initialization, without
// a call from elsewhere.
const Screens samplerViews{addSamplerViews};

} // namespace
