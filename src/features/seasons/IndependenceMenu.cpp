/*
 * Runs a season with a page of bosses, a detail page for the chosen one, and milestones counted
 * over all players. The boss list passes its index to the detail page, which keeps it in
 * selectedBoss for the start button. The shared milestones aren't in the season's record: their
 * page opens empty, asks the server, and is filled by the reply. Claiming one asks again, so
 * counts and claims are taken from the server each time.
 */
#include "features/seasons/IndependenceMenu.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"

IndependenceMenu::IndependenceMenu(Main& main, Clip content)
    : SeasonMenu(main, std::move(content),
                 {.service = "IndependenceEvent2025",
                  .record = "independence2025",
                  .rewardBackground = "independence",
                  .energy = "battleMC.energyMC",
                  .pages = {"battleMC", "bossDetailMC", "globalMilestoneMC"},
                  .unit = " Kills",
                  .progress = "You've killed %1 !"}),
      globalMilestones(*this, {.art = globalMilestoneMC, .unit = season.unit, .claiming = [this](int row) {
                                   onClaimGlobalBonusRequest(row);
                               }})
{
}

void IndependenceMenu::initUI()
{
    constexpr struct {
        const char *button, *caption, *screen;
    } links[]{{"spendingBtn", "Spending", "IndependenceSpending"},
              {"gachaBtn", "Gacha", "IndependenceGacha"},
              {"materialMarketBtn", "Material Market", "Panels.MaterialMarket"}};
    // These three differ only in button, caption and screen, so another link needs just a row in
    // the table.
    for (const auto& link : links)
        initButton(menuMC[link.button], &IndependenceMenu::openLink, link.caption, link.screen);
    initButton(menuMC["leaderboardBtn"], &IndependenceMenu::openLeaderboard, "Leaderboard");
    initButton(menuMC["battleBtn"], &IndependenceMenu::openBattleMenu, "Battle");
    initButton(menuMC["rewardListBtn"], &IndependenceMenu::openRewardList, "Reward List");
    initMilestoneButtons(menuMC);
    initMilestoneButtons(battleMC);
    // Reads selectedBoss when clicked, not now, so one handler serves whichever boss the detail
    // page shows.
    onClick(bossDetailMC["btn_start"], [this] { startBattle(selectedBoss); });
}

void IndependenceMenu::initMilestoneButtons(const Clip& page)
{
    initButton(page["milestoneBtn"], &IndependenceMenu::openMilestone, "Milestone", Track{});
    initButton(page["globalMilestoneBtn"], &IndependenceMenu::openGlobalMilestone, "Global Milestone");
}

// Does nothing unless the shared milestones are open, so neither a reload nor a late claim reply
// sends a request for a page the player has left.
void IndependenceMenu::reloadPages()
{
    if (globalMilestoneMC.isVisible())
        askForGlobalMilestones();
}

void IndependenceMenu::openBattleMenu()
{
    if (!hasBosses())
        return;
    // The index of the final boss, which is also the last button of the page. Only this one
    // depends on boss_unlocked: bosses 0 to 3 are open whenever they exist.
    constexpr int last = 4;
    for (int index = 0; index <= last; ++index) {
        const Clip button = battleMC.numbered("boss_", index);
        // With fewer than five bosses the spare buttons are hidden, and the loop skips them before
        // bosses[index] could run past the end.
        button.setVisible(index < std::ssize(bosses));
        if (!button.isVisible())
            continue;
        const bool isOpen = index < last || response["boss_unlocked"].toBool();
        button["txt"].setText(bosses[index].name);
        button["headMC.locked"].setVisible(!isOpen);
        // A locked boss keeps its name and shows the lock, but gets no click handler here.
        if (isOpen)
            initButton(button, &IndependenceMenu::openBossDetail, {}, index);
    }
    openPage(battleMC);
}

// One of the player's own comes along, behind the event's hero.
player::BattleKind IndependenceMenu::kindOf(const SeasonBoss& boss, const Value& reply) const
{
    player::BattleKind kind = SeasonMenu::kindOf(boss, reply);
    // mid(0, 1) takes the first recruit, or nothing from an empty list: with two recruits only the
    // first joins, and with none the hero comes alone.
    kind.company = QStringList{"npc_107"} + Character.character_recruit_ids.mid(0, 1);
    return kind;
}

void IndependenceMenu::openBossDetail(int index)
{
    // Has to be set each time the page is filled, as the start button fights whatever this holds.
    selectedBoss = index;
    bosses[index].showOn(bossDetailMC, icons);
    bossDetailMC["placeMC"].gotoAndStop(frameOfIndex(index));
    icons.loadIconSWF("enemy", bosses[index].id(), bossDetailMC["bossHolder"], "StaticFullBody");
    openPage(bossDetailMC);
}

// Its rows come with the reply.
void IndependenceMenu::openGlobalMilestone()
{
    // Clears the rows of an earlier visit, and the "?" stands in for the total, so old figures
    // aren't taken for current ones while the request is under way.
    globalMilestones.fill({});
    showTotalKills("?");
    globalMilestoneMC["txt_notice"].setText(response["global_milestone"].toString());
    openPage(globalMilestoneMC);
    askForGlobalMilestones();
}

void IndependenceMenu::showTotalKills(const QString& count) const
{
    globalMilestoneMC["txt_draws"].setText("Total Kills: " + count + " times !");
}

void IndependenceMenu::askForGlobalMilestones()
{
    ask(method("getGlobalBonusRewards"), asPlayer(), &IndependenceMenu::openGlobalMilestoneRewards);
}

void IndependenceMenu::openGlobalMilestoneRewards(const Value& reply)
{
    showTotalKills(reply["global"].toString());
    std::vector<Milestone> rows;
    // Each item is a pair of requirement and reward, in that order, and goes into Milestone the
    // other way round: [500, reward] becomes {reward, 500}. fillRewards takes and gives a list,
    // hence the list of one and first().
    for (const Value& item : reply["items"])
        rows.push_back({Character.fillRewards({item[1].toString()}).first(), item[0].toInt64()});
    globalMilestones.fill(std::move(rows));
    // Comes after fill, since the progress and claims belong to the rows just put in.
    globalMilestones.showProgress(reply["global"].toInt64(), reply["claims"]);
}

// The row's number is what the server gets, so rows have to keep the order of its reply. Going on
// with reloadPages, not with the request itself, adds the check that the page is still open.
void IndependenceMenu::onClaimGlobalBonusRequest(int row)
{
    change(method("claimGlobalBonusRewards"), asPlayer(row), claiming(main, season.rewardBackground),
           &IndependenceMenu::reloadPages)
        .withoutOverlay();
}
