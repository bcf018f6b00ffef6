/*
 * Registers the reward popup, the mission room and the battle chooser, with the views in which a
 * tour shows them. The helpers return steps that run later: they enter the village, lay down the
 * server's answers where a view needs them, and then open the screen and press its buttons. That
 * order matters, since the room asks for its data as soon as it is built.
 */
#include "Storage/Character.h"
#include "app/Registry.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/Chooser.h"
#include "features/missions/MissionReward.h"
#include "features/missions/MissionRoom.h"

namespace {

// Rewards given as a list mean a win, with 3400 and 1650 as the amounts. A text such as "Lost"
// means a defeat, and both amounts are "0".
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
    // Ten entries, as many as the popup has slots.
    registry.view("Popups.MissionReward",
                  endWith({"material_01:12", "material_05_6", "item_01:3", "essential_01", "wpn_07", "set_03_%s",
                           "back_02", "skill_227", "tp_20", "tokens_5"}));
    registry.view("Popups.MissionReward-lost", endWith("Lost"));
    registry.view("Popups.MissionReward-run", endWith("Run"));
    registry.view("Popups.MissionReward-level-up", endWith({"wpn_07", "item_01:3"}, {}, true));
    // A trophy in the record makes the popup show trophies and league, and hide merit and damage.
    registry.view(
        "Popups.MissionReward-arena",
        endWith({"material_03:2", "gold_500"}, Value::record({{"trophy", 1284}, {"win_trophy", 18}, {"rank", 4}})));
    // An empty list is still a win, so this shows the spoils' empty frame along with both merit
    // and damage.
    registry.view("Popups.MissionReward-crew",
                  endWith(Value::list(), Value::record({{"data", Value::record({{"m", 120}, {"d", 48300}})}})));
}

// The buttons are those of the room's `missionPanel`.
void pressInMissionRoom(Tour& tour, const QStringList& buttons)
{
    tour.open("MissionRoom");
    for (const QString& button : buttons) {
        // The names are paths below missionPanel, pressed in the order given. The pause lets the
        // scroll or an order appear before the next button in it is pressed.
        tour.click("panelMC.missionPanel." + button);
        tour.wait(400);
    }
}

Registry::Steps inMissionRoom(const QString& player, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillageAs(player);
        pressInMissionRoom(tour, buttons);
    };
}

// One recruit of each kind, in the form of the room's data: a player with level, elements and
// clothes, and an NPC with nothing but an id. Myrtle has no third element, which shows a card with
// a gap.
Value squadOfTwo()
{
    const Value looks = Value::record({{"weapon", "wpn_12"},
                                       {"back_item", "back_02"},
                                       {"clothing", "set_07_1"},
                                       {"hairstyle", "hair_05_1"},
                                       {"face", "face_01_1"},
                                       {"hair_color", "null|null"},
                                       {"skin_color", "null|null"}});
    const Value myrtle = Value::record(
        {{"name", "Myrtle"}, {"level", 36}, {"rank", 3}, {"element_1", 1}, {"element_2", 5}, {"set", looks}});
    return {Value::record({{"type", "char"}, {"id", 9}, {"info", myrtle}}),
            Value::record({{"type", "npc"}, {"id", Value::record({{"recruiter_id", "npc_3"}})}})};
}

Registry::Steps withSquad(const Value& recruits, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        // Has to come before the room is opened, because the request goes out from its
        // constructor.
        tour.answer("CharacterService.getMissionRoomData", Value::record({{"status", 1}, {"recruit", recruits}}));
        pressInMissionRoom(tour, buttons);
    };
}

void showManyMaps(Tour& tour)
{
    tour.enterVillageAs("Godwit");
    // With 6 of 9 maps unlocked the list opens on its second page, where maps 5 to 8 show the
    // open, the newest and the locked ones together.
    tour.answer("BattleSystem.getMissionSData",
                Value::record({{"status", 1}, {"maps_unlocked", 6}, {"maps_total", 9}}));
    pressInMissionRoom(tour, {"menu1.btnGrade_s"});
}

void addMissionRoom(Registry& registry)
{
    // The slot's number is added to it, from 0 to 2 on a page.
    const QString row = "rollMC.missionListMc.btnMission_";
    registry.add<MissionRoom>("MissionRoom");
    registry.view("MissionRoom-list", inMissionRoom("Stint", {"menu1.btnGrade_b"}));
    registry.view("MissionRoom-order",
                  withSquad(squadOfTwo(), {"menu1.btnGrade_b", "rollMC.missionListMc.nextPageBtn", row + "1"}));
    // Entry 1 is the NPC. Standing alone it moves to place 1, and the button below it reads
    // "Dismiss".
    registry.view("MissionRoom-one-recruit", withSquad(Value::list({squadOfTwo()[1]}), {}));
    registry.view("MissionRoom-special", inMissionRoom("Heron", {"other", "menu2.btnGrade_special", row + "1"}));
    registry.view("MissionRoom-training", inMissionRoom("Bittern", {"other", "menu2.btnGrade_ss", row + "0"}));
    // The mini-game is reached through the first row of the second page.
    registry.view("MissionRoom-game", inMissionRoom("Bittern", {"other", "menu2.btnGrade_ss",
                                                                "rollMC.missionListMc.nextPageBtn", row + "0"}));
    registry.view("MissionRoom-maps", showManyMaps);
}

void addBattleChooser(Registry& registry)
{
    // The mission room is open to everyone, so it has neither check nor lock.
    Chooser::add(registry, "Scroll_Battle",
                 {{"btn_Mission_Room", "MissionRoom"},
                  {"btn_Hunting_House", "HuntingHouse", [] { return Character.level() >= 20; }, "huntingLock"}});
}

const Screens missionScreens{addMissionReward, addMissionRoom, addBattleChooser};

} // namespace
