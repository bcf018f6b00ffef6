// The giveaway centre: what is running, joining it, and what has ended.
#include "server/Service.h"
#include "server/services/daily/Attendance.h"
#include "server/services/daily/Giveaway.h"

namespace server::giveawaysService {
namespace {

// A task `counts` one of these. None goes down: what has been reached stays so.
Value achievementsOf(Player& player, Call& call)
{
    // Both readers of this record, the list in `get` and the check in `participate`, look up a
    // task's `counts` among its keys, so a new kind of task needs a new key here.
    const Value attendance = attend(player, call);
    // The days in a row are the better of the present row and the longest. With a row of 2 now and
    // 9 at best the task sees 9, so a missed day takes nothing back.
    return Value::record({{"level", player.level()},
                          {"rank", player.rank()},
                          {"days", attendance["total"]},
                          {"daysInARow", std::max(attendance["inARow"].toInt(), attendance["longestRow"].toInt())}});
}

// Builds the task list that `get` shows and `participate` checks, so a player is held to the same
// numbers as the screen gives.
Value requirementsOf(const Giveaway& giveaway, Player& player, Call& call)
{
    const Value achieved = achievementsOf(player, call);
    Value tasks = Value::list();
    for (const Value& task : giveaway.series["tasks"]) {
        // Capped at the total: level 37 against a total of 20 gives 20. `participate` tests for
        // equality, so without the cap a player beyond the goal would be refused.
        const int progress = std::min(achieved[task["counts"].toString()].toInt(), task["total"].toInt());
        tasks.push(Value::record({{"name", task["name"]}, {"progress", progress}, {"total", task["total"]}}));
    }
    return tasks;
}

// Prizes are worded for the player who looks, so the list is made anew for each request.
Value prizesOf(const Giveaway& giveaway, const Player& player)
{
    Value prizes = Value::list();
    for (const Value& prize : giveaway.series["prizes"])
        prizes.push(player.gendered(prize.toString()));
    return prizes;
}

// Serves running and drawn rounds alike. For a drawn one the seconds left would be negative and
// are held at 0, and the winners are filled in; a round without winners sends an empty list.
Value recordOf(const Giveaway& giveaway, Player& player, Call& call)
{
    return Value::record({{"id", giveaway.id},
                          {"title", giveaway.series["title"]},
                          {"desc", giveaway.series["text"]},
                          {"prizes", prizesOf(giveaway, player)},
                          {"participants", giveaway.entrants().size()},
                          {"timestamp", std::max<qint64>(0, call.now.secsTo(giveaway.end()))},
                          {"joined", int(giveaway.entrants().contains(player.id))},
                          {"winners", giveaway.winners().orElse(Value::list())},
                          {"requirements", requirementsOf(giveaway, player, call)}});
}

// A drawn giveaway stays on the list, behind the running ones, for as long as its next round lasts.
Value get(Player& player, Call& call)
{
    // The draw has to come before the lists are made: the second loop below shows a previous round
    // only if it has winners.
    Giveaway::drawEnded(call);
    const std::vector<Giveaway> running = Giveaway::running(call);
    Value list = Value::list();
    for (const Giveaway& giveaway : running)
        list.push(recordOf(giveaway, player, call));
    // A second pass, so that all the running ones stand ahead of the drawn ones. A series in its
    // first round has no previous one and adds nothing here, nor does a round that ended without
    // winners.
    for (const Giveaway& giveaway : running)
        if (const auto last = giveaway.previous(); last && !last->winners().isEmpty())
            list.push(recordOf(*last, player, call));
    return success({{"giveaways", list}});
}

// [.., giveaway id]
Value participate(Player& player, Call& call)
{
    // The id is sought among the running rounds alone, so the id of a past round is refused like
    // one that never was.
    std::vector<Giveaway> running = Giveaway::running(call);
    const auto giveaway = std::ranges::find(running, call[2].toInt64(), &Giveaway::id);
    require(giveaway != running.end(), "This giveaway isn't running.");
    require(!giveaway->entrants().contains(player.id), "You have already joined this giveaway.");
    // The first unfinished task ends the call and is named in the refusal. The player is entered
    // only after all of them have passed.
    for (const Value& task : requirementsOf(*giveaway, player, call))
        require(task["progress"] == task["total"], "Still to do: " + task["name"].toString());
    giveaway->enter(player);
    return success();
}

// The latest first.
Value history(Player& player, Call& call)
{
    // A limit for each series, not for the whole list: with 3 rounds and two running series up to
    // 6 rows come back.
    const int rounds = call.world.rules("giveaways")["roundsInHistory"].toInt();
    std::vector<Giveaway> ended;
    for (const Giveaway& giveaway : Giveaway::running(call)) {
        // Starts one step back, so the running round itself is never in the history. The walk
        // stops early when a series has no earlier round.
        std::optional<Giveaway> past = giveaway.previous();
        for (int round = 0; past && round < rounds; ++round, past = past->previous())
            ended.push_back(*past);
    }
    // The rounds were gathered series by series, so they have to be merged by their end. Those
    // that ended together keep the order of their series.
    std::ranges::stable_sort(ended, std::greater(), &Giveaway::end);

    Value list = Value::list();
    for (const Giveaway& giveaway : ended)
        list.push(Value::record({{"title", giveaway.series["title"]},
                                 {"description", giveaway.series["text"]},
                                 {"ended_at", giveaway.end().date().toString(Qt::ISODate)},
                                 {"prizes", prizesOf(giveaway, player)}}));
    return success({{"giveaway", list}});
}

const Service service("GiveawayService", {{"get", get}, {"participate", participate}, {"history", history}});

} // namespace
} // namespace server::giveawaysService
