/*
 * Shows the trophies won or lost and the league's icon; claiming closes the popup and leaves the
 * battle.
 */
#include "features/dormant/ShadowWarReward.h"

#include "app/kit/BattleRewards.h"
#include "net/GroupStates.h"

ShadowWarReward::ShadowWarReward(Main& main, const Value& trophies) : Screen(main, "ShadowWarReward")
{
    // The sign is always written: 18 becomes "+18", and 0 becomes "+0".
    clip["txt_trophy"].setText(QString::asprintf("%+d", trophies.toInt()));
    clip["leagueIcon"].gotoAndStop(frameOfIndex(std::clamp(ArenaState.squad_data["rank"].toInt(), 0, 7)));
    onClick(clip["btn_claim"], &ShadowWarReward::closePop);
}

void ShadowWarReward::closePop()
{
    destroy();
    returnFromBattle(main);
}
