/*
 * Sets up the dragon hunt's draw on top of the shared draw screen, which handles buttons, payment
 * and request. What is added here is the stall's offers, the popup that reveals the prizes, and
 * the lists of possible and past prizes. Opening and reloading both fetch the coin balance.
 */
#include "features/draws/DragonGacha.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/Reward.h"
#include "app/kit/RewardSlot.h"
#include "platform/display/QuickTaps.h"

namespace {

constexpr int revealRests = 14; // a frame

// Offers hold the button, whether tokens pay, the number of draws and the price. Tickets are paid
// in the stall's own coin.
DrawScreen::Stall dragonStall()
{
    return {"DragonHuntEvent",
            "material_773",
            {{"ticket_1Btn", false, 1, 1},
             {"ticket_2Btn", false, 2, 2},
             {"token_1Btn", true, 1, 25},
             {"token_2Btn", true, 2, 50},
             {"token_6Btn", true, 6, 250}}};
}

} // namespace

DragonGacha::DragonGacha(Main& main, Clip content) : DrawScreen(main, std::move(content), dragonStall())
{
    coverHub();
    // Hides and rewinds the popup before anything can be drawn.
    closeGetReward();
    atFrame(popUpGetReward, revealRests, [this] { popUpGetReward.stop(); });
    for (const char* closer : {"bg", "panelMC.btnOk"})
        onClick(popUpGetReward[closer], &DragonGacha::closeGetReward);
    // Each tier has its own button, but all three open the same list with every tier.
    for (int tier = 0; tier < 3; ++tier)
        onClick(panelMC.numbered("List_", tier).numbered("btn_change_icon", tier),
                [this] { prizes.open(GameData.get("dragon_gacha")); });
    onClick(panelMC["historyBtn"], &DragonGacha::openHistory);
    reloadWith(&DragonGacha::getEventData);
    getEventData();
}

void DragonGacha::getEventData()
{
    ask(method("getGachaData"), asPlayer(Character.account_id), &DragonGacha::showCoins)
        .otherwise([this](const Value& reply) { reportFailure(main, reply); })
        .orClose();
}

// The layout "one" also stands for two draws, and shows the first prize.
void DragonGacha::reveal(const Offer& offer, const Value& rewards)
{
    const Clip layout = popUpGetReward["panelMC"];
    layout.gotoAndStop(offer.draws == 6 ? "six" : "one");
    const QStringList won = Reward::entriesOf(rewards);
    // Runs until the layout has no slot of the next number. Slots beyond the prizes are hidden,
    // since an earlier reveal may have filled them.
    for (int index = 0; const Clip slot = layout.find("IconMC" + QString::number(index)); ++index) {
        slot.setVisible(index < won.size());
        if (index < won.size())
            showReward(icons, slot, won[index]);
    }
    popUpGetReward.show();
    popUpGetReward.gotoAndPlay(1);
    // The background closes the popup when clicked, so a hasty tap left over from the draw could
    // dismiss the prizes unseen.
    keepFromTaps(popUpGetReward["bg"]);
    // Ends the suspense that `sendAmf` began, now that the prizes are on view.
    endSuspense();
}

void DragonGacha::closeGetReward() const
{
    popUpGetReward.hide();
    popUpGetReward.gotoAndStop(1);
}

void DragonGacha::openHistory()
{
    ask(method("getGlobalGachaHistory"), asPlayer(),
        [this](const Value& reply) { history.open("Global Prize History", reply["histories"]); });
}
