#include "Combat/Rehearsal.h"
#include "app/Registry.h"
#include "features/events/EventMenu.h"
#include "features/events/KageBattle.h"

namespace {

void addEventHub(Registry& registry)
{
    registry.add<EventMenu>("EventMenu");
    registry.view("EventMenu-main-events", pressed("EventMenu", {"panelMC.btn_mainevent"}));
    registry.view("EventMenu-features", pressed("EventMenu", {"panelMC.btn_mainfeature"}));
    registry.view("EventMenu-season", pressed("EventMenu", {"panelMC.seasonMC.btn_next"}));
}

void addKagesDuel(Registry& registry)
{
    const QString name = "KageBattle";
    const auto told = [name](const QString& kage, const QString& rank, int level, const char* standing) {
        return answered(name, "KageEvent.getData",
                        Value::record({{"status", 1},
                                       {"kage", Value::record({{"id", kage}, {"rank", rank}})},
                                       {"level", level},
                                       {"standing", standing},
                                       {"prize", {"xp_4980000", "gold_34500", "material_06:2"}},
                                       {"hat", "hair_79_%s"},
                                       {"next_in", 19000}}));
    };
    registry.add<KageBattle>(name);
    registry.view(name + "-duel", rehearsal::untilTurn(pressed(name, {"panelMC.btnDuel"})));
    registry.view(name + "-won", told("ene_705", "Ninja Tutor", 10, "won"));
    registry.view(name + "-lost", told("ene_703", "Jounin", 10, "lost"));
    registry.view(name + "-locked", told("ene_704", "Special Jounin", 100, "waiting"));
}

const Screens eventScreens{addEventHub, addKagesDuel};

} // namespace
