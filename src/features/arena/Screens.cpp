#include "app/Registry.h"
#include "app/kit/LinkMenu.h"
#include "features/arena/ArenaBoards.h"
#include "features/arena/ArenaPreset.h"
#include "features/arena/ArenaRewards.h"
#include "features/arena/ArenaStatistic.h"
#include "features/arena/ArenaVillage.h"

namespace {

void awaitSquadCard(Tour& tour)
{
    tour.enterVillageAs("Bittern");
    LinkMenu::open(tour.main(), LinkMenu::ShadowWar);
    tour.wait(1500);
}

Registry::Steps inTheArena(const QStringList& buttons)
{
    return [buttons](Tour& tour) {
        awaitSquadCard(tour);
        tour.click("panelMC.cardMC.confirmBtn");
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(100);
    };
}

Registry::Steps fromTheArenasMenu(const QString& entry, const QStringList& buttons = {})
{
    return inTheArena(QStringList{"panelMC.dropdownBtn", "panelMC.dropdownMc." + entry} + buttons);
}

void addArena(Registry& registry)
{
    registry.add<ArenaVillage>("ArenaVillage");
    registry.view("ArenaVillage", inTheArena({}));
    registry.view("ArenaVillage-card", awaitSquadCard);
    registry.view("ArenaVillage-menu", inTheArena({"panelMC.dropdownBtn"}));
    registry.view("ArenaVillage-squad", inTheArena({"panelMC.btn_KageGuardSquad"}));
    registry.view("ArenaVillage-opponent", inTheArena({"panelMC.btn_battle", "panelMC.battleMC.btn_next"}));
    registry.view("ArenaVillage-nobody", [](Tour& tour) {
        tour.answer("ShadowWar.getEnemies", Value::record({{"status", 1}, {"enemies", Value::list()}}));
        inTheArena({"panelMC.btn_battle"})(tour);
    });
}

void addArenaSideScreens(Registry& registry)
{
    registry.add<ArenaLeague>("ArenaLeague");
    registry.add<ArenaLeaderboard>("ArenaLeaderboard");
    registry.view("ArenaLeaderboard", fromTheArenasMenu("btn_leaderboard"));

    registry.add<ArenaRewards>("ArenaRewards");
    registry.view("ArenaRewards", fromTheArenasMenu("btn_rewards"));
    registry.view("ArenaRewards-leagues", fromTheArenasMenu("btn_rewards", {"panelMC.btn_league"}));

    const QString more = "panelMC.btn_view_more";
    registry.add<ArenaStatistic>("ArenaStatistic");
    registry.view("ArenaStatistic", fromTheArenasMenu("btn_card"));
    registry.view("ArenaStatistic-season", fromTheArenasMenu("btn_card", {more}));
    registry.view("ArenaStatistic-overall",
                  fromTheArenasMenu("btn_card", {more, "panelMC.detailMC.btn_overall_stats"}));
}

void addDefenders(Registry& registry)
{
    const QString name = "ArenaPreset", edit = "panelMC.preset_1.btn_edit";
    const QStringList changed{edit, "mcSet", "item_3.btn_equip", "mcWeapon", "item_2.btn_equip"};
    registry.add<ArenaPreset>(name);
    registry.view(name, pressedAs("Bittern", name, changed + QStringList{"btn_close"}));
    registry.view(name + "-wardrobe", pressedAs("Bittern", name, changed));
    registry.view(name + "-skills", pressedAs("Bittern", name, {edit, "btn_skill", "item_1"}));
    registry.view(name + "-pets", pressedAs("Bittern", name, {edit, "mcPet"}));
}

const Screens arenaScreens{addArena, addArenaSideScreens, addDefenders};

} // namespace
