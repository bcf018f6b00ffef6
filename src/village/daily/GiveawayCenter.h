#pragma once

#include "app/Screen.h"
#include "app/kit/Countdown.h"
#include "app/kit/Pager.h"

// The giveaways: prizes, what it takes to join, the winners once they are drawn, and those of the past.
class GiveawayCenter : public Screen {
public:
    GiveawayCenter(Main& main, Clip content);

private:
    void getData();
    void giveawayResponse(const Value& reply);
    void changePage(int pages);
    void selectGiveaway(int index);
    void showPrize(const Clip& slot, const QString& prize);

    void showOpen();
    void updateTimeleft(const Countdown::TimeLeft& left);
    void joinGiveaway();
    void joinResponse(const Value& reply);

    void showDrawn();
    void changePageWinner(int pages);
    void openProfile(int row);

    void openHistory();
    void historyResponse(const Value& reply);
    void changePageHistory(int pages);
    void showPast(const Clip& row, const Value& entry);

    Clip panelMC;
    Clip historyMC;
    Value giveaways;
    Value giveaway; // the one on show
    Value historyData;
    Pager tabPages{3};
    Pager winnerPages{10};
    Pager historyPages{4};
    Countdown countdown{scope};
};
