/*
 * Registers the hunts' screens, and with them named views, each a list of steps that brings a
 * screen into a certain state. A view may first prepare an answer, the server's time or the
 * character, then opens the screen and presses its way on. Such preparation has to come before the
 * opening, since the screens ask for their data as they are built. The list at the end hands the
 * five functions over.
 */
#include "Combat/Rehearsal.h"
#include "Storage/Character.h"
#include "app/Registry.h"
#include "features/hunts/DragonHunt.h"
#include "features/hunts/DragonHuntDetail.h"
#include "features/hunts/EudemonGarden.h"
#include "features/hunts/HuntingHouse.h"
#include "features/hunts/MonsterHunter.h"
#include "features/hunts/WorldBoss.h"

#include <QDateTime>

namespace {

// As a hunter who has beaten everything once.
Registry::Steps pressedByVeteran(const QString& screen, const QStringList& buttons)
{
    return [=](Tour& tour) {
        Value stages = Value::list();
        for (int key = 0; key < 8; ++key)
            stages.push(Value::record({{"key", key}, {"cleared", true}, {"free_left", 2}}));
        tour.answer("SkipBattle.getStatus", Value::record({{"status", 1},
                                                           {"enabled", true},
                                                           {"free_max", 2},
                                                           {"tickets", 3},
                                                           {"daily_left", 30},
                                                           {"max_per_call", 10},
                                                           {"material", 40},
                                                           {"stages", stages}}));
        pressed(screen, buttons)(tour);
    };
}

void addHuntingHouse(Registry& registry)
{
    // The daily popup opens by itself while the day's badges are unclaimed. Views that go on to
    // the map or the shop therefore press the claim button first, and "-daily" presses nothing in
    // order to show it.
    const QString name = "HuntingHouse", in = "panelMC.panelMC.", claim = in + "dailyMc.claimBtn";
    const QString hard = in + "WorldMapMc.HardBoss4";
    registry.add<HuntingHouse>(name);
    registry.view(name, pressed(name, {claim}));
    registry.view(name + "-daily", pressed(name, {}));
    registry.view(name + "-badges", pressed(name, {claim, in + "getMoreItemBtn", in + "popupBuyItemMc.panel.btnNext"}));
    registry.view(name + "-easy", pressed(name, {claim, in + "WorldMapMc.EasyBoss1"}));
    registry.view(name + "-fight", rehearsal::untilTurn(pressed(name, {claim, in + "WorldMapMc.EasyBoss1",
                                                                       in + "bossDetailMc.panel.attackBtn"})));
    // The skip button appears only for a stage that has been cleared, hence the veteran for this
    // view and the next.
    registry.view(name + "-hard", pressedByVeteran(name, {claim, hard}));
    registry.view(name + "-skip", pressedByVeteran(name, {claim, hard, in + "bossDetailMc.panel.skBtn"}));
}

void addEudemonGarden(Registry& registry)
{
    const QString name = "EudemonGarden";
    registry.add<EudemonGarden>(name);
    registry.view(name + "-pair", pressedByVeteran(name, {"boss_3"}));
    registry.view(name + "-fight", rehearsal::untilTurn(pressed(name, {"boss_3", "btn_fight"})));
    registry.view(name + "-locked", pressed(name, {"btn_next"}));
    registry.view(name + "-tries", pressed(name, {"btn_reset"}));
    // The plus button is pressed once in the open popup, which raises the count from 1 to 2.
    registry.view(name + "-skip", pressedByVeteran(name, {"skBtn", "skPop.skBox.skPlus"}));
}

void addDragonHunt(Registry& registry)
{
    const QString name = "DragonHunt", fire = "panelMC.battle_1", battle = "panelMC.battleBtn";
    const QString detail = "panelMC.bossDetailMc.", resources = "panelMC.resourceBtn";
    registry.add<DragonHunt>(name);
    registry.view(name + "-chosen", pressedAs("Bittern", name, {fire}));
    registry.view(name + "-modes", pressedAs("Bittern", name, {fire, battle}));
    registry.view(name + "-no-scroll", pressed(name, {"panelMC.battle_4", battle, detail + "modeMc_0"}));
    registry.view(name + "-fight",
                  rehearsal::untilTurn(pressedAs("Bittern", name, {fire, battle, detail + "modeMc_1"})));
    registry.view(name + "-supplies", pressed(name, {fire, battle, detail + "sushiBtn"}));
    registry.view(name + "-signpost", pressed(name, {resources}));
    registry.view(name + "-chart", pressed(name, {resources, "panelMC.resourceMc.hintsBtn"}));

    registry.add<DragonHuntDetail>("DragonHuntDetail");
    // The help opens on page 1, so page 4 takes three presses of the next button.
    for (int page = 2; page <= 6; ++page)
        registry.view("DragonHuntDetail-" + QString::number(page),
                      pressed("DragonHuntDetail", QStringList(page - 1, "panelMC.btn_next")));
}

void addMonsterHunter(Registry& registry)
{
    registry.add<MonsterHunter>("MonsterHunter");
    // An energy of 15 fills the bar to 15 / 97, about 0.15 of its scale.
    registry.view("MonsterHunter-tired",
                  answered("MonsterHunter", "MonsterHunterEvent2023.getEventData",
                           Value::record({{"status", 1}, {"energy", 15}, {"boss_id", "ene_622"}})));
}

void fightWorldBoss(Tour& tour)
{
    tour.click("btn_fight");
    rehearsal::fightToTheEnd(tour);
}

void leaveWorldBoss(Tour& tour)
{
    tour.click("btn_claim");
    tour.wait(1000);
}

void addWorldBoss(Registry& registry)
{
    const QString name = "WorldBoss";
    registry.add<WorldBoss>(name);
    // The initialiser in the capture runs once for each creature and stores the day by value, so
    // the four views keep days 10, 17, 24 and 31 after the base date. Capturing week by reference
    // would leave them with a variable that is gone when the steps run.
    for (int week = 0; const char* creature : {"house", "toad", "guest", "fox"})
        registry.view(name + "-fight-" + creature, rehearsal::untilTurn([name, day = 10 + 7 * week++](Tour& tour) {
                          // The clock is set before the screen opens, so that it is built for the
                          // week in question.
                          tour.setServerTime(QDate(2026, 3, 1).addDays(day).startOfDay(utc));
                          pressed(name, {"btn_fight"})(tour);
                      }));
    registry.view(name + "-felt-that", [name](Tour& tour) {
        pressed(name, {})(tour);
        fightWorldBoss(tour);
    });
    registry.view(name + "-no-tries", [name](Tour& tour) {
        pressed(name, {})(tour);
        // The screen is opened once and the rounds follow on from it, so each must claim and wait
        // until btn_fight can be clicked again.
        for (int tries = 0; tries < 3; ++tries) {
            fightWorldBoss(tour);
            leaveWorldBoss(tour);
        }
    });
    registry.view(name + "-fallen", [name](Tour& tour) {
        tour.setServerTime({QDate(2026, 8, 2), QTime(20, 0), utc});
        pressed(name, {})(tour);
    });
    registry.view(name + "-locked-on-a-monday", [name](Tour& tour) {
        tour.setServerTime({QDate(2026, 3, 16), QTime(0, 10), utc});
        // The village is entered by hand here, to make room for changing the level in between. Set
        // after entering and before opening, the 5 is what the screen finds when it is built.
        tour.enterVillage();
        Character.character_lvl = "5";
        tour.open(name);
    });
}

// Nothing above calls these five functions. They are passed on when this object is constructed, so
// a new hunt has to be added here as well.
const Screens huntScreens{addHuntingHouse, addEudemonGarden, addDragonHunt, addMonsterHunter, addWorldBoss};

} // namespace
