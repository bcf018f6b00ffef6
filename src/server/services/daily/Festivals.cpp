// The gift that the village has each day of a festival, as world/rules/festivals.json lists it.
#include "server/Service.h"

namespace server::festivalsService {
namespace {

Value dailyGift(Player& player, Call& call, const QString& festival)
{
    player.oncePerDay(festival, "You have had today's gift. Come back tomorrow!");
    return success({{"reward", player.grant(call.world.rules("festivals")[festival])}});
}

Value easterEgg(Player& player, Call& call)
{
    return dailyGift(player, call, "halloween");
}

Value getDailyReward(Player& player, Call& call)
{
    return dailyGift(player, call, "ramadhan");
}

const Service halloween("HalloweenEvent2024", {{"easterEgg", easterEgg}});
const Service ramadhan("RamadhanEvent2025", {{"getDailyReward", getDailyReward}});

} // namespace
} // namespace server::festivalsService
