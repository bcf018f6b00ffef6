/*
 * Registers the two screens by name and gives each some named views, which are recipes of buttons
 * to press until the wanted state is on show.
 */
#include "app/Registry.h"
#include "features/headquarters/Headquarter.h"
#include "features/headquarters/JusticeBadge.h"

namespace {

// Types only after the tab is pressed, because opening the converter sets its field back to 0.
void showConversion(Tour& tour)
{
    pressed("Headquarter", {"panelMC.btn_convert"})(tour);
    tour.type("panelMC.convertMC.tokenInput", "250");
}

void addHeadquarters(Registry& registry)
{
    registry.add<Headquarter>("Headquarter");
    registry.view("Headquarter", pressedAs("Bittern", "Headquarter", {}));
    registry.view("Headquarter-genin", pressedAs("Stint", "Headquarter", {}));
    registry.view("Headquarter-convert", showConversion);
    registry.view("Headquarter-redeem", pressed("Headquarter", {"panelMC.btn_redeem"}));
}

void addBadgeExchange(Registry& registry)
{
    registry.add<JusticeBadge>("JusticeBadge");
    registry.view("JusticeBadge", pressedAs("Bittern", "JusticeBadge", {}));
    // Offers count from 0, so this is the second one.
    registry.view("JusticeBadge-question", pressedAs("Bittern", "JusticeBadge", {"panelMC.exchangeBtn_1"}));
}

const Screens headquartersScreens{addHeadquarters, addBadgeExchange};

} // namespace
