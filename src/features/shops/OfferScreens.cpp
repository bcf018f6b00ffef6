// What is on offer besides the goods on the shops' shelves.
#include "Storage/Character.h"
#include "app/kit/PanelFamily.h"
#include "features/shops/Auction.h"
#include "features/shops/ContestShop.h"
#include "features/shops/Costumes.h"
#include "features/shops/LimitedStore.h"
#include "features/shops/RedeemTicket.h"
#include "features/shops/Showcase.h"
#include "features/shops/SpecialDeals.h"

namespace {

// As `pressed`, for the buttons of a `panelMC`, and with the character who has everything.
Registry::Steps shopping(const QString& screen, QStringList buttons)
{
    // The list is taken by value, so the caller's stays as it was: "panel.btn_skill_list" is
    // pressed as "panelMC.panel.btn_skill_list".
    for (QString& button : buttons)
        button.prepend("panelMC.");
    return pressedAs("Bittern", screen, buttons);
}

// A chain of the full four skills, seen by an account of type 0. The prices stand in the order
// LimitedStore reads them, 500 for a free account and 400 for a premium one.
void halfwayUpAChain(Tour& tour)
{
    Value items = Value::list();
    for (const char* skill : {"skill_06", "skill_8802", "skill_8803", "skill_8804"})
        items.push(Value::record({{"code", skill}, {"prices", {500, 400}}}));
    tour.enterVillage();
    Character.account_type = 0;
    // The answer has to be in place before the screen opens, because its constructor already asks
    // for the offer.
    tour.answer(
        "MysteriousMarket.getPackageData",
        Value::record({{"status", 1}, {"items", items}, {"end_time", 5000}, {"discounts", 20}, {"refresh_count", 2}}));
    tour.open("LimitedStore");
}

// Opened at this hour, when it also takes a bid for the lot on that raft, unless it is below 0.
Registry::Steps atTheAuction(int hour, int raft = -1, int hourAfterwards = 0)
{
    // Ten minutes past the hour on one fixed day, so an hour of 15 gives 15:10 UTC.
    const auto time = [](int hours) { return QDateTime(QDate(2026, 3, 10), QTime(hours, 10), utc); };
    // Everything is captured by value, as the steps run after this function has returned.
    return [=](Tour& tour) {
        tour.setServerTime(time(hour));
        tour.enterVillage();
        tour.open("Auction");
        if (raft < 0)
            return;
        tour.click("raft_" + QString::number(raft));
        tour.click("panelMC.bidMC.btn_bid");
        // The clock moves after the bid is pressed and before the wait, so the screen passes the
        // new hour while open. As 0 stands for no change, midnight can't be asked for.
        if (hourAfterwards > 0)
            tour.setServerTime(time(hourAfterwards));
        tour.wait(6000);
    };
}

void addAuction(Registry& registry)
{
    registry.add<Auction>("Auction");
    registry.view("Auction-afternoon", atTheAuction(15));
    registry.view("Auction-leading", atTheAuction(9, 2));
    // The same bid on raft_2 at 9:10 as in the view above, but then the clock jumps to 15:10.
    registry.view("Auction-outbid", atTheAuction(9, 2, 15));
    registry.view("Auction-over", atTheAuction(23));
    registry.view("Auction-refused", [](Tour& tour) {
        // atTheAuction() only makes the steps, and the second pair of brackets runs them. With no
        // raft given they stop once the auction is open, and the bid is typed here instead.
        atTheAuction(11)(tour);
        tour.type("panelMC.bidMC.txt_amount", "99999999");
        tour.click("panelMC.bidMC.btn_bid");
        tour.click("btn_confirm");
        tour.wait(600);
    });
}

void addMysteriousMarket(Registry& registry)
{
    // There is no "items" in this reply, so LimitedStore counts no entries and shows its "notopen"
    // art.
    const Value closed = Value::record({{"status", 1}, {"end_time", 5000}, {"discounts", 20}, {"refresh_count", 0}});
    registry.add<LimitedStore>("LimitedStore");
    registry.view("LimitedStore-free-account", halfwayUpAChain);
    registry.view("LimitedStore-closed", answered("LimitedStore", "MysteriousMarket.getPackageData", closed));
    registry.view("LimitedStore-list", shopping("LimitedStore", {"panel.btn_skill_list"}));
}

void addDealsAndContest(Registry& registry)
{
    registry.add<SpecialDeals>("SpecialDeals");
    registry.add<ContestShop>("ContestShop");
    registry.view("ContestShop-back-items", shopping("ContestShop", {"mcBackItem"}));
    registry.view("ContestShop-for-gold", shopping("ContestShop", {"btn_next"}));
}

void addTicketBooth(Registry& registry)
{
    // The name serves as the screen's own and as the start of each view's name. In the lists below
    // the buttons are pressed from left to right, so "btnConfirm" acts on the item chosen before
    // it.
    const QString name = "RedeemTicket";
    registry.add<RedeemTicket>(name);
    registry.view(name + "-chosen", shopping(name, {"nextBtn", "item1"}));
    registry.view(name + "-last-page", shopping(name, {"nextBtn", "nextBtn"}));
    registry.view(name + "-quantity", shopping(name, {"item0", "btnConfirm", "qtyMC.nextBtn"}));
    registry.view(name + "-pet", shopping(name, {"item3", "btnConfirm"}));
    registry.view(name + "-colours", shopping(name, {"item4", "btnConfirm", "dbSelectMC.iconMC1"}));
}

void addShowcases(Registry& registry)
{
    const Showcase::Kind plain{.panel = "ZizedivovIdePackage"};
    // Both showcases share one class and differ in their kind alone. The views below are all of
    // this one, which has the two extras switched on.
    const Showcase::Kind armed{.panel = "VerozidovaPackage", .pairsSetsWithHair = true, .showsBasicAttack = true};
    for (const Showcase::Kind& kind : {plain, armed})
        addPanel<Showcase>(registry, kind.panel, kind);
    registry.view(armed.panel + "-third-set", shopping(armed.panel, {"item_2", "btn_set_2"}));
    registry.view(armed.panel + "-skill", shopping(armed.panel, {"mcSkill0"}));
    registry.view(armed.panel + "-pet", shopping(armed.panel, {"mcPet"}));
    registry.view(armed.panel + "-pose", shopping(armed.panel, {"item_1", "mcAnimation"}));
    registry.view(armed.panel + "-attack", shopping(armed.panel, {"mcBasicAtk"}));
}

void addCostumes(Registry& registry)
{
    registry.add<ExoticPackage>("ExoticPackage");
    registry.view("ExoticPackage-second-page", shopping("ExoticPackage", {"pageMC.btn_next"}));
    // A new row in `costumes` is enough to register its panel. The row's key becomes a QString
    // here, the type that CostumePanel takes.
    for (const Costume& costume : costumes)
        addPanel<CostumePanel>(registry, costume.panel, QString(costume.key));
}

// The functions above are local to this file and called nowhere else in it, so a new one must be
// listed here for its screens to be registered.
const Screens offerScreens{addAuction,     addMysteriousMarket, addDealsAndContest,
                           addTicketBooth, addShowcases,        addCostumes};

} // namespace
