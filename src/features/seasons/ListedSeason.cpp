/*
 * Gives seasons a common boss page: a list of enemies, with a sheet over it for the chosen one.
 * Clicking an entry fills the sheet and stores its index in selectedBoss, which the start button
 * reads. Derived menus that override initUI have to call this one to keep these buttons.
 */
#include "features/seasons/ListedSeason.h"

// The settings shared by these seasons are added before the base class receives them. The boss
// page is appended, so the pages a derived season lists come first.
ListedSeason::ListedSeason(Main& main, Clip content, Season season)
    : SeasonMenu(main, std::move(content), [&] {
          season.energy = "bossDetailMc.content.energyMC";
          season.pages << "bossDetailMc";
          season.closesToMainPage = true;
          return season;
      }())
{
}

void ListedSeason::initUI()
{
    onClick(menuMC["btn_battle"], &ListedSeason::openBossUI);
    onClick(menuMC["btn_rewardList"], &ListedSeason::openRewardList);
    onClick(menuMC["btn_materialmarket"], &ListedSeason::openLink, "Panels.MaterialMarket");
    for (const Clip& page : {menuMC, bossDetailMc})
        onClick(page.find("btn_milestone"), &ListedSeason::openMilestone, Track{});

    // Entries without a boss are hidden and skipped, so bosses[index] stays within the list.
    for (int index = 0; const Clip entry = bossDetailMc.find("enemy_" + QString::number(index)); ++index) {
        entry.setVisible(index < std::ssize(bosses));
        if (!entry.isVisible())
            continue;
        entry["enemyMC"].gotoAndStop(frameOfIndex(index));
        entry["txt_name"].setText(bosses[index].name);
        onClick(entry, &ListedSeason::openBossDetail, index);
    }
    onClick(sheet["btn_close"], [this] { sheet.hide(); });
    onClick(sheet["btn_start"], [this] { startBattle(selectedBoss); });
}

void ListedSeason::openBossUI()
{
    // Hidden first, so the list doesn't open with the sheet of an earlier choice over it.
    sheet.hide();
    if (hasBosses())
        openPage(bossDetailMc);
}

void ListedSeason::openBossDetail(int index)
{
    selectedBoss = index;
    bosses[index].showOn(sheet, icons);
    sheet["enemyMC"].gotoAndStop(frameOfIndex(index));
    sheet.show();
}
