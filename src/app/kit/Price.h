// What things cost. A currency is "gold", "token" (or "tokens"), "prestige", "pvp", "merit", "tp" or "ss", which are
// also the labels of a currency's picture, or the id of a material, an essential or a consumable.
#pragma once

#include "app/Main.h"

qint64 balanceOf(const QString& currency);

struct Price {
    QString currency;
    qint64 amount = 0;

    static Price parse(const QString& text);   // "gold_500", "token_50", "material_69:3"
    static Price ofAccount(const Value& pair); // in tokens: [for a free account, for a premium one]

    Price operator*(qint64 count) const { return {currency, amount * count}; }
    bool operator==(const Price&) const = default;
    bool isAffordable() const { return balanceOf(currency) >= amount; }
};

// The server has charged it already: this keeps the player's state in step.
void pay(const Price& price);

// The `apply` of a purchase. It pays, and then adds what was bought: a reward list ("item_01:5"), or whatever `grant`
// makes of the reply.
Main::OnReply paying(const Price& price, Main::OnReply grant = {});
Main::OnReply buying(const QString& rewards, const Price& price);
