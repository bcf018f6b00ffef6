/*
 * Registers the dormant screens under their panel names, each with a scripted tour that brings it
 * into a state worth showing. The registering functions are handed over when the static object at
 * the end is built.
 */
#include "app/Registry.h"
#include "features/dormant/OldHuntingHouse.h"
#include "features/dormant/OldMissionRoom.h"
#include "features/dormant/ShadowWarReward.h"
#include "net/GroupStates.h"

namespace {

void addOldRooms(Registry& registry)
{
    const QString room = "Panels.Mission_Room", house = "Panels.Hunting_House";
    registry.add<OldMissionRoom>(room);
    // Opens the daily missions, turns one page and picks the first row: with four rows to a page,
    // that is msn_105.
    registry.view(room + "-ledger", pressedAs("Stint", room, {"btn_cat_3", "btn_next", "msn_0"}));

    registry.add<OldHuntingHouse>(house);
    // The name is copied into the tour, which runs after this function has returned.
    registry.view(house, [house](Tour& tour) {
        pressed(house, {"boss_3"})(tour);
        tour.hover("dropMC.iconMC0");
    });
}

void addArenaReward(Registry& registry)
{
    registry.add<ShadowWarReward>("Popups.ShadowWarReward");
    registry.view("Popups.ShadowWarReward", [](Tour& tour) {
        tour.enterVillage();
        // Set before the popup opens, because its constructor reads the rank. The 18 arrives as
        // the trophies.
        ArenaState.squad_data = Value::record({{"rank", 4}});
        tour.main().openPopup("Popups.ShadowWarReward", 18);
        tour.wait(1600);
    });
}

const Screens dormantScreens{addOldRooms, addArenaReward};

} // namespace
