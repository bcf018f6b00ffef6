#pragma once

#include "app/kit/MoneyRow.h"

// Rice balls for a clan's stamina, in three bundles. They are bought from the clan's web service, which the clan's
// screens have logged in to.
class OnigiriPackages : public Screen {
public:
    explicit OnigiriPackages(Main& main);

private:
    void select(int bundle); // -1 for none
    void askToBuy();
    void buy(int bundle);
    void onAnswer(const Value& answer);

    MoneyRow money{*this, {{"token", clip["info_mc.tokenTxt"]}, {"material_69", clip["info_mc.onigiriTxt"]}}};
    int selected = -1;
};

// The same stall for a player who comes from the village: it logs in by itself, for as long as it stands.
class FoodBundles : public OnigiriPackages {
public:
    explicit FoodBundles(Main& main);

private:
    void onLogIn(const Value& answer);
    void onDestroy() override;

    Main::Hold overlay = main.holdLoading();
};
