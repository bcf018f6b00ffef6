/*
 * Shows the mysterious market's current offer and sells from it. Each reply to getPackageData
 * replaces `offer`, from which the chain, the prices and the questions are then read, and starts a
 * countdown that asks again when it runs out. Purchases and refreshes are confirmed first and go
 * to the server with their price. A purchase redraws the stored offer, while a refresh fetches a
 * new one. The list of all packages is a separate request with its own pages.
 */
#include "features/shops/LimitedStore.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"
#include "platform/display/QuickTaps.h"

namespace {

// For one entry, for two, three and four.
const QStringList chainLayouts{"leftone", "twoboxupdateleft", "threeboxupdateleft", "fourboxupdateleft"};
// Positions in an entry's "prices" list. The art counts from 1, so premiumPrice, 1, belongs to
// price_2 and buyBtn_2.
constexpr int freePrice = 0, premiumPrice = 1;

QString nameOfLink(const QString& skill)
{
    return SkillLibrary.getSkillInfo(skill)["skill_name"].toString();
}

} // namespace

LimitedStore::LimitedStore(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(panel["closeBtn"], &LimitedStore::destroy);
    onClick(panel["btn_skill_list"], &LimitedStore::getAllPackages);
    onClick(panel["btn_refresh"], &LimitedStore::askToRefresh);
    onClick(listMC["btn_close"], [this] { listMC.hide(); });
    // Nothing of the offer shows until the first reply has come and showOffer() picks a layout.
    for (const QString& name : chainLayouts + QStringList{"notopen", "listMC"})
        panel[name].hide();
    reloadWith(&LimitedStore::getPackageData);
    getPackageData();
}

void LimitedStore::getPackageData()
{
    ask("MysteriousMarket.getPackageData", asPlayer(), &LimitedStore::onPackageData).orClose();
}

void LimitedStore::onPackageData(const Value& reply)
{
    // Stored before anything is drawn, because showOffer(), skillAt() and both questions read the
    // offer from this member.
    offer = reply;
    standFor(panel, Value::list({offer["items"], offer["refresh_cost"]}));
    panel["emblemleftTxt"].setText("Emblem " + offer["discounts"].toString() + "% OFF");
    panel["txt_refresh_count"].setText("Refresh x" + offer["refresh_count"].toString());
    // Stopped even if the new offer has no end time, or the countdown of the offer before would go
    // on.
    countdown.stop();
    // This has a request of its own, since getPackageData() would close the screen if the call
    // failed.
    const auto lookAgain = [this] {
        ask("MysteriousMarket.getPackageData", asPlayer(), &LimitedStore::onPackageData).unseen();
    };
    if (!offer["end_time"].isNone())
        countdown.start(Deadline(offer["end_time"].toInt64()), std::bind_front(&LimitedStore::showTimeLeft, this),
                        lookAgain);
    showOffer();
}

void LimitedStore::showOffer()
{
    // Entries beyond the fourth are not drawn. Three entries show "threeboxupdateleft" and hide
    // the other layouts; none at all hides all four and shows "notopen".
    const int count = std::min(offer["items"].size(), int(chainLayouts.size()));
    for (int size = 1; size <= chainLayouts.size(); ++size)
        panel[chainLayouts[size - 1]].setVisible(size == count);
    for (int index = 0; index < count; ++index)
        showEntry(panel[chainLayouts[count - 1]].numbered("Item_", index), index);
    panel["notopen"].setVisible(count == 0);
}

