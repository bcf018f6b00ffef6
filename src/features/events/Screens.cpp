#include "app/Registry.h"
#include "features/events/EventMenu.h"

namespace {

void addEventHub(Registry& registry)
{
    registry.add<EventMenu>("EventMenu");
    registry.view("EventMenu-features", pressed("EventMenu", {"panelMC.btn_mainfeature"}));
    registry.view("EventMenu-season", pressed("EventMenu", {"panelMC.seasonMC.btn_next"}));
}

const Screens eventScreens{addEventHub};

} // namespace
