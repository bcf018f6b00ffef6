/*
 * Gives the castle windows their common parts: title, picture, figures, the reward popup and the
 * telling of a refusal. The castle is looked up through CrewBattle at each use, so a new record
 * shows as soon as showFigures runs again. The constructor leaves the figures out, and a window
 * that wants them has to call showFigures itself.
 */
#include "features/crew/war/CastleView.h"

#include "app/kit/RewardSlot.h"

namespace {

class CastleReward : public Screen {
public:
    CastleReward(Main& main, const CrewBattle& war) : Screen(main, "CrewCastleReward")
    {
        onClick(clip["btn_close"], &CastleReward::destroy);
        onClick(clip["btn_ok"], &CastleReward::destroy);
        clip["txt_title"].setText(war.castleName() + " Reward");
        clip["picture"].gotoAndStop(frameOfIndex(war.selectedCastle));
        // In phase 1 the reward comes from the shared reward data and is the same for each castle;
        // otherwise the castle's own record names it.
        const Value reward = Crew.getPhase() == 1 ? Crew.getRewardData()["phase_1"][0] : war.castle()["reward"];
        clip["iconMc"].setVisible(reward.toBool());
        if (reward.toBool())
            showReward(icons, clip["iconMc"], reward.toString());
    }
};

} // namespace

CastleView::CastleView(Main& main, const QString& className, CrewBattle& war) : GroupScreen(main, className), war(war)
{
    onClick(clip["btn_close"], &CastleView::destroy);
    clip["txt_title"].setText(war.castleName());
    clip["view.picture"].gotoAndStop(frameOfIndex(war.selectedCastle));
}

void CastleView::showFigures() const
{
    clip["txt_owner"].setText(war.castle()["owner_name"].toString());
    showCastleLife(clip, "wall", war.castle());
    showCastleLife(clip, "defender", war.castle());
}

void CastleView::showCastleReward()
{
    showScreen<CastleReward>(clip, main, war);
}

void showCastleLife(const Clip& art, const QString& key, const Value& castle)
{
    const Value percent = castle[key + "_hp"];
    art["txt_" + key].setText(percent.toString() + " %");
    // A life of 45 scales the bar to 0.45. One of 130 is held at 1 and one of -5 at 0, while the
    // text shows the number as it came.
    art[key + "Bar"].setScaleX(std::clamp(percent.toNumber() / 100, 0.0, 1.0));
}

void tellWarRefusal(Main& main, const Value& refusal)
{
    const bool isTooSoon = refusal["code"].toInt() == 429;
    reportFailure(main, refusal, {.refusal = isTooSoon ? FailureStyle::Toast : FailureStyle::Notice});
}
