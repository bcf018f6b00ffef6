#pragma once

#include "app/Screen.h"
#include "app/figures/OutfitManager.h"

#include <list>

// For testers: asks the server for items, a level or the premium mark, and shows the outfits that the season's clan
// war and arena will give. No button leads here.
class DeveloperTools : public Screen {
public:
    explicit DeveloperTools(Main& main);

private:
    void addItems();
    void setCharInfo();
    void toggleEmblem();

    void showClanRewards();
    void showArenaRewards();
    void showPreview(const Clip& preview, bool shown);
    void dress(const Clip& figure, const Value& outfit, int gender);

    std::list<OutfitManager> dressers;
};
