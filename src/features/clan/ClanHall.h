#pragma once

#include "app/kit/lists/Tabs.h"
#include "features/clan/ClanScreen.h"
#include "features/groups/AnnouncementField.h"
#include "features/groups/HistoryPane.h"
#include "features/groups/PickList.h"

// Where a clan is run. It hides what a role may not do; the server decides. The members' tab and the gifts are in
// ClanHallMembers.cpp, management and leaving in ClanHallManagement.cpp.
class ClanHall : public ClanScreen {
public:
    explicit ClanHall(Main& main);

private:
    enum Tab { General, Announcement, Members, History };

    void displayTab(int tab);
    void loadBanner();
    void showBanner();
    void showGeneral();
    void openDonation(const QString& currency);
    void showAnnouncement();
    void saveAnnouncement();
    void publishAnnouncement();
    void getHistory();
    void showHistory(const Value& reply);
    void onClose();
    void onSeason(const Value& season);
    void refreshAndClose();
    void reloadPage();
    void onDestroy() override;

    void wireManagement();
    void openManagement();
    void openRename();
    void closeManagement();
    void askToRename();
    void rename();
    void onRenamed();
    void askToSwapMaster();
    void swapMaster();
    void onMasterSwapped();
    void openQuit();
    void showQuit();
    void askToQuit();
    void quit();

    PickList::Setup memberRows();
    void wireMembers();
    void getMembers(int page = 1);
    void onMembers(int page, const Value& reply);
    void showMemberButtons();
    void onMemberAction(void (ClanHall::*action)(const Value& member));
    void openProfile(const Value& member);
    void askToRemove(const Value& member);
    void promote(const Value& member);
    void askForGiftLimit(const Value& member);
    void openGift(const Value& member, const Value& limit);
    void changeGift(int by);
    void showGiftPrice();
    void sendGift();
    void onGiftSent(const Value& reply);

    const Clip generalMC = clip["generalMC"], announcementMC = clip["announcementMC"];
    const Clip membersMC = clip["membersMC"], historyMC = clip["historyMC"];
    const Clip clanManagementMC = clip["clanManagementMC"], clanRenameMC = clanManagementMC["clanRenameMC"];
    const Clip quitMC = clip["quitMC"], sendOnigiriMC = clip["sendOnigiriMC"];

    AnnouncementField announcement{*this, announcementMC["txt_announcement"]};
    Tabs tabs;
    PickList members{*this, memberRows()};
    HistoryPane history{*this, historyMC["historyTxt"]};
    LoadQueue banner;
    bool hasCrest = false, wasHeldUp = false;
    Main::Hold following = main.followHud([this] {
        showGeneral();
        showQuit();
    });
    std::shared_ptr<Screen> friendProfile;
    int amount = 100, max_amount = 1000; // of a gift
};
