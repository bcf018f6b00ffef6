/*
 * Leafs through a season's bosses on one shared sheet, with currentPage as the only state of the
 * paging. Opening the sheet or turning a page ends in updateBossDetail, which refills it from the
 * current boss and then lets the menu's own showStanding add locks or kills. The menus supply
 * their names, their pages and, in initUI, their buttons. Since initUI runs only after the first
 * server reply has been stored, showStanding can read response.
 */
#include "features/seasons/PagedSeasons.h"

PagedSeason::PagedSeason(Main& main, Clip content, Season season)
    : SeasonMenu(main, std::move(content), std::move(season))
{
    onClick(bossDetailMc["btn_prev"], &PagedSeason::changePage, -1);
    onClick(bossDetailMc["btn_next"], &PagedSeason::changePage, 1);
    // Pages count from 1 and bosses from 0, so page 3 starts the battle against bosses[2].
    onClick(bossDetailMc["btn_start"], [this] { startBattle(currentPage - 1); });
}

void PagedSeason::openBossDetail()
{
    if (!hasBosses())
        return;
    updateBossDetail();
    openPage(bossDetailMc);
}

void PagedSeason::changePage(int by)
{
    // With five bosses, next on page 5 gives 6 and is held at 5, so the same page is drawn again.
    // The bounds need at least one boss, which openBossDetail makes sure of before the sheet and
    // its arrows come into view.
    currentPage = std::clamp(currentPage + by, 1, int(bosses.size()));
    updateBossDetail();
}

void PagedSeason::updateBossDetail()
{
    const SeasonBoss& boss = bosses[currentPage - 1];
    boss.showOn(bossDetailMc, icons);
    bossDetailMc["enemyMC"].gotoAndStop(currentPage);
    bossDetailMc["txt_page"].setText(QString("%1/%2").arg(currentPage).arg(bosses.size()));
    showStanding(boss);
}

HalloweenMenu::HalloweenMenu(Main& main, Clip content)
    : PagedSeason(main, std::move(content),
                  {.service = "HalloweenEvent2025",
                   .record = "halloween2025",
                   .rewardBackground = "halloween",
                   .energy = "bossDetailMc.energyMC",
                   .pages = {"bossDetailMc", "rulesMC"}})
{
}

void HalloweenMenu::initUI()
{
    onClick(menuMC["btn_battle"], [this] {
        // Every entry from the menu begins at the first boss. SummerMenu leaves currentPage alone,
        // so its sheet reopens where the player left it.
        currentPage = 1;
        openBossDetail();
    });
    onClick(menuMC["btn_rewardList"], &HalloweenMenu::openRewardList);
    onClick(menuMC["btn_gacha"], &HalloweenMenu::openLink, "HalloweenGacha");
    onClick(menuMC["btn_training"], &HalloweenMenu::openLink, "HalloweenTraining");
    onClick(menuMC["btn_materialmarket"], &HalloweenMenu::openLink, "Panels.MaterialMarket");
    // A number of 0 is still a number: the request then names track 0, whereas a Track without one
    // sends no number at all.
    onClick(bossDetailMc["btn_milestone"], &HalloweenMenu::openMilestone,
            Track{.title = "Halloween Milestone", .number = 0});
    onClick(bossDetailMc["btn_rules"], &HalloweenMenu::openPage, panelMC["rulesMC"]);
}

void HalloweenMenu::showStanding(const SeasonBoss& boss)
{
    constexpr int finalBoss = 5;
    // The lock belongs to page 5 alone. It goes as soon as a newer reply in response has
    // final_boss_unlocked set and the page is drawn again.
    bossDetailMc["locked"].setVisible(currentPage == finalBoss && !response["final_boss_unlocked"].toBool());
    bossDetailMc["txt_kills"].setText(QString::number(response["kill_counts"][boss.id()].toInt()) + "/25 Kills");
}

SummerMenu::SummerMenu(Main& main, Clip content)
    : PagedSeason(main, std::move(content),
                  {.service = "SummerEvent2025",
                   .record = "summer2025",
                   .rewardBackground = "winter",
                   .energy = "bossDetailMc.energyMC",
                   .pages = {"bossDetailMc", "tutorialMC"}})
{
}

void SummerMenu::initUI()
{
    initButton(menuMC["btn_battle"], &SummerMenu::openBossDetail, "Battle");
    initButton(menuMC["btn_rewardList"], &SummerMenu::openRewardList, "Reward List");
    initButton(menuMC["btn_milestone"], &SummerMenu::openMilestone, "Milestone", Track{});
    initButton(menuMC["btn_gacha"], &SummerMenu::openLink, "Gacha", "SummerGacha");
    initButton(menuMC["btn_training"], &SummerMenu::openLink, "Training", "SummerTraining");
    onClick(menuMC["btn_help"], &SummerMenu::openPage, panelMC["tutorialMC"]);
}

void SummerMenu::showStanding(const SeasonBoss& boss)
{
    // The server's key is the whole group and not just the boss: ids "a" and "b" are looked up as
    // "a,b", so their order matters.
    const bool isOpen = response["bosses"][boss.ids.join(',')].toBool();
    bossDetailMc["unlocked"].setVisible(isOpen);
    bossDetailMc["locked"].setVisible(!isOpen);
}
