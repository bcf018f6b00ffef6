#include "app/Registry.h"
#include "platform/data/Json.h"
#include "pvp/BattleResult.h"
#include "pvp/PvP.h"

namespace pvp {
namespace {

void addBattleResult(Registry& registry)
{
    const auto result = [](const char* record) {
        return [record](Tour& tour) {
            tour.enterVillage();
            tour.main().openPopup("Popups.PvPBattleResult", *json::read(record));
            tour.wait(400);
        };
    };
    registry.add<BattleResult>("Popups.PvPBattleResult");
    registry.view("Popups.PvPBattleResult", result(R"({"id": 1, "trophy": "+24", "rewards":
        {"gold": 1200, "xp": 640, "points": 12, "etc": ["material_01:3", "item_01", "essential_01", "skill_01"]}})"));
    registry.view("Popups.PvPBattleResult-defeat", result(R"({"id": 2, "trophy": "-12"})"));
}

void addCourtyard(Registry& registry)
{
    registry.add<PvP>("id.kestrova.pvp.PvP");
    registry.view("id.kestrova.pvp.PvP", answered("id.kestrova.pvp.PvP", "PvPService.getCharacterStats",
                                                  *json::read(R"({"status": 1, "data": {"played": 7, "won": 3}})")));
}

const Screens pvpScreens{addCourtyard, addBattleResult};

} // namespace
} // namespace pvp
