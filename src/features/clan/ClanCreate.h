#pragma once

#include "features/groups/GroupScreen.h"

// For a player without a clan: the empty plot, on which one is founded, and the ways to the list and the shop.
class ClanCreate : public GroupScreen {
public:
    explicit ClanCreate(Main& main);

private:
    void onCreate();
    void enterClan();
    PendingCall getClanData(); // enters the clan, if there is one
    void openList();
};
