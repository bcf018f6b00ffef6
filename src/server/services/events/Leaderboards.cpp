// The rankings of the seasonal events and of live battles. Their numbers are in world/rules/leaderboards.json.
#include "server/Service.h"
#include "server/common/Season.h"
#include "server/services/events/BoardPrizes.h"
#include "server/services/events/SeasonScores.h"
#include "server/services/pvp/Honours.h"

namespace server::leaderboardsService {
namespace {

// Without a key, the last one.
Value categoryNamed(const Value& categories, const Value& key)
{
    if (!key.toBool())
        return categories[categories.size() - 1];
    for (const Value& category : categories)
        if (category["key"] == key)
            return category;
    refuse("There is no such leaderboard.");
}

// [.., category or null]
Value getData(Player& player, Call& call)
{
    payEndedBoards(call);
    const Value categories = call.world.rules("leaderboards")["categories"];
    const Value category = categoryNamed(categories, call[2]);
    Value tabs = Value::list();
    for (const Value& each : categories)
        tabs.push({each["key"], each["tab"]});

    const std::vector<SeasonScore> scores = seasonScores(call, category["key"].toString(), call.now.date());
    const auto [points, place] = standingOf(player, scores);
    const QString own = category["own"].toString().arg(points) + (place ? QString(", place %1").arg(place) : "");
    const qint64 seconds = Season(call).secondsLeft, minutes = seconds / 60;
    return success({{"categories", tabs},
                    {"title", category["title"]},
                    {"kill_text", own},
                    {"player_kill", points},
                    {"freeze", QString("%1d %2h %3m").arg(minutes / 1440).arg(minutes / 60 % 24).arg(minutes % 60)},
                    {"freeze_in", seconds},
                    {"data", boardRows(call, scores, "kill")},
                    {"rewards", category["rewards"]}});
}

Value getLeaderboard(Player& player, Call& call)
{
    const std::vector<SeasonScore> scores = pvp::trophyStandings(call);
    const auto [trophies, place] = standingOf(player, scores);
    return success(
        {{"trophy", trophies}, {"pos", place ? Value(place) : "-"}, {"data", boardRows(call, scores, "trophy")}});
}

const Service events("LeaderboardService", {{"getData", getData}});
const Service liveBattles("PvPService", {{"getLeaderboard", getLeaderboard}});

} // namespace
} // namespace server::leaderboardsService
