/*
 * Registers the talent panel and the talent shop, each with named views that a tour reaches by
 * entering the village as a given player, opening the screen and pressing buttons. The views of
 * Crake share one prepared answer for the learned skills.
 */
#include "app/Registry.h"
#include "features/talents/TalentPanel.h"
#include "features/talents/TalentShop.h"

namespace {

// The levels cover the tree's states: 10 is the top, 6 can still rise and satisfies a link, while
// 2 is below the link level of 5, so a skill that hangs from skill_1014 stays locked.
Value halfGrownTalents()
{
    const auto learned = [](const char* id, int level, const char* talent) {
        return Value::record({{"item_id", id}, {"item_level", level}, {"talent_type", talent}});
    };
    return Value::record({{"status", 1},
                          {"data",
                           {learned("skill_1012", 10, "backbone"), learned("skill_1013", 6, "backbone"),
                            learned("skill_1014", 2, "backbone"), learned("skill_1039", 5, "slow_cooking")}}});
}

// Crake has two talents and an empty pot.
Registry::Steps asCrakeIn(const QString& screen, const QStringList& buttons)
{
    // Captures by value, because the steps run after the arguments are gone.
    return [=](Tour& tour) {
        tour.enterVillageAs("Crake");
        // Must come before the screen opens, since the panel asks for the skills in its
        // constructor.
        tour.answer("TalentService.getTalentSkills", halfGrownTalents());
        tour.open(screen);
        for (const QString& button : buttons)
            tour.click(button);
    };
}

void addTalentTrees(Registry& registry)
{
    const QString name = "Panels.TalentPanel";
    registry.add<TalentPanel>(name);
    registry.view(name + "-growing", asCrakeIn(name, {}));
    registry.view(name + "-upgrade", asCrakeIn(name, {"panelMC.BloodlineMC.tree.skill_1.addBtn"}));
    registry.view(name + "-top-level", asCrakeIn(name, {"panelMC.BloodlineMC.tree.skill_0.detailBtn"}));
    registry.view(name + "-packs", asCrakeIn(name, {"panelMC.btnConvertBP", "panelMC.p1"}));
    registry.view(name + "-tooltip", [name](Tour& tour) {
        tour.enterVillageAs("Bittern");
        tour.open(name);
        tour.hover("panelMC.BloodlineMC.tree.skill_2");
    });
}

void addTalentShop(Registry& registry)
{
    const QString name = "Panels.TalentShop";
    registry.add<TalentShop>(name);
    registry.view(name + "-extreme", pressed(name, {"btnEnter", "panelMC.entry_1"}));
    registry.view(name + "-secret", asCrakeIn(name, {"btnEnter", "panelMC.btnSecret", "panelMC.btnNextPage"}));
}

const Screens talentScreens{addTalentTrees, addTalentShop};

} // namespace
