// A bow, a quiver and how to use them, for those who are off to their first exam. It is in world/rules/exams.json.
#include "server/Service.h"
#include "server/common/Wares.h"

namespace server::chuninPackageService {
namespace {

Value buyChuninPackage(Player& player, Call& call)
{
    const Value offer = call.world.rules("exams")["package"];
    for (const QString& entry : offer["rewards"].toStringList())
        require(!hasTheOnlyOne(player, entry), "You have bought this package already.");
    player.pay(offer["price"]);
    return success({{"rewards", handOverBundle(call, player, offer["rewards"])}});
}

const Service offer("PackageEvent", {{"buyChuninPackage", buyChuninPackage}});

} // namespace
} // namespace server::chuninPackageService
