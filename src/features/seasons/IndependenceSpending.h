#pragma once

#include "app/kit/MilestoneTrack.h"

// The bunting of the village's birthday: a flag with a gift for each sum of tokens spent.
class IndependenceSpending : public Screen {
public:
    IndependenceSpending(Main& main, Clip content);

private:
    void getData();
    void onGetEventData(const Value& reply);
    void initUI();
    void claimReward(int row);
    void onRewardClaimed(int row);

    const Clip panelMC = clip["panelMC"];
    MilestoneTrack track{*this,
                         {.art = panelMC,
                          .requirement = "IconMc_%1.tokenTxt",
                          .slot = "IconMc_%1.IconMc",
                          .claim = "IconMc_%1.claimBtn",
                          .lock = "IconMc_%1.IconMc.lockMC",
                          .tick = "IconMc_%1.IconMc.tickMC",
                          .unit = "",
                          .claiming = [this](int row) { claimReward(row); }}};
    Value response;
};
