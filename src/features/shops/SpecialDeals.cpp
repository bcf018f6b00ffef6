/*
 * Fetches the deals, lists them four to a page and sells them for tokens. The reply goes through
 * onDeals to the paged list, which has showDeal fill each row; a press of buyBtn leads through
 * askToBuy and its confirmation to buy, and from there to onBought.
 */
#include "features/shops/SpecialDeals.h"

#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"

SpecialDeals::SpecialDeals(Main& main, Clip content) : Screen(main, std::move(content))
{
    failures.errorScreen = false;
    onClick(panelMC["closeBtn"], &SpecialDeals::destroy);
    deals.onRowClick("buyBtn", std::bind_front(&SpecialDeals::askToBuy, this));
    // One pane for each slot, in slot order, so that showDeal can find a row's pane by its place
    // on the page.
    for (const Clip& slot : numberedClips(panelMC, "item_", perPage))
        grids.emplace_back(*this, slot["scrollPaneHolder"]);
    const auto getDeals = [this] { return ask("SpecialDeals.getDeals", asPlayer(), &SpecialDeals::onDeals); };
    reloadWith(getDeals);
    reloadDaily();
    // orClose belongs to this opening request alone; reloadWith is given the request without it.
    getDeals().orClose();
}

void SpecialDeals::onDeals(const Value& reply)
{
    coverHub();
    // The current page is passed back in, so a reload doesn't send the player to the first one.
    deals.show(reply["deals"], deals.page());
}

void SpecialDeals::showDeal(const PagedList::Row& row)
{
    row.slot["nameTxt"].setText(row.entry["name"].toString());
    row.slot["endTxt"].setText(row.entry["end"].toString());
    row.slot["buyBtn.txt"].setText(row.entry["price"].toInt64());
    grids[size_t(row.place)].updateRewardPane(row.entry["items"].toStringList(),
                                              {.x = 125, .y = 140, .scroll_direction = Qt::Horizontal, .width = 365});
}

void SpecialDeals::askToBuy(const PagedList::Row& row)
{
    confirm("Are you sure that you want to buy " + row.entry["name"].toString() + " for " +
                QString::number(row.entry["price"].toInt64()) + " tokens?" + whenUsable(row.entry["items"]),
            &SpecialDeals::buy, row.entry);
}

void SpecialDeals::buy(const Value& deal)
{
    change("SpecialDeals.buy", asPlayer(deal["id"].toInt()), paying({"token", deal["price"].toInt64()}, grantRewards),
           &SpecialDeals::onBought)
        .withoutOverlay()
        .orLookAgain();
}

void SpecialDeals::onBought(const Value& reply)
{
    main.showMessage("You have successfully bought this package!");
    main.giveReward(Main::Gift::Got, reply["rewards"], "independence");
}
