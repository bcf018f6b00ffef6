#pragma once

#include "features/encyclopedia/FighterBrowser.h"
#include "features/encyclopedia/TestBattleOptions.h"

// The book of enemies, from which up to three can be called out for a battle that pays nothing.
class Encyclopedia_Enemy : public FighterBrowser {
public:
    explicit Encyclopedia_Enemy(Main& main);

private:
    void onSelected(const PagedList::Row&) override { panelMC["btn_plus"].show(); }
    void onDeselected() override;
    void addEnemy();
    void resetEnemy();
    void updateBattlePrep();
    void updateBackgroundHolder();
    void startBattle();

    const std::vector<Clip> queueSlots = numberedClips(panelMC, "enemy_", 3);
    QStringList battleEnemyId;
    TestBattleOptions options{*this, clip["optionMC"], [this] { updateBackgroundHolder(); }};
};
