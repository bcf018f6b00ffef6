/*
 * Registers the event hub, the Kage's duel and the divine tree, each with named views of the
 * states worth looking at. A view is a series of steps for a tour: it presses buttons, waits, or
 * supplies prepared server replies so that a state appears without having been played for. The
 * three functions at the end of the chain do nothing by themselves; the list in eventScreens hands
 * them over.
 */
#include "Combat/Rehearsal.h"
#include "app/Registry.h"
#include "features/events/DivineTree.h"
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
    // Prepares a reply with the fields that KageBattle::onData reads. Its standing must be spelt
    // as there, or the screen takes it for neither won, lost nor waiting.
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
    // Asks for level 100 so that a lower player sees the lock in place of the duel button.
    registry.view(name + "-locked", told("ene_704", "Special Jounin", 100, "waiting"));
}

void waterAGrowingTree(Tour& tour)
{
    // pressed only returns the steps; the call with tour at the end carries them out.
    pressed("DivineTree",
            {"panelMC.btn_seed", "panelMC.treeListMC.tree_0.btn_plant", "panelMC.btn_watering_can"})(tour);
    tour.wait(2000);
    tour.click("panelMC.btn_watering_can");
    tour.wait(700);
}

// Of a gardener of some standing, whose tree is ripe.
Registry::Steps underARipeTree(const QStringList& buttons)
{
    // The buttons are copied, because the steps may run after the caller's list is gone.
    return [buttons](Tour& tour) {
        const Value tree = Value::record(
            {{"level", 3}, {"experience", 250}, {"tree", "tree_plum"}, {"chance", 2}, {"total_harvest", 17}});
        const Value claimed{true, true, true, false, false, false, false, false};
        // Both replies are set before the screen is opened, which asks for them.
        tour.answer("DivineTree.getData", Value::record({{"status", 1}, {"data", tree}}));
        tour.answer("DivineTree.getBonusRewards",
                    Value::record({{"status", 1}, {"milestone", 17}, {"rewards", claimed}}));
        pressedAs("Bittern", "DivineTree", buttons)(tour);
    };
}

void addDivineTree(Registry& registry)
{
    const QString name = "DivineTree";
    registry.add<DivineTree>(name);
    registry.view(name + "-seeds", pressed(name, {"panelMC.btn_seed"}));
    registry.view(name + "-preview", pressed(name, {"panelMC.btn_seed", "panelMC.treeListMC.tree_2.btn_preview"}));
    registry.view(name + "-rules", pressed(name, {"panelMC.btn_rules"}));
    registry.view(name + "-leaderboard", pressed(name, {"panelMC.btn_leaderboard"}));
    registry.view(name + "-watering", waterAGrowingTree);
    // No button is pressed here: the ripe tree itself is the view.
    registry.view(name + "-ripe", underARipeTree({}));
    registry.view(name + "-bonus", underARipeTree({"panelMC.btn_open"}));
    registry.view(name + "-milestones", underARipeTree({"panelMC.btn_milestone"}));
}

// A new function for a screen has to be added here too, since nothing else in these lines calls
// it.
const Screens eventScreens{addEventHub, addKagesDuel, addDivineTree};

} // namespace
