// The maps of grade S, their ramen and their wheel. A stage is started and paid like any mission (Missions.cpp).
#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Chance.h"
#include "server/common/Wares.h"
#include "server/services/missions/GradeS.h"

namespace server::gradeSMapsService {
namespace {

// Goes by the kinds in the rules and not by what the player holds, so a kind they have none of is
// listed too.
Value ramenOwned(const Player& player, const GradeS& grade)
{
    Value counts = Value::record();
    for (const QString& id : grade.rules["ramen"].keys())
        counts.set(id, player.amountOf(id));
    return counts;
}

// Refuses an unknown id, so callers can read a price or an effect from the answer without a check
// of their own.
Value ramenRule(const GradeS& grade, const QString& id)
{
    require(grade.rules["ramen"].has(id), "That isn't ramen.");
    return grade.rules["ramen"][id];
}

// [.., map]
Value getMissionSData(Player& player, Call& call)
{
    cancelUnenteredBattle(player, missionMode);
    // Creating a GradeS is also the level check, as its constructor refuses whoever is too low.
    // The other calls here rely on that as well.
    GradeS grade(player, call);
    const int map = call[2].orElse(1).toInt();
    // Besides noting the map for the next start, this refuses a number out of range. It has to
    // come before mapRule(), which indexes the list with map - 1.
    grade.openMap(map);
    return success({{"maps_unlocked", grade.mapsUnlocked()},
                    {"maps_total", grade.rules["maps"].size()},
                    {"map", map},
                    {"map_level", grade.mapRule(map)["level"]},
                    {"reward_mult", grade.mapRule(map)["multiplier"]},
                    {"enemy_map", grade.mapRule(map)["enemies"]},
                    {"stage", grade.stagesUnlocked(map)},
                    {"energy", grade.energy.amount()},
                    {"max_energy", grade.energy.most},
                    {"materials", ramenOwned(player, grade)}});
}

// [.., ramen]
Value refillRamenMissionS(Player& player, Call& call)
{
    GradeS grade(player, call);
    const QString id = call[2].toString();
    const int restored = grade.energy.restore(ramenRule(grade, id)["restores"].toInt());
    // Refused before the bowl is taken, so a full bar costs no ramen.
    require(restored > 0, "Your energy is full.");
    player.pay(id);
    return success({{"result", QString("%1 energy restored.").arg(restored)},
                    {"energy", grade.energy.amount()},
                    {"materials", ramenOwned(player, grade)}});
}

// [.., ramen, how many]
Value buyRamenMissionS(Player& player, Call& call)
{
    const GradeS grade(player, call);
    const QString id = call[2].toString();
    const int count = call[3].toInt();
    require(count > 0, "Order at least one bowl.");
    // ramenRule() refuses an unknown id before anything is paid. The product is worked out in 64
    // bits: 4 bowls at 20 tokens make "tokens_80".
    player.pay("tokens_" + QString::number(ramenRule(grade, id)["tokens"].toInt64() * count));
    checkHandOver(call, player, id, count);
    player.grant(id + u':' + QString::number(count));
    return success({{"materials", ramenOwned(player, grade)}});
}

Value getMissionGradeSSpin(Player& player, Call& call)
{
    const GradeS grade(player, call);
    Value wheel = Value::list();
    for (const Value& place : grade.rules["wheel"]) {
        const Reward prize = Reward::read(place["prize"].toString());
        // A currency prize carries its amount within its id, so "gold_500" is shown whole with a
        // quantity of 1. An item is split, so that three of one kind show its plain id and a
        // quantity of 3.
        wheel.push(prize.isCurrency ? Value::record({{"id", place["prize"]}, {"qty", 1}})
                                    : Value::record({{"id", prize.id}, {"qty", prize.amount}}));
    }
    return success(
        {{"rewards", wheel}, {"spin", Value::record({{"chance", grade.spins()}, {"max", grade.rules["mostSpins"]}})}});
}

// Draws from the same list that getMissionGradeSSpin() shows, by the weights of its places.
Value getRewardMissionGradeS(Player& player, Call& call)
{
    GradeS grade(player, call);
    // The spin is taken before the draw, so a player without one is refused before anything is
    // granted.
    grade.useSpin();
    const Value wheel = grade.rules["wheel"];
    // grant() answers with a list, and as one prize is drawn, its first entry is the one told.
    return success({{"reward", player.grant(wheel[drawByWeight(call, wheel)]["prize"]).first()}});
}

const Service maps("BattleSystem", {{"getMissionSData", getMissionSData},
                                    {"refillRamenMissionS", refillRamenMissionS},
                                    {"buyRamenMissionS", buyRamenMissionS}});
const Service spin("DailyReward", {{"getMissionGradeSSpin", getMissionGradeSSpin},
                                   {"getRewardMissionGradeS", getRewardMissionGradeS}});

} // namespace
} // namespace server::gradeSMapsService
