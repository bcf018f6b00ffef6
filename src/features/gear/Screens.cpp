#include "features/gear/Screens.h"

#include "app/Registry.h"
#include "features/gear/CharacterDelete.h"

void registerGearScreens(Registry& registry)
{
    registry.add<CharacterDelete>("Popups.CharacterDelete");
    registry.view("Popups.CharacterDelete", [](Tour& tour) {
        tour.logIn();
        tour.open("Panels.CharacterSelect");
        tour.click("slot_0");
        tour.click("btn_delete");
        tour.type("txt_pass", "six herons");
    });
}
