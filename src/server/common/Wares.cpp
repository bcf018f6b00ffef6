#include "server/common/Wares.h"

#include "server/Refusal.h"
#include "server/Reward.h"
#include "server/common/SkillSets.h"

namespace server {
namespace {

constexpr struct WareKind {
    const char* prefix;
    const char* slots = nullptr; // among the server's `inventorySlots`
    bool isGendered = false;
    bool isOwnedOnce = false;
} wareKinds[]{
    {.prefix = "wpn_", .slots = "weapons"},
    {.prefix = "back_", .slots = "back_items"},
    {.prefix = "accessory_", .slots = "accessories"},
    {.prefix = "set_", .slots = "clothing", .isGendered = true},
    {.prefix = "hair_", .slots = "hairstyles", .isGendered = true, .isOwnedOnce = true},
    {.prefix = "skill_", .isOwnedOnce = true},
    {.prefix = "ani_", .isOwnedOnce = true},
};

// Every piece takes a slot, also one of several that are alike.
qint64 freeSlots(Call& call, const Player& player, const WareKind& kind)
{
    qint64 room = call.world.rules("server")["inventorySlots"][kind.slots].toInt();
    for (const auto& [id, count] : player.state["inventory"].fields())
        if (id.startsWith(kind.prefix))
            room -= count.toInt64();
    return room;
}

Value recordOf(Call& call, const QString& id)
{
    const char* table = id.startsWith("skill_") ? "skills" : id.startsWith("ani_") ? "animation" : "library";
    return call.world.table(table)[id];
}

} // namespace

bool isOwnedOnce(const QString& id)
{
    return std::ranges::any_of(wareKinds,
                               [&](const WareKind& kind) { return kind.isOwnedOnce && id.startsWith(kind.prefix); });
}

bool hasTheOnlyOne(const Player& player, const QString& id)
{
    return isOwnedOnce(id) && player.amountOf(player.gendered(id)) > 0;
}

void checkHandOver(Call& call, const Player& player, const QString& id, int count)
{
    const Value ware = recordOf(call, id);
    const QString name = ware["name"].toString();
    require(player.isPremium() || !ware["premium"].toBool(), name + " is for premium accounts.");

    const auto kind = std::ranges::find_if(wareKinds, [&](const WareKind& each) { return id.startsWith(each.prefix); });
    if (kind == std::end(wareKinds))
        return;
    require(!kind->isGendered || id.endsWith(player.gendered("_%s")), name + " isn't cut for you.");
    require(!hasTheOnlyOne(player, id), "You already own " + name + ".");
    require(!kind->isOwnedOnce || count == 1, "One " + name + " is all that you can own.");
    require(!kind->slots || freeSlots(call, player, *kind) >= count, "Your bag has no room for that.");
}

QString usefulTo(const Player& player, Call& call, const QString& reward)
{
    const QString entry = player.gendered(reward), id = entry.section(u':', 0, 0);
    const bool isSecond = isOwnedOnce(id) && ownsItOrAHigherRank(player, call, id);
    return isSecond ? recordOf(call, id)["worth"].orElse(entry).toString() : entry;
}

void payByAccount(Player& player, const Value& prices)
{
    player.pay("tokens_" + prices[player.isPremium() ? 1 : 0].toString());
}

QStringList handOverBundle(Call& call, Player& player, const Value& rewards)
{
    QStringList granted;
    for (const QString& entry : entriesOf(rewards)) {
        const Reward ware = Reward::read(player.gendered(entry));
        if (!ware.isCurrency && !hasTheOnlyOne(player, ware.id))
            checkHandOver(call, player, ware.id, int(ware.amount));
        granted << player.grant(entry);
    }
    return granted;
}

} // namespace server
