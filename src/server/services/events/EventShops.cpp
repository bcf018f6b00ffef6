// What the seasons sell for tokens, and what they give back for tokens spent. The lists are those that the game shows:
// `training` and `spending` of a season's record in world/screens/.
#include "server/Service.h"
#include "server/common/Milestones.h"
#include "server/common/SkillSets.h"
#include "server/common/Wares.h"

namespace server::eventShopsService {
namespace {

constexpr char summer[] = "summer2025", halloween[] = "halloween2025", yinYang[] = "yinyang2025",
               confrontingDeath[] = "confrontingdeath2025", independence[] = "independence2025";

Value listOf(Call& call, const char* record, const char* list)
{
    return call.world.table("gamedata")[record]["data"][list];
}

// [.., row, or nothing for the first]. A later skill takes the place of the first.
template <const char* record>
Value buySkill(Player& player, Call& call)
{
    const Value training = listOf(call, record, "training");
    const int row = call[2].toInt();
    require(training[row].isRecord(), "That isn't taught here.");
    const QString skill = training[row]["id"].toString();
    checkHandOver(call, player, skill);
    payByAccount(player, training[row]["price"]);
    if (row == 0)
        player.grant(skill);
    else
        replaceSkill(player, training[0]["id"].toString(), skill);
    return success();
}

Milestones spendingTrack(Player& player, Call& call)
{
    return {player, "spending", listOf(call, independence, "spending")};
}

Value getSpendingRewards(Player& player, Call& call)
{
    return success(
        {{"spent", player.state["tokens_spent"].toInt64()}, {"rewards", spendingTrack(player, call).claimed()}});
}

// [.., the row's sum]
Value claimSpendingRewards(Player& player, Call& call)
{
    const Value rows = listOf(call, independence, "spending");
    const auto row =
        std::ranges::find(rows, call[2].toInt64(), [](const Value& each) { return each["requirement"].toInt64(); });
    const qint64 spent = player.state["tokens_spent"].toInt64();
    return success({{"reward", spendingTrack(player, call).claim(row - rows.begin(), spent)}});
}

const Service summerShop("SummerEvent2025", {{"buySkill", buySkill<summer>}});
const Service halloweenShop("HalloweenEvent2025", {{"buySkill", buySkill<halloween>}});
const Service yinYangShop("YinYangEvent", {{"buySkill", buySkill<yinYang>}});
const Service confrontingDeathShop("ConfrontingDeathEvent2025", {{"buySkill", buySkill<confrontingDeath>}});
const Service spending("IndependenceEvent2025",
                       {{"getSpendingRewards", getSpendingRewards}, {"claimSpendingRewards", claimSpendingRewards}});

} // namespace
} // namespace server::eventShopsService
