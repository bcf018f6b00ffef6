#pragma once

#include "app/kit/lists/PagedList.h"
#include "multiplayer/battle/BattleAnimationEvent.h"

// The roll of consumables that a battle opens over itself. One of them can be used in place of an action.
class Battle_UI_Gear : public Screen {
public:
    explicit Battle_UI_Gear(Main& main);

    // For a live battle between players, whose own server takes the item: hears of it as "item_use".
    BattleAnimationEvent::Listener onItemUse;

private:
    void showItem(const PagedList::Row& row);
    void useItem(const QString& itemId);
    void askServer(const QString& itemId, const std::function<void(bool accepted)>& answerBattle);

    PagedList items;
};
