#include "app/Registry.h"
#include "features/events/EventMenu.h"

namespace {

void showASeason(Tour& tour)
{
    const Value hunt = Value::record({{"name", "The Moor Is Awake"},
                                      {"desc", "Spilt ink has woken something with nine tails. Bring a friend."},
                                      {"date", "1 to 31 March"},
                                      {"img", tour.main().serverUrl("/assets/banners/hunt-poster.png")},
                                      {"panel", "HuntingMarket"},
                                      {"inside", true}});
    const Value events = Value::record({{"seasonal", Value::list({hunt})}});
    tour.answer("EventsService.get", Value::record({{"status", 1}, {"events", events}}));
    pressed("EventMenu", {})(tour);
}

void addEventHub(Registry& registry)
{
    registry.add<EventMenu>("EventMenu");
    registry.view("EventMenu-features", pressed("EventMenu", {"panelMC.btn_mainfeature"}));
    registry.view("EventMenu-season", showASeason);
}

const Screens eventScreens{addEventHub};

} // namespace
