/*
 * Registers the battle screen together with a set of views, each of which plays a real fight up to
 * a certain moment and stops there. Most go through showPlayersTurn, which picks the character,
 * begins the match and waits for the first turn, and then add a click, a key or a blow of their
 * own. The waits are tuned to the delays of the scene, so a change there can move what a view
 * shows.
 */
#include "Combat/Rehearsal.h"
#include "Combat/finish/AwaitedPrize.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Character.h"
#include "app/Hush.h"
#include "app/Registry.h"
#include "net/GroupStates.h"

namespace {

using combat::BattleVars;
using rehearsal::Match;

Battle& showPlayersTurn(Tour& tour, const QString& player, const Match& match)
{
    // Without a name the character who is already in the village fights on.
    if (!player.isEmpty())
        tour.enterVillageAs(player);
    Battle& battle = rehearsal::beginFight(tour, match);
    rehearsal::waitForTurn(tour);
    tour.wait(600);
    return battle;
}

void showMissionBeginning(Tour& tour)
{
    rehearsal::beginMission(tour, "msn_21");
    // The scene takes 200 ms to the agility bar and 500 more to the first run, so 930 falls about
    // 230 ms into the run.
    tour.wait(930);
}

void showMissionWon(Tour& tour)
{
    rehearsal::beginMission(tour, "msn_2");
    rehearsal::fightToTheEnd(tour);
}

void showAwaitedPrize(Tour& tour)
{
    // The scene goes on to its result 1200 ms after endBattle, so the 1000 ms below stay short of
    // it.
    showPlayersTurn(tour, "Heron", {{"ene_06", "ene_03"}}).endBattle(true);
    showScreen<AwaitedPrize>(tour.main().loader, tour.main());
    tour.wait(1000);
}

void showFullField(Tour& tour)
{
    // The player and two allies against three enemies fill all the slots of both teams.
    showPlayersTurn(tour, "Godwit", {{"Rubric", "Crake", "Avocet"}, {"Myrtle", "Bittern"}});
}

void showBareField(Tour& tour)
{
    showPlayersTurn(tour, "Heron", {{"ene_06", "ene_03"}});
    // The key that hides the interface around the field.
    tour.press(Qt::Key_C);
}

Battle& showDragonHunt(Tour& tour)
{
    return showPlayersTurn(
        tour, "Bittern",
        {{"ene_502"}, {}, {.mode = BattleVars::DRAGON_HUNT_MATCH, .capture = combat::Capture{20, 35}}});
}

void showDragonLeftToThePlayer(Tour& tour)
{
    combat::HealthManager& dragon = showDragonHunt(tour).fight().enemy_team_players.front()->health_manager;
    // Three quarters off a full life leave 25 percent, within the capture range of 20 to 35. Of
    // 1000 points, 750 go and 250 stay.
    dragon.reduceHealth(dragon.max_hp * 3 / 4);
    tour.click("autoBtn");
    tour.wait(2000);
}

void showTotalDamage(Tour& tour)
{
    showPlayersTurn(tour, "Godwit", {{"ene_106"}, {}, {.mode = BattleVars::EVENT_MATCH, .MAX_TURNS = 7}});
    tour.click("actionBar.btnAttack");
    rehearsal::waitForTurn(tour);
}

void showElementalStage(Tour& tour)
{
    tour.enterVillage();
    const player::BattleKind kind{.mode = BattleVars::EXAM_MATCH, .twist = combat::Twist::JouninStage4};
    // The village is entered above, so no name is given here. The blow is large enough to fell the
    // enemy in the middle slot, and passing the turn then lets the battle go on from there.
    showPlayersTurn(tour, {}, {{"ene_98", "ene_98", "ene_98"}, {}, kind, "mission_135"})
        .fight()
        .at({combat::Team::Enemy, 1})
        ->health_manager.reduceHealth(1'000'000);
    tour.click("actionBar.btnDodge");
    rehearsal::waitForTurn(tour);
    tour.wait(1000);
}

void showMissingFighter(Tour& tour)
{
    // It needs a name to last until the function returns; an unnamed one would be gone before the
    // fight begins.
    const Hush hush;
    rehearsal::beginFight(tour, {{"char_0"}});
    tour.wait(600);
}

void addBattle(Registry& registry)
{
    registry.add<Battle>("Combat.Battle");
    registry.view("Combat.Battle", [](Tour& tour) {
        tour.enterVillage();
        // Set before the mission starts, since a mission names no company and the recruits are
        // read as the teams are filled.
        Character.character_recruit_ids = QStringList{"npc_3"};
        rehearsal::beginMission(tour, "msn_21");
        rehearsal::waitForTurn(tour);
        tour.wait(600);
    });
    registry.view("Combat.Battle-beginning", showMissionBeginning);
    registry.view("Combat.Battle-won", showMissionWon);
    registry.view("Combat.Battle-awaited-prize", showAwaitedPrize);
    registry.view("Combat.Battle-full-field", showFullField);
    registry.view("Combat.Battle-bare", showBareField);
    registry.view("Combat.Battle-dragon-hunt", showDragonHunt);
    registry.view("Combat.Battle-dragon-in-reach", showDragonLeftToThePlayer);
    registry.view("Combat.Battle-read-out", [](Tour& tour) { showDragonHunt(tour).showPercentageHpOfEnemy(); });
    registry.view("Combat.Battle-total-damage", showTotalDamage);
    registry.view("Combat.Battle-elemental-stage", showElementalStage);
    registry.view("Combat.Battle-missing-fighter", showMissingFighter);
}

// Built as the program starts, so nobody has to call addBattle by name.
const Screens battleScreens{addBattle};

} // namespace
