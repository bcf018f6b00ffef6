/*
 * Holds the state that the gate's parts share: one page counter for all lists, one selection, one
 * row with open options and one found character. Requests go out with the current page or a
 * character's id, and their replies come back to the show methods, which draw into the clips
 * below.
 */
#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// The friends' gate: friends, requests and strangers, a page of the server's at a time. Social.cpp has the tabs and
// the lists of strangers, SocialFriends.cpp the list of friends, SocialFinding.cpp the search for a character.
class Social : public Screen {
public:
    Social(Main& main, Clip content);

private:
    // The values serve as indexes into the tab buttons and the table in loadList, so all three
    // must keep one order.
    enum Tab { AllFriends, Favorites, Requests, Recommendations };
    using Row = PagedList::Row;

    // Banners still waiting in the queue are dropped with the screen whose clips they would fill.
    void onDestroy() override { bannerQueue.clear(); }

    void changeTab();
    void hideContents();
    void changePage(int step);
    void loadList();
    void showPage(const Clip& content, PagedList& list, const Value& reply, const Value& entries);
    void showEntry(const Row& row);
    void tellResult(const Value& reply);
    void tellAndReload(const Value& reply);
    void decide(const QString& method, const Value& id);

    void wireStrangers();
    void showRequests(const Value& reply);
    void showRecommendations(const Value& reply);
    void answerAll(const QString& method);
    void addFriend(const Value& id);
    void openProfile(const Value& id, bool hidesSkills);

    void wireFriends();
    void showFriends(const Value& reply);
    void showFriend(const Row& row);
    static void showWhetherHired(const Row& row);
    void search();
    void clearSearch();
    void openOptions(const Row& row);
    void closeOptions();

    void wireSelection();
    void setSelectMode(bool isOn);
    bool isPageSelected() const;
    void select(const Value& id, bool isSelected);
    void togglePage();
    void showSelection();
    void unfriendSelected();
    void unfriendAll();
    void closeUnfriendAll();

    void toggleRecruitable();
    void recruitFriend(const Row& row);
    void removeRecruits();
    void showTeamControls();
    void challenge(const Row& row);
    void startChallenge(const Value& reply);

    void wireFinding();
    void openAddFriend();
    void findCharacter();
    // The id that was asked for comes ahead of the reply, because ask is given it together with
    // the method.
    void showCharacter(int id, const Value& reply);

    // These clips must stay above the tabs and lists: members are built in the order of
    // declaration, and the constructor takes the slots from them.
    const Clip panelMC = clip["panelMC"];
    const Clip friendMC = panelMC["friendMC"], requestMC = panelMC["requestMC"];
    const Clip recommendationMC = panelMC["recommendationMC"];
    const Clip addFriendMC = panelMC["addFriendMC"], unfriendAllMC = panelMC["unfriendAllMC"];
    Tabs tabs;
    PagedList friends, requests, recommendations;
    // Both start at 1, so a page button pressed before the first reply asks for page 1.
    int currentPage = 1, totalPage = 1;
    bool isRecruitable = true;
    bool selectMode = false;
    QList<Value> selectedIdArray; // of all pages
    Clip raisedRow;               // whose options are open
    int formerDepth = 0;
    // Stays 0 until showCharacter sets it, and keeps the last one found when the box is opened
    // again.
    int selectedFriendId = 0; // the character that was found
    LoadQueue bannerQueue;
};
