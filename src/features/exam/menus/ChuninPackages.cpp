/*
 * Shows a parcel of three items and sells it for tokens. The buy button leads to a confirmation,
 * that to the request, and a successful reply to the gift message and a fresh drawing of the
 * rewards.
 */
#include "features/exam/menus/ChuninPackages.h"

#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"
#include "app/kit/RewardSlot.h"

namespace {

const QStringList contents{"skill_399", "wpn_864", "back_536"};
const Price packagePrice{"token", 2000};

} // namespace

ChuninPackages::ChuninPackages(Main& main, Clip content)
    : Screen(main, std::move(content)), chuninPackage(clip["panelMC.chuninPackage"])
{
    onClick(clip["panelMC.btn_close"], &ChuninPackages::destroy);
    onClick(chuninPackage["btn_buy"], &ChuninPackages::showConfirmation);
    reloadWith(&ChuninPackages::showRewards);
    showRewards();
}

void ChuninPackages::showRewards()
{
    for (int place = 0; place < contents.size(); ++place)
        showReward(icons, chuninPackage["rewardMC"].numbered("iconMC", place), contents[place]);
}

void ChuninPackages::showConfirmation()
{
    // The price is written out in this text, so it has to change together with packagePrice.
    confirm("Confirm buying Chunin Packages for 2000 Tokens ?" + whenUsable(contents), &ChuninPackages::buyPackage);
}

void ChuninPackages::buyPackage()
{
    const QString bought = contents.join(u',');
    const auto show = [this, bought](const Value&) {
        main.giveReward(Main::Gift::Got, bought);
        showRewards();
    };
    // A refusal carries its message in "result", another failure in "error"; the handler picks the
    // field accordingly.
    change("PackageEvent.buyChuninPackage", asPlayer(), buying(bought, packagePrice), show)
        .otherwise(
            [this](const Value& reply) { main.showMessage(reply[isRefusal(reply) ? "result" : "error"].toString()); });
}
