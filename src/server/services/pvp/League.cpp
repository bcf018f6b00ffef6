// What a season in the ring brings besides its battles: the league's ladder, the belts for so many battles, the barrels
// that open with the league, and the hall of fame. Their numbers are in world/rules/pvp.json.
#include "server/Service.h"
#include "server/common/Milestones.h"
#include "server/common/Season.h"
#include "server/common/Wares.h"
#include "server/services/pvp/Honours.h"

#include <QLocale>

namespace server::pvp {
namespace {

Value seasonRecord(Call& call)
{
    const Season season(call);
    return Value::record({{"number", season.number}, {"seconds_left", season.secondsLeft}});
}

// The player and whoever stands next above and below. Who has no trophies yet stands below all who have.
Value neighbours(Call& call, const Player& player)
{
    // Seven rows, with the player in the middle where the ladder has room. Of 20, place 10 gives
    // first = 6 and shows places 7 to 13; place 19 would give 15, is held at 13 and shows 14 to
    // 20. With fewer than seven, all are shown.
    constexpr int rungs = 7;
    std::vector<SeasonScore> scores = trophyStandings(call);
    if (std::ranges::find(scores, player.id, &SeasonScore::id) == scores.end())
        scores.push_back({player.id, 0});
    const int place = standingOf(player, scores).place, last = std::max(0, int(scores.size()) - rungs);
    const int first = std::clamp(place - 1 - rungs / 2, 0, last);
    scores.erase(scores.begin(), scores.begin() + first);
    scores.resize(std::min(scores.size(), size_t(rungs)));

    Value rows = boardRows(call, scores, "trophy");
    // The rows have lost their place in the whole ladder by the cut, so it is counted on from
    // `first`.
    for (int rung = 0; rung < rows.size(); ++rung)
        rows[rung].set("place", first + rung + 1).set("league", leagueOf(call, rows[rung]["trophy"].toInt()));
    return rows;
}

Value getLeague(Player& player, Call& call)
{
    // notesOf comes before anything is read, so that the battles shown belong to the running
    // season.
    const Value rules = call.world.rules("pvp"), notes = notesOf(call, player);
    const int trophy = notes["trophy"].toInt();
    return success({{"leagues", rules["leagues"]},
                    {"league", leagueOf(call, trophy)},
                    {"trophy", trophy},
                    {"season", seasonRecord(call)},
                    {"season_battles", notes["season_battles"]},
                    {"min_battles", rules["minBattles"]},
                    {"neighbours", neighbours(call, player)}});
}

// The same name and rule with which grantPay advances the count after a battle; they must stay
// alike for the belts to follow it.
Milestones beltsOf(Player& player, Call& call)
{
    return {player, "pvp", call.world.rules("pvp")["milestones"]};
}

Value getMilestones(Player& player, Call& call)
{
    const Milestones belts = beltsOf(player, call);
    return success({{"milestones", call.world.rules("pvp")["milestones"]},
                    {"count", belts.count()},
                    {"claimed", belts.claimed()}});
}

// [.., index]
Value claimMilestone(Player& player, Call& call)
{
    // Claiming comes before the answer is put together, so the count and the claimed belts are
    // those after it.
    Milestones belts = beltsOf(player, call);
    const QStringList rewards = belts.claim(call[2]);
    return success({{"rewards", rewards}, {"count", belts.count()}, {"claimed", belts.claimed()}});
}

Value getWares(Player& player, Call& call)
{
    const Value notes = notesOf(call, player);
    // All leagues are sent along with the player's own, so barrels that are still closed can be
    // shown too.
    return success({{"leagues", call.world.rules("pvp")["leagues"]},
                    {"league", leagueOf(call, notes["trophy"].toInt())},
                    {"season", seasonRecord(call)},
                    {"emptied", notes["emptied"].orElse(Value::list())}});
}

// [.., ware]
Value buyWare(Player& player, Call& call)
{
    // The first league that lists the ware decides both its price and who may buy it.
    const QString ware = call[2].toString();
    const Value leagues = call.world.rules("pvp")["leagues"];
    int league = 0;
    while (league < leagues.size() && !leagues[league]["wares"].has(ware))
        ++league;
    // Also keeps the index within the list for the lines below.
    require(league < leagues.size(), "Nobody here has filled such a barrel.");
    // In a new season this empties the list of emptied barrels, so it must come before that list
    // is read.
    Value notes = notesOf(call, player);
    require(leagueOf(call, notes["trophy"].toInt()) >= league,
            "That barrel opens in the " + leagues[league]["name"].toString() + " League.");
    Value emptied = notes["emptied"].orElse(Value::list());
    require(!emptied.contains(ware), "You have emptied that barrel. It is filled again next season.");

    // Every check of the barrel is behind us here, so a refusal above costs no points. The price
    // is in the same "pvp_" points that battles pay.
    player.pay("pvp_" + leagues[league]["wares"][ware].toString());
    // The ware is noted before it is handed over, and the answer's list already includes it.
    notes.set("emptied", emptied.push(ware));
    return success({{"rewards", handOverBundle(call, player, ware)}, {"emptied", emptied}});
}

// The latest first.
Value getHallOfFame(Player&, Call& call)
{
    Value seasons = Value::list();
    const Value hall = hallOfFame(call);
    const Season current(call);
    // Season numbers count months: if the running season is 8, number 7 lies one month before its
    // first day. In season 1 the list is empty.
    for (int number = current.number - 1; number > 0; --number)
        seasons.push(Value::record(
            {{"number", number},
             {"month", QLocale::c().toString(current.firstDay.addMonths(number - current.number), "MMMM yyyy")},
             {"champions", hall[QString::number(number)]}}));
    return success({{"seasons", seasons}});
}

// Ties the names a client calls to the functions above, when the program starts. A new function
// can't be reached until it is listed here.
const Service season("PvpSeason", {{"getLeague", getLeague},
                                   {"getMilestones", getMilestones},
                                   {"claimMilestone", claimMilestone},
                                   {"getWares", getWares},
                                   {"buyWare", buyWare},
                                   {"getHallOfFame", getHallOfFame}});

} // namespace
} // namespace server::pvp
