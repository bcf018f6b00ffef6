// The forge makes a better weapon of an old one: for gold and materials, or for tokens.
#include "server/Service.h"
#include "server/common/Forge.h"

namespace server::blacksmithService {
namespace {

// [.., weapon, "gold" or "tokens"]
Value forgeItem(Player& player, Call& call)
{
    const Value recipe = recipeFor(call, "blacksmith", call[2]);
    const QString currency = call[3].toString();
    require(currency == "gold" || currency == "tokens", "The smith takes gold or tokens.");

    QStringList parts{recipe["from"].toString()};
    for (int index = 0; currency == "gold" && index < recipe["materials"].size(); ++index)
        parts << QString("material_0%1:%2").arg(index + 1).arg(recipe["materials"][index].toInt());
    const QString item = recipe["item"].toString();
    Value reply = forge(call, player, item, parts);
    player.pay(currency + u'_' + recipe[currency].toString());
    return reply.set("result", call.world.table("library")[item]["name"].toString() + " is yours. Mind, it's hot.");
}

const Service service("Blacksmith", {{"forgeItem", forgeItem}});

} // namespace
} // namespace server::blacksmithService
