/*
 * Builds the two requests that frame a clan battle fought by hand: the start with its recruits,
 * and the finish with its report.
 */
#include "net/Clan.h"

#include "platform/data/Integrity.h"

#include <cmath>

namespace {

constexpr int playerTurns = 7; // of a clan battle

} // namespace

Request ClanService::startManualAttack(Step clanId, const Value& recruitIds) const
{
    Value recruits = Value::list();
    for (const Value& id : recruitIds)
        recruits.push(id.toInt());
    return post("/battle/manual/start/" + step(clanId), field("recruits", recruits), {"finished", "enemies"});
}

Request ClanService::finishManualAttack(const Value& result, std::optional<Tally> tally) const
{
    const Value clanId = result[1], code = result[2];
    // With 3 turns left this gives 7 - 3 = 4 turns used; without a tally, turns and damage are
    // both -1 and the `tsig` is empty.
    const int turns = tally ? playerTurns - tally->playerTurnsLeft : -1;
    // Rounded down before it is used, so that the number sent and the one that goes into `tsig`
    // are the same.
    const double damage = tally ? std::floor(tally->totalDamage) : -1;
    return post("/battle/manual/finish",
                Value::record({{"id", clanId},
                               {"stats", result[0]},
                               {"code", code},
                               {"hash", result[3]},
                               {"turns", turns},
                               {"dmg", damage},
                               {"tsig", tally ? integrityValue({clanId, code, turns, damage}) : QString()}}),
                {});
}
