// The scratch cards. What they can hold is the game's own list, world/screens/scratch.json; the tickets and the odds
// are in world/rules/scratch.json.
#include "server/Service.h"
#include "server/services/daily/Attendance.h"

#include <random>

namespace server::dailyScratchService {
namespace {

// attend counts today first, so a first visit gives 1 and not 0. ticketsLeft relies on this when
// it takes 1 off for its index.
int daysInARow(Player& player, Call& call)
{
    return attend(player, call)["inARow"].toInt();
}

int ticketsLeft(Player& player, Call& call)
{
    const Value tickets = call.world.rules("scratch")["ticketsByDaysInARow"];
    // Rows longer than the list get its last entry: with [1, 2, 3], a fifth day in a row gives 3
    // tickets.
    const int today = tickets[std::min(daysInARow(player, call), tickets.size()) - 1].toInt();
    return today - player.today()["scratched"].toInt();
}

QString drawPrize(Call& call)
{
    const Value rules = call.world.rules("scratch");
    const QStringList prizes = call.world.table("gamedata")["scratch"]["data"]["rewards"].toStringList();
    std::vector<double> weights;
    // The weights keep the order of the prizes, since the draw answers an index. They needn't add
    // up to anything: of weights 1 and 3, the second comes three times in four.
    for (const QString& prize : prizes)
        weights.push_back(rules["weights"][prize].orElse(rules["usualWeight"]).toNumber());
    return prizes.value(std::discrete_distribution(weights.begin(), weights.end())(call.dice));
}

Value getData(Player& player, Call& call)
{
    return success({{"consecutive", daysInARow(player, call)}, {"ticket", ticketsLeft(player, call)}});
}

Value scratch(Player& player, Call& call)
{
    require(ticketsLeft(player, call) > 0, "You can scratch again tomorrow");
    // The ticket is used up before the prize is drawn.
    player.today().set("scratched", player.today()["scratched"].toInt() + 1);
    return success({{"reward", player.grant(drawPrize(call)).value(0)}});
}

const Service service("DailyScratch", {{"getData", getData}, {"scratch", scratch}});

} // namespace
} // namespace server::dailyScratchService
