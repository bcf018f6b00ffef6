/*
 * Joins a PagedList of four slots to a row that shows the tokens. The list calls showDeal for its
 * rows, and that fills the slot's pane in grids.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/RewardScrollPane.h"
#include "app/kit/lists/PagedList.h"

#include <deque>

// The bundles that the server lists, each bought whole for tokens.
class SpecialDeals : public Screen {
public:
    SpecialDeals(Main& main, Clip content);

private:
    static constexpr int perPage = 4;

    void onDeals(const Value& reply);
    void showDeal(const PagedList::Row& row);
    void askToBuy(const PagedList::Row& row);
    void buy(const Value& deal);
    void onBought(const Value& reply);

    const Clip panelMC = clip["panelMC"];
    MoneyRow money{*this, {{"token", panelMC["tokenMc.tokenTxt"], panelMC["tokenMc.plusTokens"]}}};
    // A deque, because emplace_back leaves the panes already made at their addresses and doesn't
    // need them to be movable.
    std::deque<RewardScrollPane> grids;
    // Declared after panelMC, which its initialiser reads: members are initialised in order of
    // declaration.
    PagedList deals{*this,
                    {.slots = numberedClips(panelMC, "item_", perPage),
                     .controls = {.art = panelMC, .previous = "btnPrevPage", .next = "btnNextPage", .page = "pageTxt"},
                     .show = std::bind_front(&SpecialDeals::showDeal, this)}};
};
