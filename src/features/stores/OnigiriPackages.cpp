/*
 * Sells food bundles for tokens through the clan's web service. Choosing a card sets `selected`,
 * the convert button asks for confirmation, and the confirmed index goes to the service. The
 * answer is booked on the character first and then told to the player. The derived screen logs in
 * before that and destroys the clan client when it closes.
 */
#include "features/stores/OnigiriPackages.h"

#include "Storage/Character.h"
#include "app/CatchUp.h"
#include "net/Clan.h"

namespace {

// For the question alone: what a purchase changes is in the server's answer.
constexpr struct FoodBundle {
    // The index ties three things together: row 1 is card p2, sells 200 Onigiri for 1900 Token,
    // and is sent to the service as bundle 1. Reordering the rows changes what is bought.
    int amount, price;
} foodBundles[]{{100, 975}, {200, 1900}, {500, 4625}};
constexpr int foodBundleCount = int(std::size(foodBundles));

// Books the answer's own price and quantity, not those of the table. An answer with an error
// changes nothing.
void applyFoodPurchase(Main& main, const Value& answer)
{
    if (answer.has("errorMessage"))
        return;
    if (!answer.has("qty"))
        return main.catchUp().ask(); // it may have been charged all the same
    Character.addTokens(-answer["price"].toInt64());
    Character.addMaterials("material_69", answer["qty"].toInt());
    main.refreshHud();
}

} // namespace

OnigiriPackages::OnigiriPackages(Main& main) : Screen(main, "OnigiriPackages")
{
    onClick(clip["btnClose"], &OnigiriPackages::destroy);
    onClick(clip["convertBtn"], &OnigiriPackages::askToBuy);
    for (int bundle = 0; bundle < foodBundleCount; ++bundle)
        onClick(clip.numbered("p", bundle + 1), &OnigiriPackages::select, bundle);
    select(-1);
}

void OnigiriPackages::select(int bundle)
{
    // With -1 no card matches in the loop, so the highlights all go plain and the button is
    // disabled.
    selected = bundle;
    for (int each = 0; each < foodBundleCount; ++each)
        clip.numbered("p", each + 1)["highlight"].gotoAndStop(each == bundle ? "show" : "plain");
    enableButton(clip["convertBtn"], bundle >= 0);
}

void OnigiriPackages::askToBuy()
{
    if (selected < 0)
        return main.getNotice("Please choose the onigiri package first");
    const auto [amount, price] = foodBundles[selected];
    confirm(QString("Are you sure that you want to buy %1 Onigiri For %2 Token").arg(amount).arg(price),
            &OnigiriPackages::buy, selected);
}

void OnigiriPackages::buy(int bundle)
{
    const Main::OnReply show = scope.guard([this](const Value& answer) { onAnswer(answer); });
    std::array holds{main.holdLoading(), main.catchUp().beginChange()};
    // Booking goes through `game` and needs nothing of this screen, whose message sits behind the
    // guarded `show`.
    Clan.buyOnigiriPackage(bundle, [&game = main, show, holds](const Value& answer, const QString&) mutable {
        // Drops both holds before the answer is booked, which is why the lambda is mutable.
        holds = {};
        applyFoodPurchase(game, answer);
        show(answer);
    });
}

void OnigiriPackages::onAnswer(const Value& answer)
{
    if (answer.has("errorMessage"))
        main.getNotice(answer["errorMessage"].toString());
    else if (answer.has("qty"))
        main.showMessage("You have bought " + answer["qty"].toString() + " Onigiri");
    else
        main.getError("");
}

FoodBundles::FoodBundles(Main& main) : OnigiriPackages(main)
{
    Clan.login(Character.char_id, Character.sessionkey,
               scope.guard([this](const Value& answer, const QString&) { onLogIn(answer); }));
}

void FoodBundles::onLogIn(const Value& answer)
{
    overlay.reset();
    if (answer["access_token"].toBool())
        return Clan.authToken(answer["access_token"].toString());
    main.getNotice("Unable login to Clan Server");
    destroy();
}

void FoodBundles::onDestroy()
{
    overlay.reset();
    Clan.destroy();
}
