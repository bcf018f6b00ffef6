#include "village/Screens.h"

#include "app/Registry.h"
#include "village/HUD.h"
#include "village/Village.h"

void registerVillageScreens(Registry& registry)
{
    registry.add<Village>("Panels.Village");
    registry.add<HUD>("Panels.HUD");
    for (const char* name : {"Panels.Village", "Panels.HUD"})
        registry.view(name, &Tour::enterVillage);
}
