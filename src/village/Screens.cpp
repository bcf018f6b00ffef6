#include "village/Screens.h"

#include "app/Registry.h"
#include "village/GetPromotion.h"
#include "village/HUD.h"
#include "village/HubViews.h"
#include "village/Village.h"

void registerVillageScreens(Registry& registry)
{
    registry.add<Village>("Panels.Village");
    registry.add<HUD>("Panels.HUD");
    registry.add<GetPromotion>("Panels.GetPromotion");
    addHubViews(registry);
}
