// What a character has done, and the titles that it may be known by. world/rules/achievements.json lists them.
#include "server/services/account/Achievements.h"

#include "server/Service.h"

namespace server {
namespace achievementsService {
namespace {

Value listOfAchievements(Call& call)
{
    return call.world.rules("achievements")["achievements"];
}

// An unknown id gives an empty value, which callers tell by isRecord() or by its missing fields.
Value achievementCalled(Call& call, const Value& id)
{
    for (const Value& achievement : listOfAchievements(call))
        if (achievement["id"] == id)
            return achievement;
    return {};
}

// "pvp/won", "pets", "inventory/skill_*"
qint64 countAt(Value value, const QString& path)
{
    // Each step goes one level deeper: "pvp/won" reads the field "won" of "pvp". A step with a
    // star ends the walk and counts the keys with that beginning, so "inventory/skill_*" gives the
    // number of different skills, not their amounts.
    for (const QString& step : path.split(u'/')) {
        if (step.endsWith(u'*'))
            return std::ranges::count_if(
                value.fields(), [&](const auto& field) { return field.key.startsWith(QStringView(step).chopped(1)); });
        value = value[step];
    }
    // A collection counts by its entries: three pets make 3.
    if (value.isRecord() || value.isList())
        return value.size();
    return value.isText() ? value.toBool() : value.toInt64();
}

// What must be reached at once is either done or not, so it is shown as 0 or 1 of 1.
qint64 goalOf(const Value& achievement)
{
    return achievement["atOnce"].toBool() ? 1 : achievement["goal"].toInt64();
}

// Adds up all paths of the achievement. With a goal of 10, a count of 12 gives 10; if it is to be
// reached at once, 9 gives 0 and 12 gives 1.
qint64 progressOf(const Player& player, const Value& achievement)
{
    qint64 count = 0;
    for (const QString& path : achievement["counts"].toStringList())
        count += countAt(player.state, path);
    if (achievement["atOnce"].toBool())
        return count >= achievement["goal"].toInt64();
    return std::min(count, goalOf(achievement));
}

bool hasEarned(const Player& player, const Value& achievement)
{
    // The stored list comes first, so a title stays earned when the count falls again.
    return player.state["titles"]["earned"].contains(achievement["id"]) ||
           progressOf(player, achievement) >= goalOf(achievement);
}

QString titleWornBy(const Player& player, Call& call)
{
    QString worn = player.state["titles"]["worn"].toString();
    // Until the player chooses, the last earned title of "untilChosen" is worn, as the loop
    // doesn't stop at the first: with the first two of three earned, it is the second.
    if (worn.isEmpty())
        for (const QString& id : call.world.rules("achievements")["untilChosen"].toStringList())
            if (hasEarned(player, achievementCalled(call, id)))
                worn = id;
    return worn;
}

Value titleReply(const Player& player, Call& call)
{
    return success({{"title", achievementCalled(call, titleWornBy(player, call))["title"].orElse("")}});
}

// [.., somebody else]
Value getTitle(Player& player, Call& call)
{
    // Without an id the player's own title is meant.
    return titleReply(call[2].toBool() ? call.character(call[2]) : player, call);
}

Value getData(Player& player, Call& call)
{
    Value shown = Value::list();
    for (const Value& achievement : listOfAchievements(call)) {
        // An earned achievement shows its full goal, even if the present count has fallen below
        // it.
        const bool isEarned = hasEarned(player, achievement);
        shown.push(Value::record({{"id", achievement["id"]},
                                  {"title", achievement["title"]},
                                  {"task", achievement["task"]},
                                  {"picture", achievement["picture"]},
                                  {"goal", goalOf(achievement)},
                                  {"count", isEarned ? goalOf(achievement) : progressOf(player, achievement)},
                                  {"earned", isEarned}}));
    }
    return success({{"achievements", shown}, {"worn", titleWornBy(player, call)}});
}

// [.., an achievement]
Value wear(Player& player, Call& call)
{
    const Value achievement = achievementCalled(call, call[2]);
    require(achievement.isRecord(), "Nobody has heard of that title.");
    require(hasEarned(player, achievement), "This patch isn't yours yet.");
    player.notes("titles").set("worn", achievement["id"]);
    return titleReply(player, call);
}

const Service service("Achievement", {{"getTitle", getTitle}, {"getData", getData}, {"wear", wear}});

} // namespace
} // namespace achievementsService

// Builds the list anew in the order of the rules. Titles stored earlier stay, because hasEarned()
// looks them up, but one that the rules no longer list drops out.
void noteAchievements(Player& player, Call& call)
{
    using namespace achievementsService;
    Value earned = Value::list();
    for (const Value& achievement : listOfAchievements(call))
        if (hasEarned(player, achievement))
            earned.push(achievement["id"]);
    // The state is touched only when the list differs, since this runs after each request.
    if (earned != player.state["titles"]["earned"].orElse(Value::list()))
        player.notes("titles").set("earned", earned);
}

} // namespace server
