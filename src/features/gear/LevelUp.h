#pragma once

#include "app/Screen.h"
#include "app/figures/OutfitManager.h"

// Celebrates a new level: the player's figure cheers, and the level, HP, CP and agility appear one after the other.
class LevelUp : public Screen {
public:
    explicit LevelUp(Main& main);

private:
    void cheer();
    void showStat(const QString& stat);
    void tellOfPoints();

    Clip figure;
    OutfitManager outfit;
};
