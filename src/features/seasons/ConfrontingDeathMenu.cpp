/*
 * Drives an event with one boss page and a training page that sells skills. Starting the boss
 * hands control to the story, which needs only main, and closes this menu. A purchase goes from
 * the offer's row through a confirmation to the server, and its reply brings the training page up
 * again with fresh ownership. The rows of that page follow the order of the record's training
 * list, and the index of a row is passed through every step.
 */
#include "features/seasons/ConfrontingDeathMenu.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"
#include "features/seasons/ConfrontingDeath.h"

ConfrontingDeathMenu::ConfrontingDeathMenu(Main& main, Clip content)
    : SeasonMenu(main, std::move(content),
                 {.service = "ConfrontingDeathEvent2025",
                  .record = "confrontingdeath2025",
                  .rewardBackground = "halloween",
                  .energy = "bossDetailMc.energyMC",
                  .pages = {"bossDetailMc", "trainingMC"},
                  .closesIfRefused = true})
{
}

void ConfrontingDeathMenu::initUI()
{
    onClick(menuMC["btn_battle"], &ConfrontingDeathMenu::openBossDetail);
    onClick(menuMC["btn_rewardList"], &ConfrontingDeathMenu::openRewardList);
    onClick(menuMC["btn_training"], &ConfrontingDeathMenu::openTraining);
    onClick(menuMC["btn_leaderboard"], &ConfrontingDeathMenu::openLeaderboard);
    for (const Clip& page : {menuMC, bossDetailMc})
        onClick(page["btn_milestone"], &ConfrontingDeathMenu::openMilestone, Track{.title = "Milestone"});
    // The 0 is the boss to fight, the same one that openBossDetail shows with bosses.front().
    onClick(bossDetailMc["btn_start"], &ConfrontingDeathMenu::startBattle, 0);
}

// Only the training page is drawn anew, and only while it is visible; otherwise a reload would
// pull the player onto it.
void ConfrontingDeathMenu::reloadPages()
{
    if (trainingMC.isVisible())
        openTraining();
}

void ConfrontingDeathMenu::openBossDetail()
{
    // bosses.front() below needs at least one boss, so this check has to stay ahead of it.
    if (!hasBosses())
        return;
    bosses.front().showOn(bossDetailMc, icons);
    openPage(bossDetailMc);
}

// The battle kind is worked out before the menu goes, and the story receives it by value, so
// nothing in the run refers back to this menu.
void ConfrontingDeathMenu::onStartEventAmf(const SeasonBoss& boss, const Value& reply)
{
    beginConfrontingDeath(main, kindOf(boss, reply));
    destroy();
}

void ConfrontingDeathMenu::openTraining()
{
    // The art sets the number of rows: the loop ends at the first skill_N that isn't found. Rows
    // beyond the training list are hidden, so with three rows and two skills the third disappears.
    for (int index = 0; const Clip row = trainingMC.find("skill_" + QString::number(index)); ++index) {
        row.setVisible(index < training.size());
        if (row.isVisible())
            showOffer(row, index);
    }
    openPage(trainingMC);
}

// Both prices are shown, and each kind of account buys at its own.
void ConfrontingDeathMenu::showOffer(const Clip& row, int index)
{
    // The second skill replaces the first when it is learnt, so whoever has skill 1 no longer has
    // skill 0. Without the second test the first would be offered for sale again.
    const bool isOwned = Character.hasSkill(skillOf(index)) || (index == 0 && Character.hasSkill(skillOf(1)));
    row["txt_name"].setText(training[index]["name"].toString());
    icons.loadItemIcon(row["iconMC"], skillOf(index));
    setTagText(row["iconMC.ownedTxt"], isOwned ? "Owned" : "");
    for (const int account : {0, 1}) {
        // account is 0 for a free account and 1 for a premium one, and the same number picks the
        // price and the clips. A premium player who lacks the skill sees btn_buy_1 but neither
        // btn_buy_0 nor a "bought" text.
        const bool isOwnKind = account == int(Character.isPremium());
        row.numbered("price_", account).setText(training[index]["price"][account].toString());
        row.numbered("txt_bought_", account).setVisible(isOwnKind && isOwned);
        row.numbered("btn_buy_", account).setVisible(isOwnKind && !isOwned);
        onClick(row.numbered("btn_buy_", account), &ConfrontingDeathMenu::showConfirmationSkill, index);
    }
    row["btn_emblem"].setVisible(!Character.isPremium());
    onClick(row["btn_emblem"], &ConfrontingDeathMenu::openLink, "Panels.Recharge");
    trainingPreview.offer(row["btn_preview"], skillOf(index));
}

// The price is worked out once here and handed on to buyPackage, so the sum the player confirms is
// the sum that is paid.
void ConfrontingDeathMenu::showConfirmationSkill(int index)
{
    const Value offer = training[index];
    const Price price = Price::ofAccount(offer["price"]);
    confirm(QString("Confirm buying %1 for %2 tokens?").arg(offer["name"].toString(), QString::number(price.amount)) +
                whenUsable(skillOf(index)),
            &ConfrontingDeathMenu::buyPackage, index, price);
}

void ConfrontingDeathMenu::buyPackage(int index, const Price& price)
{
    // Any skill after the first names skillOf(0) as the one it replaces; the first passes an empty
    // name, as it replaces none.
    const Main::OnReply learn = learning(skillOf(index), index > 0 ? skillOf(0) : QString());
    change(method("buySkill"), asPlayer(index), paying(price, learn), &ConfrontingDeathMenu::buyResponse, index);
}

void ConfrontingDeathMenu::buyResponse(int index, const Value&)
{
    showGift(skillOf(index));
    // Drawing the page again turns the buy button of this row into its "bought" text, and marks
    // the first row as owned too after the second skill was bought.
    openTraining();
}
