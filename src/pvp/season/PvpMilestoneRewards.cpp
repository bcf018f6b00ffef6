/*
 * Shows the milestones on a track and lets the player claim their prizes. The first reply builds
 * the belts and then marks the progress; a claim goes from the track to the server, and its reply
 * marks the progress again without rebuilding.
 */
#include "pvp/season/PvpMilestoneRewards.h"

#include "app/kit/Grants.h"

namespace pvp {

PvpMilestoneRewards::PvpMilestoneRewards(Main& main, Clip content)
    : Screen(main, std::move(content)),
      belts(*this, {.art = clip, .unit = {}, .claiming = [this](int belt) { claim(belt); }})
{
    onClick(clip["btn_close"], &PvpMilestoneRewards::destroy);
    reloadWith(&PvpMilestoneRewards::getMilestones);
    getMilestones();
}

void PvpMilestoneRewards::getMilestones()
{
    ask("PvpSeason.getMilestones", asPlayer(), &PvpMilestoneRewards::showBelts)
        .orUnavailable("Milestones", "milestones");
}

void PvpMilestoneRewards::showBelts(const Value& reply)
{
    // The belts have to be there before progress can be shown on them.
    belts.fill(Milestone::listOf(reply["milestones"]));
    showProgress(reply);
}

// Serves both replies, so that of a claim must bring the count and the claimed list as well.
void PvpMilestoneRewards::showProgress(const Value& reply)
{
    clip["countTxt"].setText(reply["count"].toString());
    belts.showProgress(reply["count"].toInt64(), reply["claimed"]);
}

void PvpMilestoneRewards::claim(int belt)
{
    change("PvpSeason.claimMilestone", asPlayer(belt), grantRewards, &PvpMilestoneRewards::onClaimed);
}

void PvpMilestoneRewards::onClaimed(const Value& reply)
{
    showProgress(reply);
    showGranted(main, reply, reply["rewards"]);
}

} // namespace pvp
