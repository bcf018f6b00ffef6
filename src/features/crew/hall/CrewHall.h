#pragma once

#include "app/kit/lists/Tabs.h"
#include "features/crew/CrewRecords.h"
#include "features/groups/AnnouncementField.h"
#include "features/groups/GroupScreen.h"
#include "features/groups/HistoryPane.h"
#include "features/groups/PickList.h"

class CrewVillage;

// The crew's log book, with a page each for the profile, the announcement, the members and the history. It only hides
// what a role may not do: the service decides.
class CrewHall : public GroupScreen {
public:
    CrewHall(Main& main, const std::shared_ptr<CrewVillage>& crewVillage, Clip content);

    // Asks for the crew's record and fills the open page anew.
    void refreshData(bool behindOverlay = false);
    void initProfile(); // from the records as they are
    // For a player who is no longer what the crew's screens took them for.
    void closeWithVillage();

private:
    enum Page { Profile, Announcement, Members, History };

    void changeCategory(int page);
    void closePanel();

    void wireProfile();
    void openDonate(const QString& currency);
    void showDamageBonusFaq();

    void initAnnouncement();
    void saveAnnouncementReq();

    // HallMembers.cpp
    void wireMembers();
    void initMember();
    void initMemberData(const Value& reply);
    static void renderCrewMember(const PagedList::Row& row);
    void askAboutMember(const QString& lacking, const QString& question, void (CrewHall::*deed)(const Value& id));
    void onRemoveMember(const Value& id);
    void onPromoteMember(const Value& id);
    void onPromoteElder(const Value& id);

    void initHistory();

    const std::weak_ptr<CrewVillage> crewVillage;
    const Clip panelMC;
    const Clip profile = panelMC["profile"], announcement = panelMC["announcement"];
    const Clip memberList = panelMC["member_list"], history = panelMC["history"];
    AnnouncementField announcementField{*this, announcement["txt"]};
    Tabs tabs;
    PickList crewMembers;
    HistoryPane historyPane{*this, history["txt"]};
};
