/*
 * Sells onigiri for tokens in three bundles. A click on a bundle marks it through `select`;
 * `askToBuy` puts the question with the table's figures, and `buy` sends just the bundle's index.
 */
#include "features/clan/OnigiriPackages.h"

#include "Storage/Character.h"
#include "net/Clan.h"

namespace {

// For the question alone: what a purchase changes is in the server's answer.
constexpr struct FoodBundle {
    int amount, price;
} foodBundles[]{{100, 975}, {200, 1900}, {500, 4625}};
constexpr int foodBundleCount = int(std::size(foodBundles));

// Both the price and the amount come from the answer, so the purse follows the server even where
// the table differs.
void applyFoodPurchase(const Value& answer)
{
    Character.addTokens(-answer["price"].toInt64());
    Character.addMaterials("material_69", answer["qty"].toInt());
}

} // namespace

OnigiriPackages::OnigiriPackages(Main& main) : GroupScreen(main, "OnigiriPackages")
{
    onClick(clip["btnClose"], &OnigiriPackages::destroy);
    onClick(clip["convertBtn"], &OnigiriPackages::askToBuy);
    // The clips count from 1 and the bundles from 0: "p2" is bundle 1, 200 for 1900.
    for (int bundle = 0; bundle < foodBundleCount; ++bundle)
        onClick(clip.numbered("p", bundle + 1), &OnigiriPackages::select, bundle);
    // Clears the highlights and disables the convert button until a bundle is chosen.
    select(-1);
}

void OnigiriPackages::select(int bundle)
{
    selected = bundle;
    for (int each = 0; each < foodBundleCount; ++each)
        clip.numbered("p", each + 1)["highlight"].gotoAndStop(each == bundle ? "show" : "plain");
    enableButton(clip["convertBtn"], bundle >= 0);
}

void OnigiriPackages::askToBuy()
{
    // Keeps -1 from being used as an index into the table.
    if (selected < 0)
        return main.getNotice("Please choose the onigiri package first");
    const auto [amount, price] = foodBundles[selected];
    confirm(QString("Are you sure that you want to buy %1 Onigiri For %2 Token").arg(amount).arg(price),
            &OnigiriPackages::buy, selected);
}

void OnigiriPackages::buy(int bundle)
{
    change(Clan.buyOnigiriPackage(bundle), applyFoodPurchase, &OnigiriPackages::onBought);
}

void OnigiriPackages::onBought(const Value& reply)
{
    main.showMessage("You have bought " + reply["qty"].toString() + " Onigiri");
}
