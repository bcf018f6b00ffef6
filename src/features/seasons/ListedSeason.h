#pragma once

#include "app/kit/MoneyRow.h"
#include "features/seasons/SeasonMenu.h"

// A season that shows its bosses side by side; the sheet of the chosen one opens over them.
class ListedSeason : public SeasonMenu {
protected:
    ListedSeason(Main& main, Clip content, Season season);

    void initUI() override;

private:
    void openBossUI();
    void openBossDetail(int index);

    const Clip bossDetailMc = panelMC["bossDetailMc"], sheet = bossDetailMc["content"];
    MoneyRow tokens{*this, {{"token", sheet["tokenTxt"]}}};
    int selectedBoss = 0;
};
