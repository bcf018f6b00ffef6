#pragma once

#include "app/kit/MoneyRow.h"
#include "features/seasons/SeasonMenu.h"

// Two bosses on the main page, and a track of milestones for each side.
class YinYangMenu : public SeasonMenu {
public:
    YinYangMenu(Main& main, Clip content);

private:
    static constexpr int sides = 2;

    void initUI() override;
    void openBossDetail(int index);

    const Clip bossDetailMc = panelMC["bossDetailMc"];
    MoneyRow tokens{*this, {{"token", menuMC["tokenMC.tokenTxt"], menuMC["tokenMC.getMoreBtn"]}}};
    int selectedBoss = 0;
};
