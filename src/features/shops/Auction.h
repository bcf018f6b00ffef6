#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/Looks.h"

// The auction by candle: each lot drifts on a raft, and its candle is as long as there is time to bid.
class Auction : public Screen {
public:
    Auction(Main& main, Clip content);

private:
    void getLots();
    void lookAgain();
    void onLots(const Value& reply);
    void tick();
    void showTimes();
    void showChosenTime();
    void showRafts();
    void choose(int raft);
    void showLeader();
    void proposeBid();
    void changeBid(int steps);
    void askToBid();
    void bid(const Value& id, qint64 gold);

    Value lot() const { return answer["lots"][chosen]; }
    qint64 secondsLeft(const Value& lot) const;

    const Clip panelMC = clip["panelMC"], bidMC = panelMC["bidMC"], amountTxt = bidMC["txt_amount"];
    const std::vector<Clip> rafts = numberedClips(clip, "raft_", 5);
    Value answer; // its `lots` are in the order of the rafts
    int secondsSinceAnswer = 0;
    int chosen = -1;
    QString proposed; // the amount that the player finds written
    MoneyRow money{*this, {{"gold", clip["txt_gold"], {}}}};
};
