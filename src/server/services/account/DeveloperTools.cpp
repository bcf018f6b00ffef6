// What the developer panel and the library's five clicks may do, on an account that is marked as a developer's.
#include "server/Developer.h"
#include "server/Reward.h"
#include "server/Service.h"

namespace server::developerToolsService {
namespace {

// Unlike the highest level, which follows from the rules, this limit is fixed here.
constexpr int highestRank = 10;

// [.., reward list]
Value addItems(Player& player, Call& call)
{
    requireDeveloper(player);
    const QStringList entries = entriesOf(call[2]);
    require(!entries.isEmpty(), "Name something to add, such as gold_500 or material_1:3.");
    // All entries are checked before any is granted, so one unknown item stops the whole list.
    // Currencies skip the look-up among the items.
    for (const QString& entry : entries) {
        const Reward reward = Reward::read(player.gendered(entry));
        require(reward.isCurrency || call.world.knows(reward.id), "There is no such item.");
    }
    return success({{"result", "Added."}, {"items", player.grant(entries)}});
}

// [.., kind of pet]
Value grantPet(Player& player, Call& call)
{
    requireDeveloper(player);
    const Value kind = call.world.table("pet")[call[2].toString()];
    require(kind.isRecord(), "There is no such pet.");
    // The id comes from the pet table, not from the request.
    player.grant(kind["id"]);
    return success({{"result", kind["name"].toString() + " comes along."}});
}

// [.., level, rank]
Value setCharInfo(Player& player, Call& call)
{
    requireDeveloper(player);
    // Anything that isn't a number becomes 0, which the checks below refuse.
    const int level = call[2].toString().toInt();
    const int rank = call[3].toString().toInt();
    // The experience list has one entry for each level, so 80 entries allow levels 1 to 80.
    const int highestLevel = call.world.rules("levels")["experience"].size();
    require(level >= 1 && level <= highestLevel, QString("Levels go from 1 to %1.").arg(highestLevel));
    require(rank >= 1 && rank <= highestRank, QString("Ranks go from 1 to %1.").arg(highestRank));
    // Only these two fields change; experience stays as it was.
    player.state.set("level", level).set("rank", rank);
    return success({{"result", "Level and rank are set."}});
}

Value toggleEmblem(Player& player, Call&)
{
    requireDeveloper(player);
    // The mark belongs to the account, not to this character alone. The reply reads it after the
    // change.
    player.account.set("premium", !player.isPremium());
    return success({{"result", player.isPremium() ? "The account is premium now." : "The account is free now."}});
}

// Characters.cpp and Profile.cpp register other methods under this same service name.
const Service service("CharacterService",
                      {{"addItems", addItems}, {"setCharInfo", setCharInfo}, {"toggleEmblem", toggleEmblem}});
const Service pets("PetService", {{"grantPet", grantPet}});

} // namespace
} // namespace server::developerToolsService
