/*
 * Wires up the recharge screen: six package buttons that open the same web page, a bonus button
 * that just shows a message, and a ticket button dimmed and switched off.
 */
#include "features/shops/Recharge.h"

#include "app/kit/QuietClicks.h"

Recharge::Recharge(Main& main) : Screen(main, "Recharge")
{
    constexpr int packages = 6;
    quietClicksWithin(clip);
    onClick(clip["btn_close"], &Recharge::destroy);
    for (int number = 1; number <= packages; ++number)
        onClick(clip.numbered("package_", number), [&main] { main.openWebPage("topup"); });
    onClick(clip["btn_BonusRecharge"], [&main] { main.showMessage("Coming Soon!"); });
    clip["btn_RedeemTicket"].setAlpha(0.5);
    clip["btn_RedeemTicket"].setPointerEnabled(false);
}
