#include "Storage/Character.h"
#include "app/Registry.h"
#include "app/kit/LinkMenu.h"
#include "features/crew/CrewCreate.h"
#include "features/crew/CrewVillage.h"

#include <QDateTime>

namespace crewTour {
namespace {

using Steps = Registry::Steps;

const QString war = "panelMC.btn_CrewBattle", hall = "panelMC.btn_CrewHall", castle = "panelMC.clan_btn_1";
const QString miniGame = "panelMC.miniGameBtn", go = "popupTutorial.btn_go";

void pressInTurn(Tour& tour, const QStringList& buttons)
{
    for (const QString& button : buttons) {
        tour.click(button);
        tour.wait(600);
    }
}

void knockAtTheCrew(Tour& tour)
{
    tour.enterVillage();
    LinkMenu::open(tour.main(), LinkMenu::CrewWar);
    tour.wait(400);
}

// The strongest of the villagers' crews, which holds castles.
void joinTheFirstCrew(Tour& tour)
{
    knockAtTheCrew(tour);
    tour.main().service(Crew.sendRequestToCrew(1));
    tour.wait(0);
    tour.click("panelMC.btn_close");
    knockAtTheCrew(tour);
}

void foundACrew(Tour& tour)
{
    knockAtTheCrew(tour);
    tour.type("panelMC.txt_name", "The Damp Socks");
    pressInTurn(tour, {"panelMC.btn_create", "btn_confirm"});
}

void recruitVillagers(Tour& tour)
{
    foundACrew(tour);
    for (const char* name : {"Errata", "Sepia", "Docket", "Margin", "Wafer", "Rubric"})
        tour.main().service(Crew.inviteCharacter(tour.characterId(name)));
    tour.wait(0);
}

void announceAtLength(Tour& tour)
{
    foundACrew(tour);
    pressInTurn(tour, {hall, "panelMC.announcementBtn"});
    tour.type("panelMC.announcement.txt", QString("Socks are to be dried on deck, and not on the sail. ").repeated(38));
}

// The server tells from now on what has been put into the records.
void makeItSo(Tour& tour)
{
    tour.answer("/crew/player/crew",
                Value::record({{"crew", CrewState.crew_data}, {"char", CrewState.crew_char_data}}));
}

void buildTheTopBathhouse(Tour& tour)
{
    foundACrew(tour);
    CrewState.crew_data.set("bath_house", 3);
    makeItSo(tour);
}

void becomeElder(Tour& tour)
{
    joinTheFirstCrew(tour);
    CrewState.crew_data.set("elder_id", Character.char_id).set("elder_name", Character.character_name);
    makeItSo(tour);
}

// Watches the stones light up, and steps after them.
void clearStage(Tour& tour, int stage)
{
    const QString name = "grid" + QString::number(stage);
    const Clip grid = tour.main().loader.children().back()[name];
    QStringList steps;
    for (int waited = 0; waited < 6000; waited += 100) {
        tour.wait(100);
        for (const Clip& stone : grid.children())
            if (stone.isPlaying() && stone.currentLabel() == "show")
                steps << name + '.' + stone.name();
    }
    steps.removeDuplicates();
    for (const QString& stone : steps)
        tour.click(stone);
    tour.wait(1500);
}

Steps afterStages(int count)
{
    return [count](Tour& tour) {
        foundACrew(tour);
        pressInTurn(tour, {miniGame, "btn_claim"});
        for (int stage = 1; stage <= count; ++stage) {
            tour.click(stage == 1 ? go : "popupWin.btn_ok");
            clearStage(tour, stage);
        }
    };
}

// On the tour's day it is phase 2.
void joinInPhaseOne(Tour& tour)
{
    tour.setServerTime({QDate(2026, 3, 11), QTime(19, 20), utc});
    joinTheFirstCrew(tour);
}

// Opens the first castle that is the crew's, or the first that isn't.
Steps atACastle(bool isOurs)
{
    return [isOurs](Tour& tour) {
        joinTheFirstCrew(tour);
        pressInTurn(tour, {war});
        int position = 0;
        tour.main().service(Crew.getCastles(), [&](const Value& reply) {
            while ((reply["castles"][position]["owner_id"] == 1) != isOurs && position < reply["castles"].size())
                ++position;
        });
        tour.wait(1000);
        pressInTurn(tour, {"panelMC.clan_btn_" + QString::number(position)});
    };
}

void addCrew(Registry& registry)
{
    registry.add<CrewCreate>("CrewCreate");
    registry.add<CrewVillage>("CrewVillage");

    const struct {
        const char* name;
        Steps arrive;
        QStringList buttons;
        int rest = 0; // in milliseconds
    } views[]{{"CrewCreate", knockAtTheCrew},
              {"CrewCreate-list", knockAtTheCrew, {"panelMC.btn_request", "listMC.crew_2"}},
              {"CrewCreate-ranks", knockAtTheCrew, {"panelMC.btn_reward"}},
              {"CrewCreate-rewards", knockAtTheCrew, {"panelMC.btn_reward", "btn_next"}},
              {"CrewVillage", joinTheFirstCrew},
              {"CrewVillage-founded", foundACrew},
              {"CrewVillage-upgrade", foundACrew, {"panelMC.bathhouseBtn"}},
              {"CrewVillage-top-level", buildTheTopBathhouse, {"panelMC.bathhouseBtn"}},
              {"CrewVillage-stamina", foundACrew, {"panelMC.clanStatusMc.btn_buystamina"}},
              {"CrewMiniGame-offer", foundACrew, {miniGame}},
              {"CrewMiniGame-tutorial", foundACrew, {miniGame, "btn_claim"}, 400},
              {"CrewMiniGame", foundACrew, {miniGame, "btn_claim", go}, 40},
              {"CrewMiniGame-stage-clear", afterStages(1)},
              {"CrewMiniGame-stage-2", afterStages(1), {"popupWin.btn_ok"}, 400},
              {"CrewMiniGame-stage-3", afterStages(2), {"popupWin.btn_ok"}, 400},
              {"CrewMiniGame-won", afterStages(3), {}, 1000},
              {"CrewMiniGame-lost", foundACrew, {miniGame, "btn_claim", go}, 48'000},
              {"CrewBattle", joinTheFirstCrew, {war}, 1000},
              {"CrewBattle-rewards", joinTheFirstCrew, {war, "panelMC.rewardListHomeBtn"}},
              {"CrewBattle-last-season", joinTheFirstCrew, {war, "panelMC.lastseasonrewardBtn"}},
              {"CrewBattle-creatures", joinInPhaseOne, {war}, 1000},
              {"CrewBattle-castle", joinInPhaseOne, {war, castle}},
              {"CrewBattle-ranking", joinInPhaseOne, {war, castle, "Btn_Rank"}},
              {"CrewBattle-foe", joinInPhaseOne, {war, castle, "btn_fight"}},
              {"CrewBattle-companions", joinInPhaseOne, {war, castle, "btn_fight", "attackShowFdListBtn", "member_1"}},
              {"CrewBattle-boss",
               joinInPhaseOne,
               {war, castle, "btn_fight", "attackShowFdListBtn", "member_4", "btn_battle"},
               1000},
              {"CrewBattle-siege", atACastle(false)},
              {"CrewBattle-castle-reward", atACastle(false), {"btn_reward"}},
              {"CrewBattle-broadside", atACastle(false), {"btn_fight"}, 1200},
              {"CrewBattle-result", atACastle(false), {"btn_fight"}, 2400},
              {"CrewBattle-defence", atACastle(true)},
              {"CrewBattle-on-the-wall", atACastle(true), {"AttackerToDefBtn", "btn_confirm", "btn_refresh"}, 5000},
              {"CrewBattle-recovery", atACastle(true), {"btn_recovery"}},
              {"CrewHall", foundACrew, {hall}},
              {"CrewHall-member", joinTheFirstCrew, {hall}},
              {"CrewHall-announcement", joinTheFirstCrew, {hall, "panelMC.announcementBtn"}},
              {"CrewHall-long-announcement", announceAtLength},
              {"CrewHall-members", joinTheFirstCrew, {hall, "panelMC.memberListBtn", "panelMC.member_list.member_2"}},
              {"CrewHall-own-members", recruitVillagers, {hall, "panelMC.memberListBtn"}},
              {"CrewHall-history", recruitVillagers, {hall, "panelMC.logBtn"}},
              {"CrewHall-donation", foundACrew, {hall, "panelMC.profile.btn_donateGold"}},
              {"CrewHall-bonus", foundACrew, {hall, "panelMC.profile.btn_faq"}},
              {"CrewHall-invite", foundACrew, {hall, "panelMC.profile.btn_invite"}},
              {"CrewHall-requests", foundACrew, {hall, "panelMC.profile.btn_invite", "inviteMC.btn_requests"}},
              {"CrewHall-management", foundACrew, {hall, "panelMC.profile.btn_management"}},
              {"CrewHall-elder", becomeElder, {hall, "panelMC.profile.btn_management"}},
              {"CrewHall-rename", foundACrew, {hall, "panelMC.profile.btn_management", "btn_rename"}},
              {"CrewHall-more-members", foundACrew, {hall, "panelMC.profile.btn_management", "btn_increase"}},
              {"CrewHall-disband", foundACrew, {hall, "panelMC.profile.btn_disband"}}};
    for (const auto& view : views)
        registry.view(view.name, [view](Tour& tour) {
            view.arrive(tour);
            pressInTurn(tour, view.buttons);
            tour.wait(view.rest);
        });
}

const Screens crewScreens{addCrew};

} // namespace
} // namespace crewTour
