/*
 * Lists giveaways as tabs and shows the chosen one, either with its tasks and countdown or with
 * its winners. Both getData and lookAgain end in showGiveaways, which rebuilds the tabs and calls
 * selectGiveaway; that picks showOpen or showDrawn by whether there are winners. ends runs
 * parallel to giveaways, and giveaway is the entry on show. A state's frame has to be entered
 * before its clips are filled. history is built together with the screen from historyMC, which
 * must therefore be declared before it.
 */
#include "village/daily/GiveawayCenter.h"

#include "Storage/Character.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/RewardSlot.h"

namespace {

constexpr int tabsAPage = 3;
constexpr int tasks = 4;
constexpr int prizesInHistory = 5;

} // namespace

// The panel has a frame for each state, "none", "open" and "drawn", which holds what that state shows.
GiveawayCenter::GiveawayCenter(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), historyMC(panelMC["historyMC"])
{
    failures.errorScreen = false;
    onClick(panelMC["btn_close"], &GiveawayCenter::destroy);
    onClick(panelMC["btn_refresh"], &GiveawayCenter::getData);
    onClick(panelMC["btn_history"], &GiveawayCenter::openHistory);
    onClick(historyMC["btnClose"], [this] { historyMC.hide(); });
    historyMC.hide();
    reloadWith(&GiveawayCenter::lookAgain);
    getData();
}

// Where no page number is written, the arrows alone say that there is more.
PagedList::Setup GiveawayCenter::rowsOf(const Clip& art, const QString& slot, int count, ShowRow show)
{
    return {.slots = numberedClips(art, slot, count),
            .controls = {.art = art, .previous = "btnPrev", .next = "btnNext", .page = "pageTxt"},
            .show = std::bind_front(show, this),
            .hidesIdleArrows = !art.find("pageTxt")};
}

void GiveawayCenter::getData()
{
    ask("GiveawayService.get", asPlayer(), &GiveawayCenter::giveawayResponse).orClose();
}

void GiveawayCenter::giveawayResponse(const Value& reply)
{
    historyMC.hide();
    showGiveaways(reply["giveaways"], 0);
}

// Whatever the player is looking at stays.
Screen::PendingCall GiveawayCenter::lookAgain()
{
    return ask("GiveawayService.get", asPlayer(), [this](const Value& reply) {
        // The choice is followed by its id, since places can shift between replies. If it was at
        // place 1 and a new giveaway has come in ahead of it, it is found at 2. If it is gone, the
        // first one is chosen.
        const Value all = reply["giveaways"], chosen = giveaway["id"];
        const auto place = std::ranges::find_if(all, [&](const Value& each) { return each["id"] == chosen; });
        showGiveaways(all, place == all.end() ? 0 : int(std::distance(all.begin(), place)));
    });
}

void GiveawayCenter::showGiveaways(const Value& all, int chosen)
{
    // The deadlines are rebuilt with the list, so that ends[index] belongs to giveaways[index].
    giveaways = all;
    ends.clear();
    for (const Value& each : giveaways)
        ends.emplace_back(each["timestamp"].toInt64());
    countdown.stop();
    if (giveaways.isEmpty()) {
        panelMC.gotoAndStop("none");
        return;
    }
    panelMC.gotoAndStop("open"); // which, like "drawn", has the tabs
    // Built anew for each reply, as the list takes its clips from the frame just entered.
    tabs.emplace(*this, rowsOf(panelMC, "tab", tabsAPage, &GiveawayCenter::showTab));
    tabs->onRowClick({}, [this](const PagedList::Row& row) { selectGiveaway(row.index); });
    // Pages count from 1: with three tabs a page, place 4 is on page 4 / 3 + 1 = 2.
    tabs->show(giveaways, chosen / tabsAPage + 1);
    selectGiveaway(chosen);
}

void GiveawayCenter::showTab(const PagedList::Row& tab)
{
    tab.slot["txt"].setText("Giveaway #" + tab.entry["id"].toString());
    if (tab.entry.isSameAs(giveaway))
        tabs->mark(tab.place);
}

void GiveawayCenter::selectGiveaway(int index)
{
    giveaway = giveaways[index];
    if (giveaway["winners"].isEmpty())
        showOpen(ends[size_t(index)]);
    else
        showDrawn();
    // Comes after both giveaway and the frame have changed. While the tabs were first filled,
    // showTab still compared them with the previous choice, so the mark has to be set again.
    tabs->refresh();

    panelMC["giveawayTitleTxt"].setText(giveaway["title"].toString());
    panelMC["giveawayDescriptionTxt"].setText(giveaway["desc"].toString());
    panelMC["participantsTxt"].setVisible(giveaway.has("participants"));
    panelMC["participantsTxt"].setText("Participants: " + giveaway["participants"].toString());
    panelMC["joinedTxt"].setVisible(giveaway["joined"].toBool());

    for (const auto& [slot, prize] : layOutSlots(panelMC["rewardMC"], "iconMC", giveaway["prizes"].toStringList()))
        showReward(icons, slot, prize, true);
}

