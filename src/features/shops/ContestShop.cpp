/*
 * Sells the entries of a design contest, whose ids are written out here while names and prices
 * come from the library. Choosing a tab puts the list from waresOf into the pages, and showEntry
 * draws each row. A click on a price leads through askToBuy and buy to onBought, which announces
 * the purchase and draws the rows again.
 */
#include "features/shops/ContestShop.h"

#include "Storage/Library.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

namespace {

// The winners stand before the twelve other entries.
QStringList contestEntries(const QString& prefix, QList<int> numbers, int firstOther)
{
    // The weapons come to 5 winners and the numbers 2051 to 2062, which makes 17 entries, or four
    // pages of five slots.
    for (int other = 0; other < 12; ++other)
        numbers << firstOther + other;
    QStringList ids;
    for (const int number : numbers)
        ids << prefix + QString::number(number);
    return ids;
}

Price contestPriceOf(const Value& item)
{
    const qint64 gold = item["item_price_gold"].toInt64();
    // Gold comes first: an item with both prices is sold for gold, and tokens count only where the
    // gold price is 0 or missing.
    return gold > 0 ? Price{"gold", gold} : Price{"token", item["item_price_tokens"].toInt64()};
}

} // namespace

QStringList ContestShop::waresOf(int tab)
{
    return tab == 0 ? contestEntries("wpn_", {2078, 2077, 2079, 2080, 2081}, 2051)
                    : contestEntries("back_", {2075, 2076, 2078, 2077}, 2055);
}

ContestShop::ContestShop(Main& main, Clip content) : Screen(main, std::move(content))
{
    coverHub();
    onClick(panelMC["closeBtn"], &ContestShop::destroy);
    onClick(panelMC["getMoreBtn1"], [&main] { main.loadExternalSwfPanel("Headquarter"); });
    for (const char* button : {"goldMC.goldBuy", "tokenMC.tokenBuy"})
        entries.onRowClick(button, std::bind_front(&ContestShop::askToBuy, this));
    reloadWith([this] { entries.refresh(); });
    tabs.choose(0);
}

void ContestShop::showEntry(const PagedList::Row& row)
{
    const QString id = row.entry.toString();
    const Value item = Library.getItemInfo(id);
    const Price price = contestPriceOf(item);
    row.slot["itemName"].setText(item["item_name"].toString());
    icons.loadItemIcon(row.slot["rewardIcon.iconHolder"], id, "icon");
    setTagText(row.slot["ownedTxt"], ownedLabel(id));
    // The clip names are built from the currency, so gold leads to goldMC and the goldTxt within
    // it.
    for (const QString currency : {"gold", "token"}) {
        row.slot[currency + "MC"].setVisible(currency == price.currency);
        row.slot[currency + "MC"][currency + "Txt"].setText(price.amount);
    }
}

void ContestShop::askToBuy(const PagedList::Row& row)
{
    const Value item = Library.getItemInfo(row.entry.toString());
    const Price price = contestPriceOf(item);
    // The price is bound to the question, so buy books the same amount that the player has agreed
    // to.
    confirm("Are you sure that you want to buy " + item["item_name"].toString() + " for " +
                QString::number(price.amount) + (price.currency == "gold" ? " Gold" : " Token") + whenUsable(row.entry),
            &ContestShop::buy, row.entry.toString(), price);
}

void ContestShop::buy(const QString& id, const Price& price)
{
    change("PackageEvent.buyDesignContest", asPlayer(id), buying(id, price), &ContestShop::onBought, id)
        .withoutOverlay();
}

void ContestShop::onBought(const QString& id, const Value& reply)
{
    main.showMessage(reply["result"].toString());
    main.giveReward(Main::Gift::Got, id);
    // Redraws the rows so that their labels count the new item.
    entries.refresh();
}
