/*
 * Takes an amount from the player, sends it to the group's service as gold or tokens, and books it
 * on the giver's balance. `bookDonation` adjusts the purse, then `onDonated` tells the player and
 * closes the popup, which makes the opener refresh.
 */
#include "features/groups/Donation.h"

#include "app/kit/Price.h"

namespace {

bool isDonation(bool needsReceipt, const Value& answer)
{
    return !needsReceipt || answer.has("g") || answer.has("t");
}

// An answer may name the giver's balance, `g` or `t`, which then holds.
void bookDonation(const Price& gift, bool needsReceipt, const Value& answer)
{
    // A balance in the answer is turned into a price that leads to it: with 500 held and 380
    // named, 120 is paid, even if the gift was 100. Without one, the gift itself is paid.
    const Value left = answer[gift.currency == "gold" ? "g" : "t"];
    if (isDonation(needsReceipt, answer))
        pay(left.isNone() ? gift : Price{gift.currency, balanceOf(gift.currency) - left.toInt64()});
}

} // namespace

Donation::Donation(Main& main, Setup given) : GroupScreen(main, "Donation"), setup(std::move(given))
{
    onClick(clip["btn_close"], &Donation::destroy);
    onClick(clip["btn_donate"], &Donation::onDonate);
    reloadWith(&Donation::finish);
    clip.gotoAndStop(setup.currency);
    clip["txt_owner"].setText(setup.owner + (isGold ? " gold" : " tokens"));
    clip["txt_fund"].setText(setup.fund.toInt64());
    clip["txt_own"].setText(balanceOf(setup.currency));
    clip["txt_amount"].allowCharacters("0-9");
}

void Donation::onDonate()
{
    const qint64 amount = clip["txt_amount"].text().toLongLong();
    // An empty field, or a number too long for 64 bits, is read as 0 and stops here too.
    if (amount < 1)
        return main.getNotice("Amount need to be more than 0");
    change(isGold ? setup.service.donateGolds(amount) : setup.service.donateTokens(amount),
           std::bind_front(bookDonation, Price{setup.currency, amount}, setup.needsReceipt), &Donation::onDonated);
}

void Donation::onDonated(const Value& answer)
{
    if (isDonation(setup.needsReceipt, answer))
        main.getNotice(isGold ? "Golds has been donated!" : "Tokens has been donated!");
    finish();
}

void Donation::finish()
{
    destroy();
    setup.changed();
}
