// Giving up elements, a talent or the sage mode, with every skill that hangs from it. Nothing is paid back.
// Each call is [.., a list of what goes], and costs the seals of world/rules/supplies.json.
#include "server/Service.h"
#include "server/common/SkillSets.h"

namespace server::resetsService {
namespace {

// The game answers status 0 by asking the player to choose.
void requireChoice(bool isMade)
{
    require(isMade, "Choose something that you have.", 0);
}

void paySeals(Player& player, Call& call, const char* use)
{
    const Value rules = call.world.rules("supplies");
    player.pay(rules["items"][use].toString() + u':' + QString::number(forAccountOf(player, rules["sealsPerReset"])));
}

void leaveOneSkillEquipped(Player& player, Call& call)
{
    if (!player.state["equipped_skills"].isEmpty())
        return;
    const QStringList owned = player.state["inventory"].keys();
    const auto usable = std::ranges::find_if(owned, [&](const QString& id) {
        const Value skill = call.world.table("skills")[id];
        return belongsInSet(skill) && skill["level"].toInt() <= player.level();
    });
    player.state.set("equipped_skills", usable != owned.end() ? QStringList{*usable}
                                                              : player.grant(call.world.rules("skills")["lastResort"]));
}

// The elements that stay move up.
Value resetElements(Player& player, Call& call)
{
    QSet<int> given;
    std::vector<Value> kept;
    for (const Value& element : player.state["elements"]) {
        if (element.toInt() == 0)
            continue;
        if (call[2].toStringList().contains(element.toString()))
            given << element.toInt();
        else
            kept.push_back(element);
    }
    requireChoice(!given.isEmpty());
    paySeals(player, call, "elements");

    kept.resize(3, 0);
    player.state.set("elements", Value::list(kept));
    for (const QString& id : player.state["inventory"].keys())
        if (given.contains(call.world.table("skills")[id]["type"].toInt()))
            replaceSkill(player, id);
    leaveOneSkillEquipped(player, call);
    return success();
}

// The first place is the extreme talent's; of the two secret ones, the second moves up.
Value resetTalents(Player& player, Call& call)
{
    const QString talent = call[2][0].toString();
    QStringList talents = player.state["talents"].toStringList();
    const qsizetype place = talents.indexOf(talent);
    requireChoice(!talent.isEmpty() && place >= 0);
    paySeals(player, call, "talent");

    talents[place] = "";
    if (place == 1)
        talents.swapItemsAt(1, 2);
    player.state.set("talents", talents);
    for (const auto& [key, skill] : call.world.table("gamedata")["talent_description"]["data"].fields())
        if (key.startsWith("talent_" + talent + "_skill_"))
            player.state["talent_skills"].remove(skill["talent_skill_id"].toString());
    return success();
}

// The skills that are common to all sage modes stay.
Value resetSenjutsu(Player& player, Call& call)
{
    const QString mode = call[2][0].toString();
    requireChoice(!mode.isEmpty() && mode == player.state["senjutsu"].toString());
    paySeals(player, call, "sage");

    player.state.remove("senjutsu");
    QStringList equipped = player.state["equipped_senjutsu_skills"].toStringList(), levels;
    for (const auto& [id, level] : player.state["senjutsu_skills"].fields()) {
        if (call.world.table("senjutsu")[id + ":1"]["type"] == "other") {
            levels << id + u':' + level.toString();
        } else {
            player.state["senjutsu_skills"].remove(id);
            equipped.removeAll(id);
        }
    }
    player.state.set("equipped_senjutsu_skills", equipped);
    return success({{"ss", player.amountOf("ss")},
                    {"senjutsu_equipped_skills", equipped.join(u',')},
                    {"senjutsu_skills", levels.join(u',')}});
}

const Service service("CharacterService", {{"resetElements", resetElements},
                                           {"resetTalents", resetTalents},
                                           {"resetSenjutsu", resetSenjutsu}});

} // namespace
} // namespace server::resetsService
