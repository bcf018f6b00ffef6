/*
 * Runs the tabs and the lists of strangers on the friends' gate. Choosing a tab goes back to page
 * 1, hides all contents and asks the server for a page; the reply goes to that tab's show method,
 * and showPage puts it up. All lists share `currentPage` and `totalPage`, which each reply
 * overwrites. Decisions about a character go through decide, and those about all requests through
 * answerAll; both then tell the result and load the list again.
 */
#include "features/social/Social.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/PlayerArt.h"
#include "features/social/UI_Friend_Profile.h"
#include "platform/display/QuickTaps.h"

Social::Social(Main& main, Clip content)
    : Screen(main, std::move(content)),
      tabs(*this, {.tabs = namedClips(panelMC, {"btn_allfriend", "btn_favorite", "btn_request", "btn_recommendation"}),
                   .chosen = [this](int) { changeTab(); }}),
      friends(*this, {.slots = numberedClips(friendMC, "row", 8), .show = std::bind_front(&Social::showFriend, this)}),
      requests(*this, {.slots = numberedClips(requestMC, "row", 4), .show = std::bind_front(&Social::showEntry, this)}),
      recommendations(*this, {.slots = numberedClips(recommendationMC, "row", 5),
                              .show = std::bind_front(&Social::showEntry, this)})
{
    failures.errorScreen = false;
    onClick(panelMC["btn_close"], &Social::destroy);
    onClick(panelMC["btn_shop"], [&main] { main.loadPanel("Panels.Friendship_Shop"); });
    // The three lists name their buttons alike and share one page counter, so the same handlers
    // serve them all.
    for (const Clip& list : {friendMC, requestMC, recommendationMC}) {
        onClick(list["btn_prev"], &Social::changePage, -1);
        onClick(list["btn_next"], &Social::changePage, 1);
        takeQuickTaps(list["btn_prev"]);
        takeQuickTaps(list["btn_next"]);
    }
    wireFriends();
    wireSelection();
    wireStrangers();
    wireFinding();
    reloadWith(&Social::loadList);
    // Comes after the wiring, because it runs changeTab and so sends the first request.
    tabs.choose(AllFriends);
}

// The page number belonged to the former tab and may lie beyond the end of this one. The contents
// stay hidden until showPage gets the reply.
void Social::changeTab()
{
    currentPage = 1;
    hideContents();
    loadList();
}

void Social::hideContents()
{
    closeOptions();
    for (const Clip& content : {friendMC, requestMC, recommendationMC, addFriendMC, unfriendAllMC})
        content.hide();
}

// At either end the same page is asked for again.
void Social::changePage(int step)
{
    // std::clamp needs an upper bound no lower than the first, so a total of 0 counts as 1. On
    // page 3 of 3 a step forward stays at 3.
    currentPage = std::clamp(currentPage + step, 1, std::max(1, totalPage));
    loadList();
}

void Social::loadList()
{
    // Indexed by the current tab, so the rows must keep the order of `Tab` and of the buttons in
    // the constructor. Friends and favorites differ only in the method asked.
    static constexpr std::pair<const char*, void (Social::*)(const Value&)> lists[]{
        {"FriendService.friends", &Social::showFriends},
        {"FriendService.getFavorite", &Social::showFriends},
        {"FriendService.friendRequests", &Social::showRequests},
        {"FriendService.getRecommendations", &Social::showRecommendations}};
    const auto [method, show] = lists[tabs.current()];
    ask(method, asPlayer(currentPage), show);
}

// The server's page number replaces the one asked for, so the counter stays right even if the list
// has shrunk. `entries` is passed apart from the reply because each list has its own key for them.
void Social::showPage(const Clip& content, PagedList& list, const Value& reply, const Value& entries)
{
    currentPage = reply["page"]["current"].toInt();
    totalPage = reply["page"]["total"].toInt();
    content.show();
    content["txt_page"].setText(QString("%1/%2").arg(currentPage).arg(totalPage));
    content["emptyMC"].setVisible(entries.isEmpty());
    list.show(entries);
}

// Serves requests and recommendations alike. Name, level and rank lie under "char", while the id,
// sets and account type lie beside it.
void Social::showEntry(const Row& row)
{
    const Value who = row.entry["char"];
    showHead(main, row.slot["headHolder"], row.entry["sets"]);
    row.slot["nameTxt"].setHtml(Character.colorifyText(row.entry["id"], who["name"].toString()));
    row.slot["levelTxt"].setText("Lv. " + who["level"].toString());
    showRank(row.slot["rankMC"], who["rank"]);
    row.slot["emblemMC"].gotoAndStop(row.entry["account_type"].toInt() == 0 ? 1 : 2);
}

void Social::tellResult(const Value& reply)
{
    main.showMessage(reply["result"].toString());
}

void Social::tellAndReload(const Value& reply)
{
    tellResult(reply);
    loadList();
}

// They may have decided otherwise meanwhile, so the list is loaded anew whatever comes of it.
void Social::decide(const QString& method, const Value& id)
{
    change(method, asPlayer(id), &Social::tellAndReload).orLookAgain();
}

void Social::wireStrangers()
{
    for (PagedList* list : {&requests, &recommendations})
        list->onRowClick("btn_profile", [this](const Row& row) { openProfile(row.entry["id"], true); });
    requests.onRowClick("btn_accept",
                        [this](const Row& row) { decide("FriendService.acceptFriend", row.entry["id"]); });
    // Rejecting a request uses the same server method as removing a friend would by its name, with
    // the sender's id.
    requests.onRowClick("btn_reject",
                        [this](const Row& row) { decide("FriendService.removeFriend", row.entry["id"]); });
    onClick(requestMC["btn_acceptAll"], &Social::answerAll, QString("FriendService.acceptAll"));
    onClick(requestMC["btn_rejectAll"], &Social::answerAll, QString("FriendService.removeAll"));
    recommendations.onRowClick("btn_add", [this](const Row& row) { addFriend(row.entry["id"].toInt()); });
}

void Social::showRequests(const Value& reply)
{
    // The total comes from the reply and not from the rows, as these are only one page.
    requestMC["totalTxt"].setText("Request(s) : " + QString::number(reply["total"].toInt()));
    showPage(requestMC, requests, reply, reply["invitations"]);
}

void Social::showRecommendations(const Value& reply)
{
    showPage(recommendationMC, recommendations, reply, reply["recommendations"]);
}

void Social::answerAll(const QString& method)
{
    change(method, asPlayer(), [this](const Value& reply) {
        // Set before the reload, which asks for `currentPage`: once all are answered, a later page
        // may be gone.
        currentPage = 1;
        tellAndReload(reply);
    });
}

void Social::addFriend(const Value& id)
{
    decide("FriendService.addFriend", id);
}

// The profile reports changes through `friendsChanged`, which loads the list behind it again. If
// no profile of this type comes back, the cast gives null and there is nothing to attach.
void Social::openProfile(const Value& id, bool hidesSkills)
{
    if (const auto profile = std::dynamic_pointer_cast<UI_Friend_Profile>(openFriendProfile(main, id, hidesSkills)))
        profile->friendsChanged = scope.guard([this] { loadList(); });
}
