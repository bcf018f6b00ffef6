#include "app/Registry.h"
#include "app/kit/BattleRewards.h"
#include "features/missions/MissionReward.h"

namespace {

Registry::Steps endWith(const Value& rewards, const Value& record = {}, bool levelUp = false)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        const bool won = rewards.isList();
        battleRewards(tour.main(), won ? "3400" : "0", won ? "1650" : "0", rewards, levelUp, record);
        tour.wait(1600);
    };
}

void addMissionReward(Registry& registry)
{
    registry.add<MissionReward>("Popups.MissionReward");
    registry.view("Popups.MissionReward",
                  endWith({"material_01:12", "material_05_6", "item_01:3", "essential_01", "wpn_07", "set_03_%s",
                           "back_02", "skill_227", "tp_20", "tokens_5"}));
    registry.view("Popups.MissionReward-lost", endWith("Lost"));
    registry.view("Popups.MissionReward-run", endWith("Run"));
    registry.view("Popups.MissionReward-level-up", endWith({"wpn_07", "item_01:3"}, {}, true));
    registry.view(
        "Popups.MissionReward-arena",
        endWith({"material_03:2", "gold_500"}, Value::record({{"trophy", 1284}, {"win_trophy", 18}, {"rank", 4}})));
    registry.view("Popups.MissionReward-crew",
                  endWith(Value::list(), Value::record({{"data", Value::record({{"m", 120}, {"d", 48300}})}})));
}

const Screens missionScreens{addMissionReward};

} // namespace
