#pragma once

#include "app/kit/MilestoneTrack.h"

namespace pvp {

// Eight belts on the dojo's wall, from white to black. Each ties a prize, and is undone after so many battles.
class PvpMilestoneRewards : public Screen {
public:
    PvpMilestoneRewards(Main& main, Clip content);

private:
    void getMilestones();
    void showBelts(const Value& reply);
    void showProgress(const Value& reply);
    void claim(int belt);
    void onClaimed(const Value& reply);

    MilestoneTrack belts;
};

} // namespace pvp
