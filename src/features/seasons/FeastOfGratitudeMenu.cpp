/*
 * Adds a package page to a listed season. Opening it asks the server whether the package was
 * bought, and the reply decides which prices and buttons are shown. A purchase passes through a
 * confirmation, grants the rewards when the reply arrives, and then asks for the state again. The
 * contents come from packageRewards, which is filled once in the constructor and serves the slots,
 * the preview and the grant alike.
 */
#include "features/seasons/FeastOfGratitudeMenu.h"

#include "Storage/Character.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

namespace {

// A server may say what it has granted: of what the player owned already there is no second.
Value grantedOf(const QStringList& package, const Value& reply)
{
    return reply["rewards"].orElse(package);
}

} // namespace

FeastOfGratitudeMenu::FeastOfGratitudeMenu(Main& main, Clip content)
    : ListedSeason(main, std::move(content),
                   {.service = "ThanksGivingEvent2025",
                    .record = "thanksgiving2025",
                    .rewardBackground = "thanksgiving",
                    .pages = {"packageMC"}}),
      packageRewards(Character.fillRewards(packageData["rewards"].toStringList()))
{
}

void FeastOfGratitudeMenu::initUI()
{
    // The base wires the boss pages and the shared buttons; without this call only the package
    // would respond.
    ListedSeason::initUI();
    onClick(menuMC["btn_package"], &FeastOfGratitudeMenu::getPackageData);
    // Both buttons lead to the same confirmation, which picks the price by account. showPrices
    // sees to it that at most one of them is visible.
    for (const QString box : {"freeMC", "emblemMC"})
        onClick(packageMC["priceMC"][box]["btn_buy"], &FeastOfGratitudeMenu::showConfirmationSkill);
    onClick(packageMC["priceMC.emblemMC.btn_emblem"], &FeastOfGratitudeMenu::openLink, "Panels.Recharge");
}

player::BattleKind FeastOfGratitudeMenu::kindOf(const SeasonBoss& boss, const Value& reply) const
{
    player::BattleKind kind = SeasonMenu::kindOf(boss, reply);
    kind.twist = combat::Twist::GuardedBoss; // the last of them
    return kind;
}

// Asks again only while the package page is open, because the answer ends in openPackage, which
// would bring that page to the front.
void FeastOfGratitudeMenu::reloadPages()
{
    if (packageMC.isVisible())
        getPackageData();
}

// Without an answer the package counts as not bought: the server refuses a second one.
void FeastOfGratitudeMenu::getPackageData()
{
    ask(method("getPackage"), asPlayer(), &FeastOfGratitudeMenu::openPackage)
        .withoutOverlay()
        .otherwise([this](const Value& reply) {
            // A refusal that still carries "bought" is a usable answer and opens the page without
            // a message. Any other failure is reported first, and the page opens all the same.
            if (!reply.has("bought"))
                reportFailure(main, reply, failures);
            openPackage(reply);
        });
}

void FeastOfGratitudeMenu::openPackage(const Value& reply)
{
    // Runs until the art has no further iconMC_N. value() gives an empty id past the end of the
    // rewards, so with six slots and five rewards the last slot is hidden.
    for (int index = 0; const Clip slot = packageMC.find("iconMC_" + QString::number(index)); ++index) {
        const QString id = packageRewards.value(index);
        slot.setVisible(!id.isEmpty());
        if (id.isEmpty())
            continue;
        showReward(icons, slot, id);
        // Only skills can be previewed; outfit pieces are seen worn in that same preview.
        slot["btn_preview"].setVisible(id.startsWith("skill_"));
        onClick(slot["btn_preview"], &FeastOfGratitudeMenu::previewInPackage, id);
    }
    showPrices(reply["bought"].toBool());
    openPage(packageMC);
}

// Before the purchase a free account sees its own buy button and the one for the emblem, and a
// premium account sees only the buy button of the emblem side. Once bought, both buy buttons go
// and boughtMC appears, but a free account keeps the emblem button. Both prices are shown in every
// case.
void FeastOfGratitudeMenu::showPrices(bool isBought) const
{
    const Clip freeMC = packageMC["priceMC.freeMC"], emblemMC = packageMC["priceMC.emblemMC"];
    freeMC["txt_price"].setText(packageData["price"][0].toString());
    emblemMC["txt_price"].setText(packageData["price"][1].toString());
    freeMC["btn_buy"].setVisible(!isBought && !Character.isPremium());
    emblemMC["btn_buy"].setVisible(!isBought && Character.isPremium());
    emblemMC["btn_emblem"].setVisible(!Character.isPremium());
    packageMC["boughtMC"].setVisible(isBought);
}

// The package begins with a hair style, a set, a back item and a weapon.
void FeastOfGratitudeMenu::previewInPackage(const QString& skill)
{
    // Starts from what the character wears, so slots the package doesn't cover keep their look.
    // The four indexes depend on the order of the record's list, and moving an entry there would
    // dress the wrong part.
    Outfit outfit = Outfit::ofCharacter();
    outfit.hair = packageRewards.value(0);
    outfit.set = packageRewards.value(1);
    outfit.back_item = packageRewards.value(2);
    outfit.weapon = packageRewards.value(3);
    preview->open(skill, outfit);
}

void FeastOfGratitudeMenu::showConfirmationSkill()
{
    const Price price = Price::ofAccount(packageData["price"]);
    confirm(
        QString("Confirm buying %1 for %2 tokens?").arg(packageData["name"].toString(), QString::number(price.amount)) +
            whenUsable(packageRewards),
        &FeastOfGratitudeMenu::buyPackage, price);
}

void FeastOfGratitudeMenu::buyPackage(const Price& price)
{
    // The list is copied into the callback, which runs only when the reply arrives and so doesn't
    // reach back into the menu for it.
    const auto unpack = [package = packageRewards](const Value& reply) {
        Character.addRewards(grantedOf(package, reply));
    };
    change(method("buyPackage"), asPlayer(), paying(price, unpack), &FeastOfGratitudeMenu::buyResponse);
}

void FeastOfGratitudeMenu::buyResponse(const Value& reply)
{
    showGift(grantedOf(packageRewards, reply));
    // Hides the buy buttons at once. The request that follows has no overlay, so until its answer
    // came the button could otherwise be pressed again.
    showPrices(true);
    getPackageData();
}
