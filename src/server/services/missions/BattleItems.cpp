// Consumables, used in place of an action. What they do is the battle's business; here they are counted.
#include "server/Service.h"
#include "server/common/Battle.h"

namespace server::battleItemsService {
namespace {

// [session key, character id, item]
Value useBattleItem(Player& player, Call& call)
{
    const QString id = call[2].toString();
    if (wasTakenInMatch(player, id))
        return success();
    const Value item = call.world.table("library")[id];
    require(item["type"] == "item", "That can't be used in a battle.");
    require(player.level() >= item["level"].toInt(), "Level too low!");
    player.pay(id);
    noteItemUsed(player, id);
    if (call.world.rules("battle")["escapeItems"].contains(id))
        abandonBattle(player);
    return success();
}

const Service battleItems("CharacterService", {{"useBattleItem", useBattleItem, keyFirst}});

} // namespace
} // namespace server::battleItemsService
