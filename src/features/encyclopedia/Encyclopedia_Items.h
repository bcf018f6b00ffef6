#pragma once

#include "app/kit/TryOnFigure.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/encyclopedia/GrantGesture.h"

// The book of things, kind by kind, with a figure of the player that tries on whatever can be worn.
class Encyclopedia_Items : public Screen {
public:
    explicit Encyclopedia_Items(Main& main);

private:
    void changeCategory(int tab);
    void loadItem(const PagedList::Row& row);
    void grantItemRequest(const QString& id);

    TryOnFigure doll{*this, clip["char_mc"]};
    PagedList items;
    Tabs tabs;
    GrantGesture gesture{*this, "Do you want to claim this item?", [this](const QString& id) { grantItemRequest(id); }};
};
