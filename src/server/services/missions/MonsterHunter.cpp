// One monster a day, fought for energy that returns with the clock. The numbers are in world/rules/hunts.json.
#include "platform/data/Integrity.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"

namespace server::monsterHunterService {
namespace {

const QString monsterMode = "monster_hunter";

Value monsterRules(Call& call)
{
    return call.world.rules("hunts")["monster"];
}

Value todaysMonster(Call& call)
{
    const Value bosses = monsterRules(call)["bosses"];
    return bosses[int(call.now.date().toJulianDay() % bosses.size())];
}

// With what a battle that never began had taken.
Energy energyOf(Player& player, Call& call)
{
    cancelUnenteredBattle(player, monsterMode);
    return {player, call, monsterMode, monsterRules(call)["energy"]};
}

Value getEventData(Player& player, Call& call)
{
    return success({{"energy", energyOf(player, call).amount()}, {"boss_id", todaysMonster(call)}});
}

// [character id, boss, digest of the two, session key]
Value startBattle(Player& player, Call& call)
{
    const Value rules = monsterRules(call), boss = call[1];
    requireIntact(call[2] == digestOf({call[0], boss}));
    require(boss == todaysMonster(call), "That monster has moved on. Please come in again.");
    require(player.level() >= rules["level"].toInt(),
            "Monsters are hunted from level " + rules["level"].toString() + ".");
    const SpentEnergy spent =
        energyOf(player, call).spend(rules["cost"].toInt(), "A hunt takes " + rules["cost"].toString() + " energy.");
    const QString code = openBattle(player, call, {.mode = monsterMode, .energy = spent});
    return success({{"code", code}, {"hash", digestOf({boss, code, player.id})}});
}

// [character id, boss, code, total damage, digest, report, session key]
Value finishBattle(Player& player, Call& call)
{
    return settleBattle(player, {monsterMode, call[2], call[4], call[5]}, [&](const Value&) {
        const Value rules = monsterRules(call);
        const auto pay = qint64(player.level() * rules["goldPerLevel"].toNumber());
        const Value rewards = call.world.table("gamedata")["monster_hunter"]["data"]["rewards"];
        return victory(player, call,
                       growingPay(call.world, player.level(), pay) +
                           rollDrops(call, rewards.toStringList(), rules["chances"]));
    });
}

const Service service("MonsterHunterEvent2023", {{"getEventData", getEventData},
                                                 {"startBattle", startBattle, keyAt(3)},
                                                 {"finishBattle", finishBattle, keyAt(6)}});

} // namespace
} // namespace server::monsterHunterService
