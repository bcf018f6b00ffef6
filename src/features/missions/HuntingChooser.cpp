// The popup behind the village's hunting lodge.
#include "Storage/Character.h"
#include "app/kit/Chooser.h"

namespace {

void addHuntingChooser(Registry& registry)
{
    // Both are needed: level 30 at rank 2 is still refused. The player is read when the check is
    // called, not when the chooser is registered.
    const auto mayHunt = [] { return Character.level() >= 20 && Character.rank() >= 3; };
    const auto mayEnterGarden = [] { return Character.level() >= 10; };
    // An entry with a check also names its lock. The three markets and workshops below have
    // neither.
    Chooser::add(registry, "Scroll_Hunting",
                 {{"btn_HuntingHouse", "HuntingHouse", mayHunt, "huntingLock"},
                  {"btn_EudemonGarden", "EudemonGarden", mayEnterGarden, "eudemonLock"},
                  {"btn_MaterialMarket", "Panels.MaterialMarket"},
                  {"btn_Blacksmith", "Panels.Blacksmith"},
                  {"btn_HuntingMarket", "Panels.HuntingMarket"}});
    registry.view("Popups.Scroll_Hunting-locked", [](Tour& tour) {
        tour.enterVillageAs("Stint");
        tour.open("Popups.Scroll_Hunting");
    });
}

const Screens huntingChooser{addHuntingChooser};

} // namespace
