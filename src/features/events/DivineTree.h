/*
 * Declares one screen whose methods are split over two source files, the tree and its popups,
 * which share record, state and isServed. The fixed tables in record are read at construction,
 * while state changes with the replies. Declaration order counts: panelMC precedes the clips found
 * in it, and those precede the widgets built on them.
 */
#pragma once

#include "app/kit/MilestoneTrack.h"
#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"
#include "village/CharacterFrame.h"

// A tree that is watered until it can be harvested. A server that keeps no trees leaves it a seedling for ever, and
// lends it the board and the milestones of other events.
class DivineTree : public Screen {
public:
    DivineTree(Main& main, Clip content);

private:
    // The tree: DivineTree.cpp.
    void wireControls();
    void getData();
    void onData(const Value& reply);
    void dummyResponse();
    void showState(const Value& reply);
    void initUI();
    void watering();
    void wateringResponse(const Value& reply);
    void closeWatering();
    void buyWater();
    void claimRewards();

    // Its popups: DivineTreePopups.cpp.
    void wirePopups();
    void openTreeList();
    // Here and in plant, kind is a position in the record's trees, counted from 0, and not the
    // tree's id.
    void openTreePreview(int kind);
    void plant(int kind);
    void openRules();
    void openBuff();
    // Worked out at each call, because a reload can turn isServed on later.
    QString milestoneService() const;
    void openMilestone();
    void onClaimBonusRequest(int index);
    void openLeaderboard();
    void leaderboardResponse(const Value& reply);
    void showGardener(const Clip& row, const Value& entry, int rank);

    const Value record;
    Value state; // {level, experience, tree, chance, total_harvest}
    // Set by a successful getData and never cleared, so a later failure cannot swap a real tree
    // for the sample one.
    bool isServed = false;

    const Clip panelMC = clip["panelMC"];
    const Clip treeMC = panelMC["treeMC"], ani_watering = panelMC["ani_watering"];
    const Clip treeListMC = panelMC["treeListMC"], treePreviewMC = panelMC["treePreviewMC"];
    const Clip rulesMC = panelMC["rulesMC"], buffMC = panelMC["buffMC"];
    const Clip milestoneMC = panelMC["milestoneMC"], leaderboardMC = panelMC["leaderboardMC"];
    CharacterFrame frame{panelMC["frame"], main.create("CharHead")};
    MoneyRow money{*this, {{"gold", panelMC["txt_gold"]}, {"token", panelMC["txt_token"], panelMC["btn_buy_token"]}}};
    MilestoneTrack milestones{*this,
                              {.art = milestoneMC,
                               .requirement = "reward_%1.txt_required",
                               .reached = "reward_%1.star",
                               .unit = " Harvest",
                               .claiming = [this](int index) { onClaimBonusRequest(index); }}};
    // The index counts from 0 and ranks from 1, which leaves rank 0 free to mean that the player
    // has none.
    PagedList gardeners{
        *this,
        {.slots = numberedClips(leaderboardMC, "rankInfoMc", 10),
         .controls = {leaderboardMC},
         .show = [this](const PagedList::Row& row) { showGardener(row.slot, row.entry, row.index + 1); }}};
};
