#include "app/Registry.h"
#include "village/DeveloperTools.h"
#include "village/GetPromotion.h"
#include "village/HUD.h"
#include "village/UI_Option.h"
#include "village/Village.h"

namespace {

void addVillagePanels(Registry& registry)
{
    registry.add<Village>("Panels.Village");
    registry.add<HUD>("Panels.HUD");
    registry.add<GetPromotion>("Panels.GetPromotion");

    registry.add<UI_Option>("Panels.UI_Option");
    registry.view("Panels.UI_Option-deleting", pressed("Panels.UI_Option", {"panel.btn_ManageData"}));
    registry.add<DeveloperTools>("Panels.DeveloperTools");
    registry.view("Panels.DeveloperTools-clan", pressed("Panels.DeveloperTools", {"btn_spoiler_clan"}));
    registry.view("Panels.DeveloperTools-arena", pressed("Panels.DeveloperTools", {"btn_spoiler_sw"}));
}

const Screens villageScreens{addVillagePanels};

} // namespace
