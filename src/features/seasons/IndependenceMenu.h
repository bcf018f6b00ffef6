/*
 * Declares a season menu whose shared milestones have a track separate from the player's own.
 * Their rows and progress are fetched whenever that page opens, while the bosses come from the
 * base class.
 */
#pragma once

#include "features/seasons/SeasonMenu.h"

// Five bosses in a parade, and beside the player's own milestones those of the whole village.
class IndependenceMenu : public SeasonMenu {
public:
    IndependenceMenu(Main& main, Clip content);

private:
    void initUI() override;
    void reloadPages() override;
    player::BattleKind kindOf(const SeasonBoss& boss, const Value& reply) const override;
    void initMilestoneButtons(const Clip& page);
    void openBattleMenu();
    void openBossDetail(int index);
    void openGlobalMilestone();
    void showTotalKills(const QString& count) const;
    void askForGlobalMilestones();
    void openGlobalMilestoneRewards(const Value& reply);
    void onClaimGlobalBonusRequest(int row);

    const Clip battleMC = panelMC["battleMC"], bossDetailMC = panelMC["bossDetailMC"];
    const Clip globalMilestoneMC = panelMC["globalMilestoneMC"];
    // Initialised in the constructor from globalMilestoneMC, so it has to stay declared after that
    // clip.
    MilestoneTrack globalMilestones;
    int selectedBoss = 0;
};
