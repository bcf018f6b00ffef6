/*
 * Runs a stage that is walked from map to map, as laid out in a `Plan`. The constructor turns the
 * battles and exits of each map into spots with conditions. A battle's spot leads to
 * `startBattle`, which hides the maps and fights, and `continueStage` records the win and shows
 * the map again. The set `won` ties these together: it decides which enemies stand on a map and
 * which exits are open.
 */
#include "features/stages/GradeSStage.h"

#include "Combat/BattleManager.h"
#include "Combat/finish/Finish.h"
#include "features/stages/GradeSRun.h"

// Battles are known by their place in the list, counted from 1, and `needs` and the last field of
// a battle refer to those numbers. Battle 6 on map 4 waits for battle 5 on map 5, and the way from
// map 4 to map 8 needs battle 6. Reordering the list means renumbering both.
const GradeSStage::Plan GradeSStage::Mission_277{
    .movie = "mission_277",
    .maps = 8,
    .battles = {{{"ene_453", "ene_452", "ene_453"}, "BattleBG1", 1},
                {{"ene_451", "ene_453", "ene_451"}, "BattleBG2", 2},
                {{"ene_454"}, "BattleBG3", 6},
                {{"ene_452", "ene_451", "ene_452"}, "BattleBG4", 7},
                {{"ene_454"}, "BattleBG5", 5},
                {{"ene_453", "ene_453", "ene_451"}, "BattleBG6", 4, "enemy_mc", 5},
                {{"ene_454"}, "BattleBG7", 8}},
    .exits = {{.map = 1, .link = 1, .to = 2, .needs = {1}},
              {.map = 2, .link = 1, .to = 3, .needs = {2}},
              {.map = 2, .link = 2, .to = 1},
              {.map = 3, .link = 1, .to = 4, .needs = {3}},
              {.map = 3, .link = 2, .to = 2},
              {.map = 3, .link = 3, .to = 6},
              {.map = 4, .link = 1, .to = 8, .needs = {6}},
              {.map = 4, .link = 2, .to = 3},
              {.map = 4, .link = 3, .to = 7},
              {.map = 5, .link = 2, .to = 7},
              {.map = 6, .link = 1, .to = 3},
              {.map = 7, .link = 2, .to = 5, .needs = {4}},
              {.map = 7, .link = 1, .to = 4},
              {.map = 8, .link = 2, .to = 4}},
};

// Three battles share map 1, so each names a holder of its own. The exit to map 2 needs all three.
const GradeSStage::Plan GradeSStage::Mission_278{
    .movie = "mission_278",
    .maps = 2,
    .battles = {{{"ene_456", "ene_456", "ene_458"}, "BattleBG", 1, "enemy_mc0"},
                {{"ene_458", "ene_456", "ene_458"}, "BattleBG", 1, "enemy_mc1"},
                {{"ene_457", "ene_456", "ene_457"}, "BattleBG", 1, "enemy_mc2"},
                {{"ene_459", "ene_458", "ene_456"}, "BattleBG1", 2}},
    .exits = {{.map = 1, .link = 1, .to = 2, .needs = {1, 2, 3}}, {.map = 2, .link = 2, .to = 1}},
};

GradeSStage::GradeSStage(Main& main, Clip content, const Plan* given, player::BattleKind kind)
    : Screen(main, std::move(content)), plan(*given), kind(std::move(kind))
{
    for (const Battle& battle : plan.battles)
        clip[battle.background].hide();
    for (int map = 1; map <= plan.maps; ++map)
        maps.add(map, describeMap(map));
    maps.initMap(1);
}

WalkableMaps::Map GradeSStage::describeMap(int map)
{
    std::vector<WalkableMaps::Spot> spots;
    for (int number = 1; const Battle& battle : plan.battles) {
        // `number` is copied, because the loop moves on while the handlers are asked much later.
        const auto isUnbeaten = [this, number] { return !won.contains(number); };
        if (battle.map == map)
            spots.push_back({battle.holder, [this, number] { startBattle(number); }, isUnbeaten});
        ++number;
    }
    for (const Exit& exit : plan.exits) {
        // `includes` needs both sides sorted, so `needs` has to be written in ascending order. An
        // exit without needs is open from the start.
        const auto isOpen = [this, &exit] { return std::ranges::includes(won, exit.needs); };
        if (exit.map == map)
            spots.push_back(maps.exitTo(exit.to, "linkAreaMc.link_" + QString::number(exit.link), isOpen));
    }
    return {.spots = spots, .entered = [this, map] { getMapEnemies(map); }};
}

void GradeSStage::getMapEnemies(int map)
{
    for (int number = 0; const Battle& battle : plan.battles) {
        // The count goes up in the first operand, which is evaluated for each battle, also for
        // those on other maps. An `after` of 0 means that the battle waits for no other.
        const bool isDue = !won.contains(++number) && (battle.after == 0 || won.contains(battle.after));
        if (battle.map == map && isDue)
            maps.getEnemy(gsEnemies(battle.lineup).first(), battle.holder);
    }
}

void GradeSStage::startBattle(int number)
{
    const Battle& battle = plan.battles[number - 1];
    maps.removeEnemy(battle.holder);
    maps.hideMaps();
    player::BattleKind each = kind;
    each.keepsStage = true;
    // The battle listed last gets no way back to the map, so it has to be the one that ends the
    // stage.
    if (number < std::ssize(plan.battles))
        each.next = scope.guard([this, number](const BattleOutcome&) { continueStage(number); });
    fightAgainst(main, each, gsEnemies(battle.lineup), plan.movie, battle.background);
}

void GradeSStage::continueStage(int number)
{
    // Recorded before the map is shown, so that whatever asks `won` from then on already counts
    // this win.
    won.insert(number);
    maps.showMap();
    if (const auto battle = std::exchange(main.combat, nullptr))
        battle->destroy();
}
