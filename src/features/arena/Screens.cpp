/*
 * Registers the arena's screens, together with named views of them: scripted tours that click
 * their way to one state of a screen. The helpers build on each other, from reaching the squad
 * card, to dismissing it and clicking on, to going through the dropdown menu. Where a view needs
 * particular data, it sets the server's answer before the walk begins, so that the answer is there
 * when the screen asks.
 */
#include "Combat/Rehearsal.h"
#include "app/Registry.h"
#include "features/arena/ArenaBoards.h"
#include "features/arena/ArenaPreset.h"
#include "features/arena/ArenaRewards.h"
#include "features/arena/ArenaStatistic.h"
#include "features/arena/ArenaVillage.h"
#include "platform/data/Json.h"

namespace {

// Stops with the squad card still up. The last wait gives the status time to arrive and the card
// time to play to the frame where its confirm button gets a handler.
void awaitSquadCard(Tour& tour)
{
    tour.enterVillageAs("Bittern");
    tour.click("btn_Scroll_Arena");
    tour.wait(500);
    tour.click("btn_Arena");
    tour.wait(1500);
}

Registry::Steps inTheArena(const QStringList& buttons)
{
    // The list is captured by value, since the steps run after this function has returned.
    return [buttons](Tour& tour) {
        awaitSquadCard(tour);
        tour.click("panelMC.cardMC.confirmBtn");
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(100);
    };
}

// The menu is hidden until dropdownBtn is clicked, so that click comes first. For "btn_rewards"
// with {"panelMC.btn_league"}, the clicks are dropdownBtn, btn_rewards, btn_league.
Registry::Steps fromTheArenasMenu(const QString& entry, const QStringList& buttons = {})
{
    return inTheArena(QStringList{"panelMC.dropdownBtn", "panelMC.dropdownMc." + entry} + buttons);
}

Registry::Steps withAVeteransFigures(const QStringList& buttons)
{
    // The figures agree with one another, so keep them in step: 126 of 160 attacks won is 78.8%,
    // 155 of 212 battles is 73.1%, and season 3's 43 of 54 gives the best rate, 79.6%. Season 2
    // comes without stats.
    constexpr auto profile = R"({"status": 1,
        "overall": {"seasons_played": 2, "total_battles": 212, "total_attacks": 160, "total_attack_wins": 126,
                    "total_defends": 52, "total_defend_wins": 29, "overall_attack_win_rate": 78.8,
                    "overall_defend_win_rate": 55.8, "overall_win_rate": 73.1, "avg_battles_per_season": 106,
                    "performance_grade": "A+", "best_season": 3, "best_season_win_rate": 79.6, "worst_season": 2,
                    "worst_season_win_rate": 70.9},
        "seasonal": [{"season": 3, "started_at": "1 Mar 2026", "ended_at": "31 Mar 2026",
                      "stats": {"total_battles": 54, "attacks": 40, "attack_win": 34, "win_rate_attack": 85,
                                "defends": 14, "defend_win": 9, "win_rate_defend": 64.3, "avg_battle_time": "1:42"}},
                     {"season": 2}]})";
    return [buttons](Tour& tour) {
        tour.answer("ShadowWar.getProfile", *json::read(profile));
        fromTheArenasMenu("btn_card", buttons)(tour);
    };
}

void addArena(Registry& registry)
{
    registry.add<ArenaVillage>("ArenaVillage");
    registry.view("ArenaVillage", inTheArena({}));
    // Passed as it is, without inTheArena, which would confirm the card away.
    registry.view("ArenaVillage-card", awaitSquadCard);
    registry.view("ArenaVillage-menu", inTheArena({"panelMC.dropdownBtn"}));
    registry.view("ArenaVillage-squad", inTheArena({"panelMC.btn_KageGuardSquad"}));
    registry.view("ArenaVillage-opponent", inTheArena({"panelMC.btn_battle", "panelMC.battleMC.btn_next"}));
    registry.view("ArenaVillage-fight",
                  rehearsal::untilTurn(inTheArena({"panelMC.btn_battle", "panelMC.battleMC.btn_fight"})));
    registry.view("ArenaVillage-effect", [](Tour& tour) {
        // show_profile has to be true here, or the card that inTheArena confirms wouldn't come up.
        tour.answer("ShadowWar.getStatus", *json::read(R"({"status": 1, "show_profile": true, "squad": 2, "rank": 6,
            "trophy": 2144, "energy": 30, "squads": [{"squad": 2}]})"));
        inTheArena({"panelMC.btn_battle"})(tour);
    });
    registry.view("ArenaVillage-nobody", [](Tour& tour) {
        // An empty list with a status of 1: the request succeeds, but there is nobody to fight.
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

    registry.add<ArenaStatistic>("ArenaStatistic");
    // Sets no profile of its own, unlike the three views below.
    registry.view("ArenaStatistic-newcomer", fromTheArenasMenu("btn_card"));
    const QString more = "panelMC.btn_view_more";
    registry.view("ArenaStatistic", withAVeteransFigures({}));
    registry.view("ArenaStatistic-season", withAVeteransFigures({more}));
    registry.view("ArenaStatistic-overall", withAVeteransFigures({more, "panelMC.detailMC.btn_overall_stats"}));
}

void addDefenders(Registry& registry)
{
    const QString name = "ArenaPreset", edit = "panelMC.preset_1.btn_edit";
    // Opens the first preset, then equips the first item of the set tab and the second of the
    // weapon tab.
    const QStringList changed{edit, "mcSet", "item_1.btn_equip", "mcWeapon", "item_2.btn_equip"};
    registry.add<ArenaPreset>(name);
    // Closing the wardrobe saves, so this view ends after the save, while the next one stops
    // before it.
    registry.view(name, pressed(name, changed + QStringList{"btn_close"}));
    registry.view(name + "-wardrobe", pressed(name, changed));
    registry.view(name + "-skills", pressed(name, {edit, "btn_skill", "item_1"}));
    registry.view(name + "-preview", pressed(name, {edit, "btn_skill", "item_1", "btn_preview"}));
    registry.view(name + "-pets", pressed(name, {edit, "mcPet"}));
    registry.view(name + "-pet-lesson", pressed(name, {edit, "mcPet", "skill_4"}));
    registry.view(name + "-pet-name", pressed(name, {edit, "mcPet", "btn_rename"}));
    registry.view(name + "-pet-badges", pressed(name, {edit, "mcPet", "btn_rename", "renameMc.btn_getBadge"}));
    registry.view(name + "-pet-release", pressed(name, {edit, "mcPet", "btn_delete"}));
    // Captures copies of the names, which are locals and gone by the time the tour runs. The
    // refusal is set before the wardrobe opens, so btn_close ends in the save's failure path
    // instead of leaving.
    registry.view(name + "-unsaved", [=](Tour& tour) {
        tour.answer("ShadowWar.savePreset",
                    Value::record({{"status", 2}, {"result", "That needs a premium account."}}));
        pressed(name, {edit, "btn_close"})(tour);
        tour.wait(6000);
        tour.click("btn_close");
        tour.wait(600);
    });
}

// Nothing refers to this constant by name; constructing it is what hands the three functions over.
const Screens arenaScreens{addArena, addArenaSideScreens, addDefenders};

} // namespace
