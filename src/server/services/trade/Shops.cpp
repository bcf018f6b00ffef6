// The four shops have one till: it sells what any of their catalogues lists, at the price of the ware's record.
// The design contest's entries are sold at the price of their records, too.
#include "server/Service.h"
#include "server/common/Wares.h"

namespace server::shopService {
namespace {

// Only the PvP shop shows its skills. The others are the academy's to teach, by its own rules.
bool isOnSale(Call& call, const Player& player, const QString& id)
{
    for (const auto& [shop, shelves] : call.world.table("gamedata")["shop"]["data"].fields())
        for (const auto& [shelf, wares] : shelves.fields())
            for (const Value& ware : wares)
                if (player.gendered(ware.toString()) == id && (shelf != "skills" || shop == "pvp"))
                    return true;
    return false;
}

// A ware with several prices costs the first of them, as its tag says.
QString priceOf(const Value& ware, int quantity)
{
    for (const QString currency : {"merit", "prestige", "pvp", "tokens", "gold"})
        if (const qint64 each = ware["price_" + currency].toInt64(); each > 0)
            return currency + u'_' + QString::number(each * quantity);
    refuse("That has no price.");
}

// [.., id, quantity]
Value buyItem(Player& player, Call& call)
{
    const QString id = call[2].toString();
    const int quantity = call[3].toInt();
    const int most = call.world.rules("shops")["mostBoughtAtOnce"].toInt();
    require(isOnSale(call, player, id), "That isn't sold here.");
    require(quantity >= 1 && quantity <= most, QString("You can buy 1 to %1 at a time.").arg(most));
    checkHandOver(call, player, id, quantity);

    player.pay(priceOf(call.world.table(id.startsWith("skill_") ? "skills" : "library")[id], quantity));
    player.grant(id + u':' + QString::number(quantity));
    return success({{"data", Value::record({{"character_merit", player.amountOf("merit")}})}});
}

// [.., item]
Value buyDesignContest(Player& player, Call& call)
{
    const QString id = call[2].toString();
    require(call.world.rules("shops")["contest"].contains(id), "That isn't sold here.");
    const Value ware = call.world.table("library")[id];
    const QString currency = ware["price_gold"].toInt64() > 0 ? "gold" : "tokens";
    checkHandOver(call, player, id);
    player.pay(currency + u'_' + ware["price_" + currency].toString());
    player.grant(id);
    return success({{"result", ware["name"].toString() + " is yours."}});
}

const Service service("CharacterService", {{"buyItem", buyItem}});
const Service contest("PackageEvent", {{"buyDesignContest", buyDesignContest}});

} // namespace
} // namespace server::shopService
