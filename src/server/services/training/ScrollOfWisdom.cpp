// One scroll teaches all that the academy has of one element.
#include "Storage/Elements.h"
#include "server/Service.h"
#include "server/common/SkillSets.h"

namespace server::scrollOfWisdomService {
namespace {

const QString scroll = "essential_10";

Value getData(Player& player, Call&)
{
    return success({{"scrolls", player.amountOf(scroll)}});
}

// [.., the element's number]. A skill that has been raised to a higher rank isn't taught again.
Value claimSkill(Player& player, Call& call)
{
    const int element = call[2].toInt();
    require(element > 0 && player.state["elements"].contains(element), "That isn't one of your elements.");
    QStringList lessons =
        call.world.table("gamedata")["sow"]["data"][elementNames.at(element - 1).dataKey].toStringList();
    lessons.removeIf([&](const QString& id) { return ownsItOrAHigherRank(player, call, id); });
    require(!lessons.isEmpty(), "The scroll has nothing left to teach you of this element.");
    player.pay(scroll);
    player.grant(lessons);

    QStringList skills = player.state["inventory"].keys();
    skills.removeIf([](const QString& id) { return !id.startsWith("skill_"); });
    return success({{"skills", skills.join(u',')}});
}

const Service service("ScrollOfWisdom", {{"getData", getData}, {"claimSkill", claimSkill}});

} // namespace
} // namespace server::scrollOfWisdomService