void GiveawayCenter::showOpen(const Deadline& end)
{
    panelMC.gotoAndStop("open");
    onClick(panelMC["btn_join"], &GiveawayCenter::joinGiveaway);
    panelMC["btn_join"].setVisible(!giveaway["joined"].toBool());
    // All four rows are gone through, so a giveaway with two requirements hides the other two. A
    // task at 12500 of 12500 has its tick, and so has one beyond its total.
    for (int index = 0; index < tasks; ++index) {
        const Clip row = panelMC.numbered("task_", index);
        const Value task = giveaway["requirements"][index];
        row.setVisible(task.isRecord());
        row["taskName"].setText(task["name"].toString());
        row["taskRequirement"].setText(task["progress"].toString() + "/" + task["total"].toString());
        row["tick"].setVisible(task["progress"].toNumber() >= task["total"].toNumber());
    }
    // When the time is up the list is asked for again, and lookAgain keeps this giveaway on show
    // if it is still there.
    countdown.start(end, std::bind_front(&GiveawayCenter::updateTimeleft, this), [this] { lookAgain().unseen(); });
}

void GiveawayCenter::updateTimeleft(const Countdown::TimeLeft& left)
{
    panelMC["timestamp.dayTxt"].setText(left.days);
    panelMC["timestamp.hourTxt"].setText(left.hours);
    panelMC["timestamp.minTxt"].setText(left.minutes);
}

void GiveawayCenter::joinGiveaway()
{
    // The lambda holds the giveaway that was on show at the click, whichever is chosen when it
    // runs. The count goes up only where the record has one.
    const auto join = [joined = giveaway](const Value&) mutable {
        joined.set("joined", 1);
        if (joined.has("participants"))
            joined.set("participants", joined["participants"].toNumber() + 1);
    };
    change("GiveawayService.participate", asPlayer(giveaway["id"]), join, &GiveawayCenter::joinResponse).orLookAgain();
}

void GiveawayCenter::joinResponse(const Value&)
{
    // Only the clips that joining alters are touched, so the tasks and the countdown carry on.
    panelMC["btn_join"].hide();
    panelMC["joinedTxt"].show();
    panelMC["participantsTxt"].setText("Participants: " + giveaway["participants"].toString());
}

void GiveawayCenter::showDrawn()
{
    // Otherwise updateTimeleft would go on for the giveaway that was shown before.
    countdown.stop();
    panelMC.gotoAndStop("drawn");
    // Ten winners fill a page, so 25 take three.
    winners.emplace(*this, rowsOf(panelMC["winnerMC"], "winner", 10, &GiveawayCenter::showWinner));
    winners->onRowClick({}, std::bind_front(&GiveawayCenter::openProfile, this));
    winners->show(giveaway["winners"]);
}

void GiveawayCenter::showWinner(const PagedList::Row& winner)
{
    winner.slot["txt"].setText("[" + winner.entry["id"].toString() + "] " + winner.entry["name"].toString());
}

void GiveawayCenter::openProfile(const PagedList::Row& winner)
{
    openFriendProfile(main, winner.entry["id"], true);
}

void GiveawayCenter::openHistory()
{
    ask("GiveawayService.history", asPlayer(), &GiveawayCenter::historyResponse);
}

void GiveawayCenter::historyResponse(const Value& reply)
{
    historyMC.show();
    historyMC["emptyTxt"].setVisible(reply["giveaway"].isEmpty());
    history.show(reply["giveaway"]);
}

void GiveawayCenter::showPast(const PagedList::Row& past)
{
    const Clip& row = past.slot;
    const Value& entry = past.entry;
    row["titleTxt"].setText(entry["title"].toString());
    row["descTxt"].setText(entry["description"].toString());
    row["dateTxt"].setText(entry["ended_at"].toString());
    const QStringList prizes = entry["prizes"].toStringList();
    // Five places are gone through whatever the number of prizes: two prizes hide the last three
    // places, and a sixth prize is left out.
    for (int place = 0; place < prizesInHistory; ++place) {
        const Clip slot = row.numbered("iconMc0_", place);
        slot.setVisible(place < prizes.size());
        if (place < prizes.size())
            showReward(icons, slot, prizes[place], true);
    }
}
