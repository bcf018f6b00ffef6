#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/MilestoneTrack.h"
#include "app/kit/lists/PagedList.h"

// The season's road on a picture scroll. It is painted as far as the player has walked, and there they stand; the silk
// above it holds the prizes of premium accounts, the silk below those for everybody.
class BattlePass : public Screen {
public:
    BattlePass(Main& main, Clip content);

private:
    void getRoad();
    void unroll(const Value& reply);
    void showStep(const PagedList::Row& row) const;
    void showSheet();
    void showWalker() const;
    void showProgress(const Value& progress);
    void showPrizes();
    void claimAll();
    void onClaimed(const Value& reply);

    MilestoneTrack::Setup silk(const QString& name, bool isPremium);
    double way() const; // in steps; between two of them the battles since the last one count
    QPointF placeOn(double onSheet) const;
    bool isAnythingWaiting() const;

    Value road;   // the battles that lead to each step
    Value prizes; // everybody's, step by step, and then those of premium accounts
    Value claimed;
    qint64 battles = 0;
    int season = 0;
    PagedList steps;
    MilestoneTrack everybodys, premium;
    Countdown seasonsEnd{scope};
};
