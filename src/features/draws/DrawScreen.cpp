/*
 * Takes a press on an offer through payment, request and reply, and leaves the animation and the
 * display of prizes to the derived screen. The buttons are off from the press until the reply or
 * the failure, which keeps a second draw from starting meanwhile.
 */
#include "features/draws/DrawScreen.h"

#include "app/kit/Grants.h"

DrawScreen::DrawScreen(Main& main, Clip content, Stall given, QString background)
    : Screen(main, std::move(content)), stall(std::move(given)), background(std::move(background))
{
    onClick(panelMC["btnClose"], &DrawScreen::destroy);
    gachaButtonHandler(true);
}

void DrawScreen::gachaButtonHandler(bool enabled)
{
    for (const Offer& offer : stall.offers)
        if (enabled)
            initButton(panelMC[offer.button], &DrawScreen::onPressed, QString::number(offer.price), offer);
        else
            initButtonDisable(panelMC[offer.button]);
}

void DrawScreen::onPressed(const Offer& offer)
{
    // Comes before `playGacha`, which may run an animation first and send the request only later.
    gachaButtonHandler(false);
    playGacha(offer);
}

Price DrawScreen::priceOf(const Offer& offer) const
{
    return {offer.isForTokens ? "token" : stall.coin, offer.price};
}

void DrawScreen::sendAmf(const Offer& offer)
{
    // The request names the currency and the number of draws; the price goes to `paying` instead.
    change(method("getGachaRewards"),
           withCredentials(stall.keyFirst, {offer.isForTokens ? "tokens" : "coins", offer.draws}),
           paying(priceOf(offer), grantRewards), &DrawScreen::getGachaRewardsRes, offer)
        .withoutOverlay()
        .inSuspense("rewards", background)
        .otherwise([this](const Value& reply) {
            // A failed draw must wake the buttons too, or the screen could not be used again
            // without reopening.
            gachaButtonHandler(true);
            reportFailure(main, reply);
        });
}

void DrawScreen::getGachaRewardsRes(const Offer& offer, const Value& reply)
{
    gachaButtonHandler(true);
    showCoins(reply);
    reveal(offer, reply["rewards"]);
}
