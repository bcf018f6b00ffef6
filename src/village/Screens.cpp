#include "village/Screens.h"

#include "app/Registry.h"
#include "village/DeveloperTools.h"
#include "village/GetPromotion.h"
#include "village/HUD.h"
#include "village/HubViews.h"
#include "village/UI_Option.h"
#include "village/Village.h"

void registerVillageScreens(Registry& registry)
{
    registry.add<Village>("Panels.Village");
    registry.add<HUD>("Panels.HUD");
    registry.add<GetPromotion>("Panels.GetPromotion");
    addHubViews(registry);

    registry.add<UI_Option>("Panels.UI_Option");
    registry.add<DeveloperTools>("Panels.DeveloperTools");
    for (const QString season : {"clan", "sw"}) {
        registry.view("Panels.DeveloperTools-" + season, [season](Tour& tour) {
            tour.enterVillage();
            tour.open("Panels.DeveloperTools");
            tour.click("btn_spoiler_" + season);
        });
    }
}
