#include "net/Clan.h"

#include "platform/data/Integrity.h"

#include <cmath>

namespace {

constexpr int playerTurns = 7; // of a clan battle

} // namespace

void ClanService::startManualAttack(Step clanId, const Value& recruitIds, Done done)
{
    Value recruits = Value::list();
    for (const Value& id : recruitIds)
        recruits.push(id.toInt());
    post("/battle/manual/start/" + step(clanId), field("recruits", recruits), done);
}

void ClanService::finishManualAttack(const Value& result, std::optional<Tally> tally, Done done)
{
    const Value clanId = result[1], code = result[2];
    const int turns = tally ? playerTurns - tally->playerTurnsLeft : -1;
    const double damage = tally ? std::floor(tally->totalDamage) : -1;
    postUntilAnswered("/battle/manual/finish",
                      Value::record({{"id", clanId},
                                     {"stats", result[0]},
                                     {"code", code},
                                     {"hash", result[3]},
                                     {"turns", turns},
                                     {"dmg", damage},
                                     {"tsig", tally ? integrityValue({clanId, code, turns, damage}) : QString()}}),
                      done);
}
