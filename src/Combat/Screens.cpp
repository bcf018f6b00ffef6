#include "Combat/BattleStates.h"
#include "Combat/Rehearsal.h"
#include "Combat/finish/ShadowWarReward.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Character.h"
#include "app/Registry.h"
#include "net/GroupStates.h"

namespace {

using namespace rehearsal;
using combat::BattleVars;

Battle& playersTurnIn(Tour& tour, const Match& match)
{
    Battle& battle = beginFight(tour, match);
    waitForTurn(tour);
    tour.wait(600);
    return battle;
}

void addBattle(Registry& registry)
{
    registry.add<Battle>("Combat.Battle");
    registry.view("Combat.Battle", [](Tour& tour) { playersTurnIn(tour, {{"ene_01"}}); });
}

void addArenaReward(Registry& registry)
{
    registry.add<ShadowWarReward>("Popups.ShadowWarReward");
    registry.view("Popups.ShadowWarReward", [](Tour& tour) {
        tour.enterVillage();
        ArenaState.squad_data = Value::record({{"rank", 4}});
        tour.main().openPopup("Popups.ShadowWarReward", 18);
        tour.wait(1600);
    });
}

const Screens battleScreens{addBattle, addArenaReward};

} // namespace
