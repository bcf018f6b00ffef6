// The squad arena.
#include "server/CharacterRecord.h"
#include "server/Season.h"
#include "server/Service.h"

namespace server::shadowWarService {
namespace {

Value getSeason(Player&, Call& call)
{
    const Season season(call);
    // The first day goes without its month: a season from 1 to 28 February 2026 reads "1 - 28
    // February 2026".
    const QString dates = season.firstDay.toString("d") + " - " + season.lastDay.toString("d MMMM yyyy");
    return success(
        {{"active", true},
         {"season", Value::record({{"num", season.number}, {"date", dates}, {"time", season.secondsLeft}})}});
}

// [.., whose record]
Value getEnemyInfo(Player&, Call& call)
{
    // The record is the whole answer, not wrapped in success() as the season is.
    return characterRecord(call, call.character(call[2]));
}

const Service service("ShadowWar", {{"getSeason", getSeason}, {"getEnemyInfo", getEnemyInfo}});

} // namespace
} // namespace server::shadowWarService
