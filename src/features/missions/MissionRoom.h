/*
 * Holds the clips of the room, the server's data and the parts that draw the squad, the foes, the
 * tabs and two paged lists. The lists call back into the room, for each row they show and for each
 * click that its constructor has set up. One selected mission is shared by the methods that show
 * an order and the one that accepts it.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/missions/MissionSquad.h"

// Where the player picks a mission by its grade, reads the order and sets out.
class MissionRoom : public Screen {
public:
    // Only declared here, since its fields matter to the source alone. The methods take it by
    // reference or pointer, which needs no more.
    struct Grade;

    MissionRoom(Main& main, Clip content);

private:
    void onRoomData(const Value& reply);
    void showDismissal(int recruits);
    void removeRecruitedSquad();
    void onRecruitsRemoved(const Value& reply);

    Clip buttonOf(const Grade& grade) const;
    void showTab(int tab);
    void markGrade(const Grade* chosen);
    void onGradeList();
    void openGrade(const Grade* grade);

    void onMissionList(const Grade& grade);
    void showMission(const PagedList::Row& row);
    void openDetail(const PagedList::Row& row);
    void showRunsLeft();
    void showFoes(const QStringList& enemies);
    void closeDetail();

    void acceptMission();
    void onMiniGameStarted(const Value& mission, const Value& reply);

    void onGradeSMission();
    void onGradeSData(const Value& reply);
    void renderGradeSMaps();
    void showMap(const PagedList::Row& row);
    void openGradeSPanel(const PagedList::Row& row);

    // Must stay above the parts below. Members are built in the order of their declaration, and
    // those parts already look up their clips through these.
    const Clip panelMC, missionPanel, rollMC, missionListMc, gradeSList, detailMc;
    Value response; // the room's data
    Value selectedMission;
    int gsUnlocked = 1, gsTotal = 1;

    MoneyRow tokens{*this, {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}}};
    MissionSquad squad{*this, panelMC["recruitPanel"]};
    SlotFiller foes{*this};
    // The tabs count as busy while the maps of grade S are shown.
    Tabs tabs{*this,
              {.tabs = namedClips(missionPanel, {"story", "other"}),
               .chosen = [this](int tab) { showTab(tab); },
               .isBusy = [this] { return gradeSList.isVisible(); }}};
    // Turning a page closes the open order, whose row would no longer be in sight.
    PagedList missions{*this,
                       {.slots = numberedClips(missionListMc, "btnMission_", 3),
                        .controls = {missionListMc, "prevPageBtn", "nextPageBtn", "pageTxt"},
                        .show = std::bind_front(&MissionRoom::showMission, this),
                        .beforePage = [this] { closeDetail(); }}};
    // The four slots are the mapsOnAPage of the source; change them together.
    PagedList maps{*this,
                   {.slots = numberedClips(gradeSList, "eightymission_", 4),
                    .controls = {gradeSList, "btnEightyPrevPage", "btnEightyNextPage", "pageTxt"},
                    .show = std::bind_front(&MissionRoom::showMap, this),
                    .hidesIdleArrows = true}};
};
