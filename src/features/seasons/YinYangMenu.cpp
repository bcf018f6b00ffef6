/*
 * Fills a season's menu with its enemies and connects the buttons to boss details, milestone
 * tracks, rewards and linked panels. A click on an enemy runs openBossDetail, which keeps the
 * index in selectedBoss and fills the detail page; the start button there reads that index back.
 */
#include "features/seasons/YinYangMenu.h"

YinYangMenu::YinYangMenu(Main& main, Clip content)
    : SeasonMenu(main, std::move(content),
                 {.service = "YinYangEvent",
                  .record = "yinyang2025",
                  .rewardBackground = "winter",
                  .energy = "menuMC.energyMC",
                  .pages = {"bossDetailMc"}})
{
    menuMC["txt_title"].setText("Yin & Yang");
    for (int index = 0; index < sides; ++index) {
        const Clip enemy = menuMC.numbered("enemy", index);
        // With fewer bosses than sides, the surplus enemy is hidden and its name isn't looked up,
        // since bosses has no entry there: with one boss, index 1 is left out.
        enemy.setVisible(index < std::ssize(bosses));
        if (enemy.isVisible())
            enemy["txt"].setText(bosses[index].name);
    }
}

void YinYangMenu::initUI()
{
    for (int index = 0; index < sides; ++index)
        initButton(menuMC.numbered("enemy", index), &YinYangMenu::openBossDetail, {}, index);
    onClick(menuMC["milestoneYinBtn"], &YinYangMenu::openMilestone,
            Track{.rows = "milestone_battle_yin", .title = "Yin Milestone", .number = 0, .isOneOfSeveral = true});
    onClick(menuMC["milestoneYangBtn"], &YinYangMenu::openMilestone,
            Track{.rows = "milestone_battle_yang", .title = "Yang Milestone", .number = 1, .isOneOfSeveral = true});
    onClick(menuMC["rewardListBtn"], &YinYangMenu::openRewardList);
    onClick(menuMC["trainingBtn"], &YinYangMenu::openLink, "YinYangTraining");
    onClick(menuMC["materialMarketBtn"], &YinYangMenu::openLink, "Panels.MaterialMarket");
    // The boss is read at the click. Bound at this point, like the index above, it would stay at 0
    // whichever enemy was opened.
    onClick(bossDetailMc["btn_start"], [this] { startBattle(selectedBoss); });
}

void YinYangMenu::openBossDetail(int index)
{
    selectedBoss = index;
    bosses[index].showOn(bossDetailMc, icons);
    bossDetailMc["placeMC"].gotoAndStop(frameOfIndex(index));
    icons.loadIconSWF("enemy", bosses[index].id(), bossDetailMc["bossHolder"], "StaticFullBody");
    openPage(bossDetailMc);
}
