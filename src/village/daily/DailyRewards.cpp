#include "village/daily/DailyRewards.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/QuietClicks.h"

namespace {

const QString comeBack = "Come back tomorrow!";
const QString scrollOfWisdom = "essential_10";

bool mayHaveScroll()
{
    return Character.level() >= 80;
}

// At the highest level the server gives these in place of experience.
int sagePointsOf(const Value& reply)
{
    return std::max(reply["ss"].toInt(), 0);
}

void grantTokens(const Value& reply)
{
    Character.addTokens(reply["amount"].orElse(25).toInt());
}

void grantSagePoints(const Value& reply)
{
    Character.addRewards("ss_" + QString::number(sagePointsOf(reply)));
}

void grantExperienceGift(const Value& reply)
{
    if (sagePointsOf(reply) > 0)
        grantSagePoints(reply);
    else
        grantExperience(reply);
}

void grantScroll(const Value&)
{
    Character.addEssentials(scrollOfWisdom);
}

} // namespace

DailyRewards::DailyRewards(Main& main) : Screen(main, "DailyRewards")
{
    failures.refusal = FailureStyle::Notice;
    quietClicksWithin(clip["claim_2"]);
    onClick(clip["btnClose"], &DailyRewards::destroy);
    onClick(clip["claim_0"], &DailyRewards::claim, "DailyReward.getDailyTokenData", grantTokens,
            &DailyRewards::onClaimedTokens);
    onClick(clip["claim_1"], &DailyRewards::claim, "DailyReward.claimDailyXP", grantExperienceGift,
            &DailyRewards::onClaimedXP);
    onClick(clip["claim_3"], &DailyRewards::claim, "DailyReward.claimDoubleXP", grantSagePoints,
            &DailyRewards::onClaimedDoubleXP);
    onClick(clip["claim_2"], &DailyRewards::claim, "DailyReward.claimScrollOfWisdom", grantScroll,
            &DailyRewards::onClaimedScroll);
    for (const char* gift : {"tokenAni", "xpAni"})
        atFrame(clip[gift], 26, &DailyRewards::callUpdate);
    clip["scrollMc"].gotoAndStop(mayHaveScroll() ? "idle" : "locked");
    reloadWith(&DailyRewards::callUpdate);
    reloadDaily();
    hideOffers();
    getInfo();
}

// A bundle has burst open. The player is looking at it, so no overlay comes in between.
void DailyRewards::callUpdate()
{
    getInfo().withoutOverlay();
}

Screen::PendingCall DailyRewards::getInfo()
{
    return ask("DailyReward.getDailyData", asPlayer(), &DailyRewards::onGetData);
}

void DailyRewards::hideOffers()
{
    for (const char* offer : {"claim_0", "claim_1", "claim_3", "timerTxt"})
        clip[offer].hide();
    for (const char* line : {"txt_0", "txt_1"})
        clip[line].setText("");
    clip["claim_2"].setVisible(mayHaveScroll() && clip["scrollMc"].currentLabel() != "open");
    clip["txt_2"].setVisible(!mayHaveScroll());
}

// `tokens` and `xp` say what can be claimed, `scroll` what can't.
void DailyRewards::onGetData(const Value& reply)
{
    hideOffers();
    const bool hasTokens = reply["tokens"].toBool();
    clip["tokenAni"].gotoAndStop(hasTokens ? "idle" : "open");
    clip["claim_0"].setVisible(hasTokens);
    clip["txt_0"].setText(hasTokens ? "" : comeBack);

    const bool hasExperience = reply["xp"].toBool();
    clip["xpAni"].gotoAndStop(hasExperience ? "idle" : "open");
    clip["claim_1"].setVisible(hasExperience);
    clip["claim_3"].setVisible(hasExperience);
    clip["txt_1"].setText(hasExperience ? "" : comeBack);
    countdown.stop();
    if (!hasExperience && reply["timer"].toInt() > 0)
        showTimeLeft(reply["timer"]);

    if (mayHaveScroll()) {
        const bool hasScroll = !reply["scroll"].toBool();
        clip["scrollMc"].gotoAndStop(hasScroll ? "idle" : "open");
        clip["claim_2"].setVisible(hasScroll);
    }
}

void DailyRewards::showTimeLeft(const Value& seconds)
{
    clip["timerTxt"].show();
    const auto show = [this](const Countdown::TimeLeft& left) {
        clip["txt_1"].setText(QString("%1:%2:%3").arg(left.days).arg(left.hours).arg(left.minutes));
    };
    countdown.start(Deadline(seconds.toInt()), show, [this] { getInfo().unseen(); });
}

void DailyRewards::claim(const QString& method, Main::OnReply apply, void (DailyRewards::*show)(const Value&))
{
    change(method, asPlayer(), std::move(apply), show);
}

void DailyRewards::onClaimedTokens(const Value&)
{
    clip["tokenAni"].gotoAndPlay("show");
    clip["claim_0"].hide();
}

void DailyRewards::onClaimedXP(const Value& reply)
{
    openExperienceGift();
    if (!claimedMaxLevelSs(reply))
        showGranted(main, reply, "xp_" + reply["reward"].toString());
}

void DailyRewards::onClaimedDoubleXP(const Value& reply)
{
    openExperienceGift();
    if (!claimedMaxLevelSs(reply))
        showTimeLeft(reply["timer"]);
}

void DailyRewards::openExperienceGift()
{
    clip["xpAni"].gotoAndPlay("show");
    clip["claim_1"].hide();
    clip["claim_3"].hide();
}

// Shows the sage points, if the gift was of that kind.
bool DailyRewards::claimedMaxLevelSs(const Value& reply)
{
    if (sagePointsOf(reply) == 0)
        return false;
    main.giveReward(Main::Gift::Got, "ss_" + reply["ss"].toString());
    clip["txt_1"].setText(comeBack);
    return true;
}

void DailyRewards::onClaimedScroll(const Value&)
{
    main.giveReward(Main::Gift::Got, scrollOfWisdom);
    clip["scrollMc"].gotoAndStop("open");
    clip["claim_2"].hide();
}