void LimitedStore::showEntry(const Clip& art, int index)
{
    const QString skill = skillAt(index);
    const bool isOwned = Character.hasSkill(skill);
    // A skill can be bought once the one before it is known. With the first learnt and the second
    // not, the second has a working button and the third a disabled one.
    const bool isNext = index == 0 || Character.hasSkill(skillAt(index - 1));
    icons.loadItemIcon(art["Icon_0"], skill);
    art["skillName"].setText(nameOfLink(skill));
    showLevel(art.find("levelTxt"), SkillLibrary.getSkillInfo(skill)["skill_level"], whenUsable(skill).isEmpty());
    art["tick"].setVisible(isOwned);

    for (const int price : {freePrice, premiumPrice}) {
        art["skill"].numbered("price_", price + 1).setText(offer["items"][index]["prices"][price].toString());
        const Clip button = art["skill"].numbered("buyBtn_", price + 1);
        // Both prices are written, but at most one button shows: buyBtn_1 for a free account,
        // buyBtn_2 for a premium one, and neither for a skill already known.
        button.setVisible(!isOwned && Character.isPremium() == (price == premiumPrice));
        if (isNext)
            initButton(button, &LimitedStore::askToBuy, "Buy", index, price);
        else
            initButtonDisable(button, "Buy");
    }
    art["skill.getEmblemBtn"].setVisible(!Character.isPremium());
    initButton(
        art["skill.getEmblemBtn"], [this] { main.loadPanel("Panels.Recharge"); }, "GET EMBLEM");
}

void LimitedStore::showTimeLeft(const Countdown::TimeLeft& left)
{
    panel["leftdayTxt"].setText(left.days);
    panel["lefthourTxt"].setText(left.hours);
    panel["leftminTxt"].setText(left.minutes);
}

void LimitedStore::askToBuy(int index, int priceIndex)
{
    // The first skill has no predecessor and passes an empty name instead.
    const QString skill = skillAt(index), predecessor = index > 0 ? skillAt(index - 1) : QString();
    // The price in the question travels on to buyPackage(), so the player pays the amount that was
    // confirmed even if a new offer has arrived in between.
    const Price price{"token", offer["items"][index]["prices"][priceIndex].toInt64()};
    confirm("Confirm buying " + nameOfLink(skill) + " for " + QString::number(price.amount) + " Tokens ?" +
                whenUsable(skill),
            &LimitedStore::buyPackage, skill, predecessor, price);
}

void LimitedStore::buyPackage(const QString& skill, const QString& predecessor, const Price& price)
{
    const auto learn = learning(skill, predecessor);
    change("MysteriousMarket.buyPackage", asPlayer(skill), paying(price, learn),
           [this, skill] {
               main.giveReward(Main::Gift::Got, skill);
               // No new request is needed: the stored offer is drawn again with the skills as they
               // are now, which opens the next link.
               showOffer();
           })
        .withoutOverlay()
        .orLookAgain();
}

void LimitedStore::askToRefresh()
{
    const Price cost{"token", offer["refresh_cost"].toInt64()};
    confirm(QString("Are you sure that you want to refresh the skill for %1 tokens?").arg(cost.amount),
            &LimitedStore::refreshPackage, cost);
}

void LimitedStore::refreshPackage(const Price& cost)
{
    change("MysteriousMarket.refreshPackage", asPlayer(), paying(cost), [this] {
        main.showMessage("Store refreshed");
        // The reply to the refresh isn't used for the display. The new chain and its end time come
        // from this second request.
        getPackageData();
    }).otherwise(&LimitedStore::tellInAToast);
}

void LimitedStore::getAllPackages()
{
    ask("MysteriousMarket.getAllPackagesList", asPlayer(), &LimitedStore::showAllPackages)
        .otherwise(&LimitedStore::tellInAToast);
}

void LimitedStore::showAllPackages(const Value& reply)
{
    const Value all = reply["packages"];
    // Counted over the whole reply and not just the page shown, so 12 owned of 40 reads "12 / 40
    // Skills Owned".
    const auto owned = std::ranges::count_if(all, [](const Value& package) { return package["owned"].toBool(); });
    listMC["txt_ownedSkillTotal"].setText(QString("%1 / %2 Skills Owned").arg(owned).arg(all.size()));
    listMC.show();
    packages.show(all);
}

void LimitedStore::showPackage(const PagedList::Row& row)
{
    icons.loadItemIcon(row.slot, row.entry["advanced_skill"].toString());
    setTagText(row.slot["ownedTxt"], row.entry["owned"].toBool() ? "Owned" : "");
}

void LimitedStore::tellInAToast(const Value& reply)
{
    reportFailure(main, reply, {.errorScreen = false});
}
