// What a shop says about the things on its shelves.
#pragma once

#include "app/kit/Price.h"

struct PriceKind {
    const char* currency;
    const char* field; // of the ware's record
    const char* button;
};

// In the order in which they win.
inline constexpr PriceKind priceKinds[]{
    {"merit", "item_price_merit", "btn_buy_merit"}, {"prestige", "item_price_prestige", "btn_buy_prestige"},
    {"pvp", "item_price_pvp", "btn_buy_pvp"},       {"token", "item_price_tokens", "btn_buy_token"},
    {"gold", "item_price_gold", "btn_buy_gold"},
};

Value wareRecord(const QString& id); // an item's record, or a skill's in the same shape
Price priceOf(const Value& ware);    // without a currency if it can't be bought
QString shelfTooltip(const QString& id);
