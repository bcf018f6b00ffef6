#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/PagedList.h"

// The forge: three recipes a page, each a better weapon for an old one. The server alone says what is lacking.
class Blacksmith : public Screen {
public:
    explicit Blacksmith(Main& main);

private:
    std::vector<MoneyRow::Balance> balances() const;
    void showRecipes();
    void showRecipe(const PagedList::Row& row);
    void explain(int place, bool isForged, const Clip& icon);
    void forgeItem(const QString& weapon, const QString& currency);
    void onForged(const Value& reply);
    void onForgeFailed(const Value& reply);

    const Clip panel;
    MoneyRow money;
    PagedList recipes;
};
