#include "app/Registry.h"
#include "features/gear/CharacterDelete.h"
#include "features/gear/LevelUp.h"

namespace {

Registry::Steps watchLevelUpFor(int milliseconds)
{
    return [milliseconds](Tour& tour) {
        tour.enterVillage();
        tour.main().levelUp();
        tour.wait(milliseconds);
    };
}

void addGearPopups(Registry& registry)
{
    registry.add<CharacterDelete>("Popups.CharacterDelete");
    registry.view("Popups.CharacterDelete", [](Tour& tour) {
        tour.logIn();
        tour.open("Panels.CharacterSelect");
        tour.click("slot_0");
        tour.click("btn_delete");
        tour.type("txt_pass", "six herons");
    });

    registry.add<LevelUp>("Popups.LevelUp");
    registry.view("Popups.LevelUp", watchLevelUpFor(3500));
    registry.view("Popups.LevelUp-rising", watchLevelUpFor(1000));
}

const Screens gearScreens{addGearPopups};

} // namespace
