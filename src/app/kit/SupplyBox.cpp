#include "app/kit/SupplyBox.h"

#include "Storage/Character.h"
#include "net/AmfManager.h"

namespace {

// A reply may say how many it gives, and what is left to pay with.
void takeSupplies(const QString& item, int amount, const Value& reply)
{
    Character.account_tokens = reply["tokens"].orElse(Character.account_tokens).toInt64();
    Character.addRewards(item + ':' + reply["gan"].orElse(amount).toString());
}

} // namespace

SupplyBox::SupplyBox(Screen& screen, Setup given)
    : ScreenPart(screen), setup(std::move(given)), stepper(screen, {.art = setup.art,
                                                                    .less = "btnPrev",
                                                                    .more = "btnNext",
                                                                    .amount = "numTxt",
                                                                    .total = "TokenCost.txt_token",
                                                                    .goesDownToNone = setup.goesDownToNone})
{
    onClick(setup.art["btnClose"], [this] {
        close();
        if (dismissed)
            dismissed();
    });
    onClick(setup.art["btn_buy"], [this] { buy(); });
    icons.loadItemIcon(setup.art["itemMC.iconHolder"], setup.item, "icon");
    beginAgain();
    close();
}

void SupplyBox::buy()
{
    if (setup.closesToBuy)
        close();
    const auto tellOfFailure = [&main = main, tell = setup.tell,
                                tellsCodes = setup.tellsErrorCodes](const Value& reply) {
        const bool isTooDear = reply["status"].toInt() == 2;
        if (AmfManager::isConnectionLost(reply) || !(isTooDear || (tellsCodes && reply.has("error"))))
            return false;
        (main.*tell)(isTooDear ? "You Don't Have Enough Token" : reply["error"].toString());
        return true;
    };
    const int amount = stepper.amount();
    Call{.request = {setup.method, asPlayerKeyFirst(amount)},
         .isChange = true,
         .apply = paying(Price{"token", tokensEach} * amount, std::bind_front(takeSupplies, setup.item, amount)),
         .onSuccess = scope.guard(Main::OnReply(std::bind_front(setup.bought, amount))),
         .onFailure = tellOfFailure,
         .style = setup.failures}
        .send(main);
}
