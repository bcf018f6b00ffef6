#pragma once

#include "app/Screen.h"

// Four rewards, each for so many justice badges.
class JusticeBadge : public Screen {
public:
    JusticeBadge(Main& main, Clip content);

private:
    void getEventData();
    void onFailure(const Value& reply);
    void onEventData(const Value& reply);
    void showOffers();
    void askToExchange(int index);
    void exchange(int requirement);
    void onExchanged(const Value& reply);

    const Clip panelMC;
    const Value rewards; // [{id, requirement}]
    int ownedMaterial = 0;
};
