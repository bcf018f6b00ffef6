/*
 * Writes the player's balances into the texts of the art, once when built and again each time the
 * hold on the HUD calls refresh.
 */
#include "app/kit/MoneyRow.h"

#include "app/kit/Price.h"

MoneyRow::MoneyRow(Screen& screen, std::vector<Balance> given) : ScreenPart(screen), balances(std::move(given))
{
    for (const Balance& balance : balances)
        onClick(balance.topUp, [this] { main.loadPanel("Panels.Recharge"); });
    refresh();
}

std::vector<MoneyRow::Balance> MoneyRow::goldAndTokens(const Clip& art)
{
    // The buttons are looked up with find because the art may lack them.
    return {{"gold", art["txt_gold"], art.find("buyGold")}, {"token", art["txt_token"], art.find("buyTokens")}};
}

void MoneyRow::refresh() const
{
    for (const Balance& balance : balances)
        balance.text.setText(balanceOf(balance.currency));
}
