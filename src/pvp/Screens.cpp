#include "app/Registry.h"
#include "platform/data/Json.h"
#include "pvp/BattleResult.h"
#include "pvp/PvP.h"
#include "pvp/PvPSocket.h"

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
    registry.view("Popups.PvPBattleResult-no-prize",
                  result(R"({"id": 1, "trophy": 20, "rewards": {"gold": 12500, "xp": 3400, "points": 12}})"));
    registry.view("Popups.PvPBattleResult-unpaid", result(R"({"id": 1, "rewards": {"gold": 0, "xp": 0, "points": 0},
        "note": "You have fought Godwit 5 times today. Until tomorrow, more brings you nothing."})"));
    registry.view("Popups.PvPBattleResult-defeat",
                  result(R"({"id": 2, "trophy": "-12", "rewards": {"gold": 3100, "xp": 850, "points": 3}})"));
}

// The first visit begins with the news.
Registry::Steps inTheRing(const QStringList& buttons)
{
    return [buttons](Tour& tour) {
        tour.enterVillage();
        tour.open("id.kestrova.pvp.PvP");
        tour.click("announcementMC.btn_close");
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(900);
    };
}

// When the tour's server starts. By its clock villagers come, and people talk.
QDateTime midnight()
{
    return {QDate(2026, 3, 10), QTime(0, 0), utc};
}

Registry::Steps later(int seconds, const Registry::Steps& before, const QStringList& buttons = {})
{
    return [=](Tour& tour) {
        before(tour);
        tour.setServerTime(midnight().addSecs(seconds));
        tour.wait(900);
        for (const QString& button : buttons)
            tour.click(button);
        tour.wait(900);
    };
}

void addCourtyard(Registry& registry)
{
    const QString name = "id.kestrova.pvp.PvP";
    registry.add<PvP>(name);
    registry.view(name, inTheRing({}));
    registry.view("PvP-news", inTheRing({"btn_news"}));
    registry.view("PvP-report", inTheRing({"btn_reportBug"}));
    registry.view("PvP-live", inTheRing({"btn_live"}));
    registry.view("PvP-talk", [](Tour& tour) {
        inTheRing({"chatBoxMc.clickmask"})(tour);
        for (int seconds = 10; const char* line : {"Who wants to lose politely?", "Define politely.", "I bow first."}) {
            tour.type("chatBoxMc.chatInputTxt", line);
            tour.press(Qt::Key_Return);
            tour.setServerTime(midnight().addSecs(seconds += 10));
        }
    });
    registry.view("PvP-lost", [](Tour& tour) {
        inTheRing({})(tour);
        PvPSocket.disconnect();
    });
}

void addRooms(Registry& registry)
{
    const QString stage = "createRoomMC.stageMC.bg_1.bgContent", skills = "roomMC.btn_skill";
    const auto waiting = inTheRing({"btn_quick", "matchSelectMC.btn_casual"});
    const auto hosting = inTheRing({"btn_create", stage, "createRoomMC.btn_create_room"});
    registry.view("PvP-modes", inTheRing({"btn_quick"}));
    registry.view("PvP-waiting", waiting);
    registry.view("PvP-matched", later(8, waiting));
    registry.view("PvP-create", inTheRing({"btn_create", stage}));
    registry.view("PvP-join", inTheRing({"btn_join"}));
    registry.view("PvP-host", hosting);
    registry.view("PvP-guest", later(21, hosting));
    registry.view("PvP-skills", later(8, waiting, {skills, "btn_debuff", "item_1"}));
    registry.view("PvP-skills-none", later(8, waiting, {skills}));
}

void addHistory(Registry& registry)
{
    constexpr auto moss = R"({"id": 12, "name": "Moss", "rank": 3, "trophy": 412, "level": 38, "talents": ["backbone"],
        "skills": ["skill_01", "skill_02", "skill_03", "skill_85", "skill_86"], "special_class": "skill_4001",
        "set": {"clothing": "set_05_0", "accessory": "accessory_01", "back_item": "back_02", "weapon": "wpn_07",
                "hairstyle": "hair_09_0", "face": "face_02_0", "hair_color": "null|null", "skin_color": "null|null"}})";
    constexpr auto heron = R"({"id": 1, "name": "Heron", "rank": 3, "trophy": 436, "level": 40, "talents": [],
        "skills": ["skill_161", "skill_39", "skill_36"], "set": {"clothing": "set_03_0", "weapon": "wpn_12",
                "hairstyle": "hair_05_0", "face": "face_01_0", "hair_color": "null|null", "skin_color": "null|null"}})";
    const auto battle = [=](const char* outcome) {
        return Value(*json::read(outcome)).set("host", *json::read(moss)).set("enemy", *json::read(heron));
    };
    const Value won =
        battle(R"({"status": 1, "id": 2, "won": true, "type": "Ranked", "trophy": "+24", "date": "10 March"})");
    const Value lost = battle(R"({"id": 1, "won": false, "type": "Casual", "trophy": "0", "date": "9 March"})");
    const auto writtenDown = [=](const QStringList& buttons) {
        return [=](Tour& tour) {
            tour.answer("PvPService.getBattleActivity",
                        Value::record({{"status", 1}, {"battles", {won, lost, won, won, lost}}}));
            tour.answer("PvPService.getDetailBattle", won);
            inTheRing(QStringList{"btn_battleHistory"} + buttons)(tour);
        };
    };
    registry.view("PvP-history", writtenDown({}));
    registry.view("PvP-history-closely", writtenDown({"battleHistoryMC.activityMC0"}));
    registry.view("PvP-history-none", inTheRing({"btn_battleHistory"}));
}

const Screens pvpScreens{addCourtyard, addRooms, addHistory, addBattleResult};

} // namespace
} // namespace pvp
