/*
 * Shows the prizes of the grade S wheel and plays the light that runs to the one the server has
 * drawn. onGetData fills the places and remembers their ids in order; getReward requests the draw,
 * and startSpin looks up the prize's place and has all the waits worked out beforehand. timeUp
 * then calls itself after each wait until none is left, and showPrize ends the turn.
 */
#include "features/stages/SpinMission.h"

#include "Storage/NumberUtil.h"
#include "Storage/Reward.h"
#include "app/kit/Grants.h"
#include "app/kit/RewardSlot.h"

namespace {

constexpr int loopPositionMax = 6;

} // namespace

SpinMission::SpinMission(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), panel(panelMC["panel"])
{
    onClick(panel["btnClose"], &SpinMission::destroy);
    onClick(panel["btnSpin"], &SpinMission::getReward);
    panel["titleTxt"].setText("Grade S Mission Reward");
    const auto onShow = [this] { return ask("DailyReward.getMissionGradeSSpin", asPlayer(), &SpinMission::onGetData); };
    reloadWith(onShow);
    onShow().orClose();
}

void SpinMission::onGetData(const Value& reply)
{
    rewardsArray.clear();
    // Prizes beyond the sixth are left out, as there is no place for them. The ids go in by place,
    // which lets startSpin turn an id back into a position.
    for (int position = 0; position < std::min(reply["rewards"].size(), loopPositionMax); ++position) {
        const Value prize = reply["rewards"][position];
        const QString id = prize["id"].toString();
        const Clip slot = panel.numbered("iconMc2_", position)["rewardIcon"];
        rewardsArray << id;
        icons.loadItemIcon(slot["iconHolder"], id, "icon");
        setTagText(slot["amountTxt"], Reward::parse(id, 0).isCurrency() ? QString() : "x" + prize["qty"].toString());
    }
    spinsLeft = reply["spin"]["chance"].toInt();
    mostSpins = reply["spin"]["max"].toInt();
    showChance();
}

void SpinMission::showChance()
{
    panel["chanceTxt"].setText(QString("Chance: %1/%2").arg(spinsLeft).arg(mostSpins));
}

void SpinMission::getReward()
{
    // Tests and sets the flag in one step, so a second press during the request or the run does
    // nothing.
    if (std::exchange(isSpinning, true))
        return;
    change("DailyReward.getRewardMissionGradeS", asPlayer(), grantReward, &SpinMission::startSpin)
        .withoutOverlay()
        .inSuspense("reward")
        .otherwise([this](const Value& reply) {
            // Without this a failed request would leave the button dead.
            isSpinning = false;
            reportFailure(main, reply);
        });
}

void SpinMission::startSpin(const Value& reply)
{
    // Only the part before the colon is compared, so "material_1:5" is looked up as "material_1".
    // A prize that isn't on the wheel gives -1: the light doesn't run, and the prize is told at
    // once.
    const int position = int(rewardsArray.indexOf(reply["reward"].toString().section(u':', 0, 0)));
    if (position < 0) {
        isSpinning = false;
        tellPrize();
        return main.showMessage("Reward not found");
    }
    timeArray = getTimeArray(position);
    loopPosition = -1;
    timeUp();
}

QList<int> SpinMission::getTimeArray(int position)
{
    constexpr int leastLaps = 10;
    constexpr double chanceToStop = 0.1;
    QList<int> waits;
    double speed = 0;
    for (int step = 0, laps = 0;; ++step) {
        // With n waits the last place lit is (n - 2) % 6, hence the 2. For position 2 the list can
        // end at 8, 14, 20 waits and so on, but the first ten such chances are passed over, so it
        // has at least 64. From then on each chance ends it with a probability of about a tenth.
        if (step >= 2 && (step - 2) % loopPositionMax == position) {
            const bool stops = NumberUtil::getRandom() <= chanceToStop;
            if (laps++ >= leastLaps && stops)
                return waits;
        }
        speed += 0.001;
        // Built from the end backwards: the first wait worked out is 1000 ms, the next 500, and
        // each goes in front of the one before, so the light starts fast and slows down.
        waits.prepend(int(1 / speed));
    }
}

void SpinMission::timeUp()
{
    // Frame 2 is the lit one. When no wait is left all places go dark, and the prize is shown.
    for (int position = 0; position < loopPositionMax; ++position)
        panel.numbered("iconMc2_", position).gotoAndStop(position == loopPosition && !timeArray.isEmpty() ? 2 : 1);
    if (timeArray.isEmpty())
        return showPrize();
    loopPosition = (loopPosition + 1) % loopPositionMax;
    after(timeArray.takeFirst(), &SpinMission::timeUp);
}

void SpinMission::showPrize()
{
    isSpinning = false;
    // Lowered here without asking the server again, so the number changes only when the light has
    // stopped.
    --spinsLeft;
    showChance();
    tellPrize();
}
