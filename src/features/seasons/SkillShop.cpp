/*
 * Sells the skills listed as training in a season's record. showOffers draws a row for each skill
 * and showPrices decides whether it is owned and which button applies. A purchase runs from
 * askToBuy through the player's confirmation to buySkill, which makes the call and shows the gift.
 * The row number links it all: it picks the art, the skill, the price and the server's argument.
 */
#include "features/seasons/SkillShop.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"

SkillShop::SkillShop(Main& main, Clip content, Season given)
    : Screen(main, std::move(content)), season(std::move(given)), training(GameData.get(season.record)["training"])
{
    failures.errorScreen = false;
    onClick(panelMC["btnClose"], &SkillShop::destroy);
    // Drawing reads only the game data and the character, so a reload can repeat it without a call
    // to the server.
    reloadWith(&SkillShop::showOffers);
    showOffers();
}

Price SkillShop::priceOf(int row) const
{
    return Price::ofAccount(training[row]["price"]);
}

void SkillShop::showOffers()
{
    // The art sets the number of rows: counting stops at the first missing Item_, and rows without
    // a skill are hidden.
    for (int row = 0; const Clip art = panelMC.find("contentMC.Item_" + QString::number(row)); ++row) {
        art.setVisible(row < training.size());
        if (!art.isVisible())
            continue;
        art["skillName"].setText(training[row]["name"].toString());
        icons.loadItemIcon(art["iconMC"], skillAt(row));
        showPrices(art, row);
    }
}

// Both prices are shown, but only the account's own has a button.
void SkillShop::showPrices(const Clip& art, int row)
{
    // With secondCountsForFirst, holding the skill of row 1 ticks row 0 too, even if the skill of
    // row 0 is no longer held.
    const bool isOwned =
        Character.hasSkill(skillAt(row)) || (season.secondCountsForFirst && Character.hasSkill(skillAt(1)));
    art["tick"].setVisible(isOwned);
    const Clip prices = art["skill"];
    // Rows from purchasable on are for show: with a value of 1, row 0 has prices and row 1 has
    // none.
    prices.setVisible(row < season.purchasable);
    for (const int account : {0, 1}) {
        // Accounts count from 0 and the art from 1, so a premium account, number 1, has its price
        // in price_2 and its button in buyBtn_2.
        prices.numbered("price_", account + 1).setText(training[row]["price"][account].toString());
        const Clip button = prices.numbered("buyBtn_", account + 1)["buyBtn"];
        button.setVisible(!isOwned && Character.isPremium() == (account == 1));
        initButton(button, &SkillShop::askToBuy, "Buy", row);
    }
    prices["getEmblemBtn"].setVisible(!Character.isPremium());
    initButton(
        prices["getEmblemBtn"], [this] { main.loadPanel("Panels.Recharge"); }, "GET EMBLEM");
}

void SkillShop::askToBuy(int row)
{
    // The price is taken once and passed on, so the amount in the question is the amount that is
    // paid.
    const Price price = priceOf(row);
    confirm(season.question.arg(training[row]["name"].toString(), QString::number(price.amount)) +
                whenUsable(skillAt(row)),
            &SkillShop::buySkill, row, price);
}

void SkillShop::buySkill(int row, const Price& price)
{
    // The server is told the row only where there is a choice; with one skill for sale the call
    // has no row. For rows after the first, learning is also given the skill of row 0.
    change(season.service + ".buySkill", season.purchasable > 1 ? asPlayer(row) : asPlayer(),
           paying(price, learning(skillAt(row), row > 0 ? skillAt(0) : QString())),
           [this, row] { main.giveReward(Main::Gift::Got, skillAt(row), season.background); });
}
