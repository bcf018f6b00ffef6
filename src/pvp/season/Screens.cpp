/*
 * Registers the season's panels for the tour, each as it opens and most also in a second state
 * reached by another player, by clicks or by a prepared answer.
 */
#include "app/Registry.h"
#include "pvp/season/PvpHallOfFame.h"
#include "pvp/season/PvpLeague.h"
#include "pvp/season/PvpLeagueShop.h"
#include "pvp/season/PvpMilestoneRewards.h"

namespace pvp {
namespace {

// Heron is new to the ring, and Bittern an old hand.
void addSeasonPanels(Registry& registry)
{
    registry.add<PvpLeague>("PvpLeague");
    registry.view("PvpLeague-old-hand", pressedAs("Bittern", "PvpLeague", {}));

    registry.add<PvpMilestoneRewards>("PvpMilestoneRewards");
    // The clicks run in order: the claim first, then its confirmation.
    registry.view("PvpMilestoneRewards-old-hand",
                  pressedAs("Bittern", "PvpMilestoneRewards", {"reward_3.btn_claim", "btn_confirm"}));

    registry.add<PvpLeagueShop>("PvpLeagueShop");
    // The single barrel of the last row, which belongs to the highest league on sale.
    registry.view("PvpLeagueShop-locked", pressed("PvpLeagueShop", {"barrel_4_0"}));
    registry.view("PvpLeagueShop-old-hand",
                  pressedAs("Bittern", "PvpLeagueShop", {"barrel_3_1", "wareMC.btn_buy", "btn_close"}));

    registry.add<PvpHallOfFame>("PvpHallOfFame");
    // An empty list of seasons brings up the note that nobody is there yet.
    registry.view("PvpHallOfFame-nobody", answered("PvpHallOfFame", "PvpSeason.getHallOfFame",
                                                   Value::record({{"status", 1}, {"seasons", Value::list()}})));
}

const Screens seasonScreens{addSeasonPanels};

} // namespace
} // namespace pvp
