#include "village/daily/GiveawayCenter.h"

#include "Storage/Character.h"
#include "app/kit/ItemTexts.h"

namespace {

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
    onClick(historyMC["btnPrev"], &GiveawayCenter::changePageHistory, -1);
    onClick(historyMC["btnNext"], &GiveawayCenter::changePageHistory, 1);
    historyMC.hide();
    reloadWith(&GiveawayCenter::getData);
    getData();
}

void GiveawayCenter::getData()
{
    call("GiveawayService.get", asPlayer(), &GiveawayCenter::giveawayResponse).orClose();
}

void GiveawayCenter::giveawayResponse(const Value& reply)
{
    giveaways = reply["giveaways"];
    countdown.stop();
    if (giveaways.isEmpty()) {
        panelMC.gotoAndStop("none");
        return;
    }
    tabPages.reset(giveaways.size());
    selectGiveaway(0);
    onClick(panelMC["btnPrev"], &GiveawayCenter::changePage, -1);
    onClick(panelMC["btnNext"], &GiveawayCenter::changePage, 1);
    for (int place = 0; place < tabPages.perPage; ++place)
        onClick(panelMC.numbered("tab", place), [this, place] { selectGiveaway(tabPages.indexAt(place)); });
}

void GiveawayCenter::changePage(int pages)
{
    tabPages.turn(pages);
    tabPages.showButtons(panelMC["btnPrev"], panelMC["btnNext"]);
    for (int place = 0; place < tabPages.perPage; ++place) {
        const Clip tab = panelMC.numbered("tab", place);
        const Value entry = giveaways[tabPages.indexAt(place)];
        tab.setVisible(entry.isRecord());
        tab.gotoAndStop(entry.isSameAs(giveaway) ? "selected" : "normal");
        tab["txt"].setText("Giveaway #" + entry["id"].toString());
    }
}

void GiveawayCenter::selectGiveaway(int index)
{
    giveaway = giveaways[index];
    if (giveaway["winners"].isEmpty())
        showOpen();
    else
        showDrawn();
    changePage(0);

    panelMC["giveawayTitleTxt"].setText(giveaway["title"].toString());
    panelMC["giveawayDescriptionTxt"].setText(giveaway["desc"].toString());
    panelMC["participantsTxt"].setVisible(giveaway.has("participants"));
    panelMC["participantsTxt"].setText("Participants: " + giveaway["participants"].toString());
    panelMC["joinedTxt"].setVisible(giveaway["joined"].toBool());

    for (const auto& [slot, prize] : layOutSlots(panelMC["rewardMC"], "iconMC", giveaway["prizes"].toStringList()))
        showPrize(slot, prize);
}

void GiveawayCenter::showPrize(const Clip& slot, const QString& prize)
{
    slot["amountTxt"].setText(countLabel(prize));
    slot["ownedTxt"].setText(ownedLabel(prize));
    icons.loadItemIcon(slot, prize);
}

void GiveawayCenter::showOpen()
{
    panelMC.gotoAndStop("open");
    onClick(panelMC["btn_join"], &GiveawayCenter::joinGiveaway);
    panelMC["btn_join"].setVisible(!giveaway["joined"].toBool());
    for (int index = 0; index < tasks; ++index) {
        const Clip row = panelMC.numbered("task_", index);
        const Value task = giveaway["requirements"][index];
        row.setVisible(task.isRecord());
        row["taskName"].setText(task["name"].toString());
        row["taskRequirement"].setText(task["progress"].toString() + "/" + task["total"].toString());
        row["tick"].setVisible(task["progress"].toNumber() >= task["total"].toNumber());
    }
    countdown.start(giveaway["timestamp"].toInt64(), std::bind_front(&GiveawayCenter::updateTimeleft, this));
}

// The record keeps the time, so that it goes on from there when the player comes back to this tab.
void GiveawayCenter::updateTimeleft(const Countdown::TimeLeft& left)
{
    giveaway.set("timestamp", countdown.secondsLeft());
    panelMC["timestamp.dayTxt"].setText(left.days);
    panelMC["timestamp.hourTxt"].setText(left.hours);
    panelMC["timestamp.minTxt"].setText(left.minutes);
}

void GiveawayCenter::joinGiveaway()
{
    const auto join = [joined = giveaway](const Value&) mutable { joined.set("joined", 1); };
    call("GiveawayService.participate", asPlayer(giveaway["id"]), join, &GiveawayCenter::joinResponse);
}

void GiveawayCenter::joinResponse(const Value&)
{
    panelMC["btn_join"].hide();
    panelMC["joinedTxt"].show();
}

void GiveawayCenter::showDrawn()
{
    countdown.stop();
    panelMC.gotoAndStop("drawn");
    const Clip winnerMC = panelMC["winnerMC"];
    onClick(winnerMC["btnPrev"], &GiveawayCenter::changePageWinner, -1);
    onClick(winnerMC["btnNext"], &GiveawayCenter::changePageWinner, 1);
    for (int row = 0; row < winnerPages.perPage; ++row)
        onClick(winnerMC.numbered("winner", row), &GiveawayCenter::openProfile, row);
    winnerPages.reset(giveaway["winners"].size());
    changePageWinner(0);
}

void GiveawayCenter::changePageWinner(int pages)
{
    const Clip winnerMC = panelMC["winnerMC"];
    winnerPages.turn(pages);
    winnerPages.showButtons(winnerMC["btnPrev"], winnerMC["btnNext"]);
    for (int place = 0; place < winnerPages.perPage; ++place) {
        const Clip row = winnerMC.numbered("winner", place);
        const Value winner = giveaway["winners"][winnerPages.indexAt(place)];
        row.setVisible(winner.isRecord());
        row["txt"].setText("[" + winner["id"].toString() + "] " + winner["name"].toString());
    }
}

void GiveawayCenter::openProfile(int row)
{
    const Value winner = giveaway["winners"][winnerPages.indexAt(row)];
    main.openPopup("Panels.UI_Friend_Profile", Value::record({{"id", winner["id"]}, {"is_sw", true}}));
}

void GiveawayCenter::openHistory()
{
    call("GiveawayService.history", asPlayer(), &GiveawayCenter::historyResponse);
}

void GiveawayCenter::historyResponse(const Value& reply)
{
    historyData = reply["giveaway"];
    historyMC.show();
    historyMC["emptyTxt"].setVisible(historyData.isEmpty());
    historyPages.reset(historyData.size());
    changePageHistory(0);
}

void GiveawayCenter::changePageHistory(int pages)
{
    historyPages.turn(pages);
    historyMC["pageTxt"].setText(historyPages.text());
    for (int place = 0; place < historyPages.perPage; ++place)
        showPast(historyMC.numbered("history", place), historyData[historyPages.indexAt(place)]);
}

void GiveawayCenter::showPast(const Clip& row, const Value& entry)
{
    row.setVisible(entry.isRecord());
    row["titleTxt"].setText(entry["title"].toString());
    row["descTxt"].setText(entry["description"].toString());
    row["dateTxt"].setText(entry["ended_at"].toString());
    const QStringList prizes = entry["prizes"].toStringList();
    for (int place = 0; place < prizesInHistory; ++place) {
        const Clip slot = row.numbered("iconMc0_", place);
        slot.setVisible(place < prizes.size());
        if (place < prizes.size())
            showPrize(slot, prizes[place]);
    }
}
