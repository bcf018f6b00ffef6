// A character's first days: a gift for each, as world/rules/welcome.json lists them.
#include "server/Service.h"
#include "server/services/daily/Attendance.h"

namespace server::welcomeLoginService {
namespace {

// Counts the days attended in all, not in a row, so a missed day delays the next gift but loses
// none.
int loginsOf(Player& player, Call& call)
{
    return attend(player, call)["total"].toInt();
}

Value get(Player& player, Call& call)
{
    const Value claimed = player.notes("welcome");
    Value rewards = Value::list();
    // The size of the list before the push is the index of the gift being added, which is also the
    // day it was claimed under.
    for (const Value& gift : call.world.rules("welcome")["gifts"])
        rewards.push(Value::record({{"r", player.gendered(gift.toString())}, {"c", claimed[rewards.size()].toInt()}}));
    return success({{"rewards", rewards}, {"logins", loginsOf(player, call)}});
}

// [.., day from 0]
Value claim(Player& player, Call& call)
{
    const Value gifts = call.world.rules("welcome")["gifts"];
    const int day = call[2].toInt();
    Value claimed = player.notes("welcome");
    // Comparing the raw argument with its whole number refuses one that only converts to a day,
    // such as a fraction.
    require(call[2] == day && day >= 0 && day < gifts.size(), "There is no such gift.");
    // Days count from 0 and logins from 1: after 3 logins the days 0, 1 and 2 are open.
    require(day < loginsOf(player, call), QString("This gift waits for your day %1.").arg(day + 1));
    require(!claimed[day].toBool(), "You have already claimed this gift.");

    claimed.set(QString::number(day), true);
    // Only claimed days have an entry, so the size is the number of gifts taken. With 7 gifts this
    // turns true at the seventh claim, in whatever order they were taken.
    player.state.set("welcome_claimed", claimed.size() >= gifts.size());
    return success({{"rewards", player.grant(gifts[day])}});
}

const Service service("WelcomeLogin", {{"get", get}, {"claim", claim}});

} // namespace
} // namespace server::welcomeLoginService
