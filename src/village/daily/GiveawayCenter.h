#pragma once

#include "app/Screen.h"
#include "app/kit/Countdown.h"
#include "app/kit/lists/PagedList.h"

// The giveaways: prizes, what it takes to join, the winners once they are drawn, and those of the past.
class GiveawayCenter : public Screen {
public:
    GiveawayCenter(Main& main, Clip content);

private:
    using ShowRow = void (GiveawayCenter::*)(const PagedList::Row&);

    PagedList::Setup rowsOf(const Clip& art, const QString& slot, int count, ShowRow show);
    void getData();
    PendingCall lookAgain();
    void giveawayResponse(const Value& reply);
    void showGiveaways(const Value& all, int chosen);
    void showTab(const PagedList::Row& tab);
    void selectGiveaway(int index);

    void showOpen(const Deadline& end);
    void updateTimeleft(const Countdown::TimeLeft& left);
    void joinGiveaway();
    void joinResponse(const Value& reply);

    void showDrawn();
    void showWinner(const PagedList::Row& winner);
    void openProfile(const PagedList::Row& winner);

    void openHistory();
    void historyResponse(const Value& reply);
    void showPast(const PagedList::Row& past);

    Clip panelMC;
    Clip historyMC;
    Value giveaways;
    std::vector<Deadline> ends;             // of each
    Value giveaway;                         // the one on show
    std::optional<PagedList> tabs, winners; // their art comes and goes with the panel's state
    PagedList history{*this, rowsOf(historyMC, "history", 4, &GiveawayCenter::showPast)};
    Countdown countdown{scope};
};
