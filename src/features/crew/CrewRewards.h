#pragma once

#include "features/groups/GroupScreen.h"

// What the season pays: by rank on its first page, by phase on its second.
class CrewRewards : public GroupScreen {
public:
    explicit CrewRewards(Main& main);

private:
    void showRewardDamageRank();
    void showRewardDamageBonus();
    void showPool(const Value& gathered);
};

// Fills the art `phase-rewards`.
void showPhaseRewards(Kestrova& icons, const Clip& art);
