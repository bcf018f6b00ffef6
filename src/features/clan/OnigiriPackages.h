#pragma once

#include "app/kit/MoneyRow.h"
#include "features/groups/GroupScreen.h"

// Rice balls for a clan's stamina, in three bundles. They are bought from the clan's web service, which the clan's
// screens have logged in to.
class OnigiriPackages : public GroupScreen {
public:
    explicit OnigiriPackages(Main& main);

private:
    void select(int bundle); // -1 for none
    void askToBuy();
    void buy(int bundle);
    void onBought(const Value& reply);

    MoneyRow money{*this, {{"token", clip["info_mc.tokenTxt"]}, {"material_69", clip["info_mc.onigiriTxt"]}}};
    int selected = -1;
};
