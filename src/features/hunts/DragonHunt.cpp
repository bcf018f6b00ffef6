/*
 * Leads from the choice of a dragon to its battle. A chosen tab draws the balls owned, openDetail
 * fills the popup, and a mode button goes to startBattle, by way of noScrollMc if no scroll is
 * left. The reply is checked against its hash before the price and the balls are taken and the
 * fight begins. The current tab and `selectedMode` carry the choice through these steps; the shop
 * keeps its own in `selectedBuyMaterial` and `isBuying`.
 */
#include "features/hunts/DragonHunt.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "Storage/StatManager.h"
#include "Storage/Util.h"
#include "app/CatchUp.h"
#include "app/kit/RewardSlot.h"
#include "features/hunts/Hunt.h"

namespace {

constexpr int NORMAL_PRICE = 250'000, EASY_PRICE = 100;
const QString SUSHI_MATERIAL = "item_54", SEAL_MATERIAL = "item_52";
constexpr int dragonsOnShow = 5, ballsInASet = 7, dragonRewards = 5, tokensPerSupply = 10;

// The place in this table is the mode's number: it picks the button, the picture, the price and
// what the server is told, so the order can't change on its own. An empty price marks a free mode.
const struct {
    const char* label;
    Price price;
    const char* description;
} captureModes[]{
    {"Hard Mode", {}, "Range of capturable HP: 5%, without capture reminder"},
    {"Normal Mode", {"gold", NORMAL_PRICE}, "Range of capturable HP: 15%, without capture reminder"},
    {"Easy Mode", {"token", EASY_PRICE}, "Range of capturable HP: 25%, with capture reminder"},
};

// A button of the signpost, and where it leads.
constexpr std::pair<const char*, const char*> dragonBallSources[]{
    {"askFriendBtn", "EventMenu"},  {"postBtn", "EudemonGarden"}, {"huntingHouseBtn", "HuntingHouse"},
    {"geshaponBtn", "DragonGacha"}, {"freeGiftBtn", "Social"},    {"dailyTaskBtn", "Popups.Scroll_Arena"}};

// Joins the balances of several popups into one list, so that a single MoneyRow serves them all.
std::vector<MoneyRow::Balance> balancesOn(std::initializer_list<Clip> popups)
{
    std::vector<MoneyRow::Balance> balances;
    for (const Clip& popup : popups)
        std::ranges::copy(MoneyRow::goldAndTokens(popup), std::back_inserter(balances));
    return balances;
}

} // namespace

// `money` and `stepper` read the clips `detail` and `shop`, so the class must declare those first;
// the order written here doesn't decide it.
DragonHunt::DragonHunt(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), detail(panelMC["bossDetailMc"]),
      noScrollMc(panelMC["noScrollMc"]), shop(panelMC["popupBuyItemMc"]), resources(panelMC["resourceMc"]),
      bosses(GameData.get("dragon_hunt")["bosses"]),
      dragons(*this,
              {.tabs = numberedClips(panelMC, "battle_", dragonsOnShow), .chosen = [this](int) { showBalls(); }}),
      money(*this, balancesOn({detail, shop})),
      stepper(*this,
              {.art = shop, .less = "btnPrev", .more = "btnNext", .amount = "numTxt", .total = "TokenCost.txt_token"})
{
    coverHub();
    onClick(panelMC["btnClose"], &DragonHunt::destroy);
    onClick(panelMC["detailsBtn"], [&main] { main.loadExternalSwfPanel("DragonHuntDetail"); });
    onClick(panelMC["rewardsBtn"], [&main] { main.loadExternalSwfPanel("DragonHuntReward"); });
    onClick(panelMC["resourceBtn"], [this] { resources.show(); });
    onClick(panelMC["battleBtn"], &DragonHunt::openDetail);
    onClick(shop["buyBtn"], &DragonHunt::buyMaterial);
    // The click handler copies the clip, since the list that this loop runs over is gone by the
    // time of a click. The chart is hidden on its own too, so opening the resources doesn't bring
    // it along.
    for (const Clip& popup : {detail, noScrollMc, shop, resources, resources["chartMc"]}) {
        onClick(popup["btnClose"], [popup] { popup.hide(); });
        popup.hide();
    }
    wireDetail();
    wireResources();
    // Tabs count from 0 and frames from 1. With three bosses, tabs 3 and 4 are hidden.
    for (int index = 0; index < dragonsOnShow; ++index) {
        dragons[index].setVisible(index < bosses.size());
        dragons[index]["pictureMc"].gotoAndStop(index + 1);
        dragons[index]["nameTxt"].setText(bosses[index]["name"].toString());
    }
}

void DragonHunt::wireDetail()
{
    onClick(detail["sushiBtn"], &DragonHunt::openShop, SUSHI_MATERIAL, "Sushi Item");
    for (const Clip& button : {detail["scrollBtn"], noScrollMc["buyScrollBtn"]})
        onClick(button, &DragonHunt::openShop, SEAL_MATERIAL, "Scroll Item");
    // Sets out without a scroll, in the mode that was chosen before this popup came up.
    onClick(noScrollMc["attackBtn"], &DragonHunt::startBattle);
    icons.loadItemIcon(detail["sushiMc.iconHolder"], SUSHI_MATERIAL, "icon");
    icons.loadItemIcon(detail["scrollMc.iconHolder"], SEAL_MATERIAL, "icon");

    // `number` moves on in the last statement of the pass, where the click still gets the old
    // value, so everything for one button uses the same index.
    for (int number = 0; const auto& mode : captureModes) {
        const Clip button = detail.numbered("modeMc_", number);
        button["txt"].setText(mode.label);
        button["decTxt"].setText(mode.description);
        button["pictureMc"].gotoAndStop(number + 1);
        button["priceMc"].setVisible(mode.price.amount > 0);
        button["priceMc.txt"].setText(mode.price.amount);
        // A free mode has no currency to name a frame with, and its price is hidden anyway.
        if (mode.price.amount > 0)
            button["priceMc.currencyIcon"].gotoAndStop(mode.price.currency);
        onClick(button, &DragonHunt::chooseMode, number++);
    }
}

void DragonHunt::wireResources()
{
    onClick(resources["hintsBtn"], [this] { resources["chartMc"].show(); });
    for (const auto& [button, panel] : dragonBallSources)
        onClick(resources[button], &DragonHunt::leaveFor, panel);
}

void DragonHunt::leaveFor(const QString& panel)
{
    destroy();
    main.loadPanel(panel);
}

// ---- The chosen dragon.

void DragonHunt::showBalls()
{
    // No tab is chosen yet, so there is no dragon whose balls could be drawn.
    if (dragons.current() < 0)
        return;
    for (int index = 0; index < ballsInASet; ++index) {
        const QString ball = boss()["requirement"][index].toString();
        const Clip bowl = panelMC["dragonBallMc"].numbered("DBMc_", index);
        const int owned = Character.getMaterialAmount(ball);
        setTagText(bowl["txt"], "x" + QString::number(owned));
        icons.loadItemIcon(bowl["iconHolder"], ball, "icon");
        // A ball that the player lacks stays in its bowl, dimmed, with "x0" beside it.
        bowl["iconHolder"].setAlpha(owned > 0 ? 1 : 0.45);
    }
}

void DragonHunt::openDetail()
{
    if (dragons.current() < 0)
        return main.showMessage("Please select an enemy");
    const Value dragon = boss();
    const int level = Character.level();
    // The gold is a formula in text, worked out with the player's level as `level`.
    const Value gold = Util::calculateFromString(dragon["gold"].toString(), Value::record({{"level", level}}));
    detail["nameTxt"].setText(dragon["name"].toString());
    detail["decTxt"].setText(dragon["description"].toString());
    detail["goldMc.txt"].setText(gold.toInt64());
    detail["xpMc.txt"].setText(gold.toInt64());
    detail["bgMc"].gotoAndStop(dragons.current() + 1);
    // The dragon's levels are offsets from the player's: -2 and 3 at level 40 show 38 and 43.
    showLevels(detail["lvMc"], level + dragon["levels"][0].toInt(), level + dragon["levels"][1].toInt());
    icons.loadIconSWF("enemy", dragon["id"][0].toString(), detail["bossHolder"], bossPicture);
    showDrops(icons, numberedClips(detail, "item", dragonRewards), dragon["rewards"]);
    showDrops(icons, numberedClips(detail["huntingPassMc"], "item", ballsInASet), dragon["requirement"]);
    showSupplies();
    detail.show();
}

void DragonHunt::showSupplies()
{
    detail["sushiTxt"].setText(Character.getConsumableAmount(SUSHI_MATERIAL));
    const int scrolls = Character.getConsumableAmount(SEAL_MATERIAL);
    detail["scrollTxt"].setText(scrolls);
    // The popup about missing scrolls has no more to say once one is owned.
    if (scrolls > 0)
        noScrollMc.hide();
}

// ---- Supplies.

void DragonHunt::openShop(const QString& item, const QString& name)
{
    // Kept for buyMaterial, which runs later from the shop's button and isn't told the item.
    selectedBuyMaterial = item;
    shop["itemNameTxt"].setText(name);
    icons.loadItemIcon(shop["itemMC.iconHolder"], item, "icon");
    stepper.offer({"token", tokensPerSupply});
    shop.show();
}

void DragonHunt::buyMaterial()
{
    // Sets the flag and reads its old value in one step, so a second click during a request does
    // nothing.
    if (std::exchange(isBuying, true))
        return;
    // Read once and handed on to the answer. No overlay blocks the screen meanwhile, so the
    // stepper may have moved by then, and the message must still name the amount that was sent.
    const int amount = stepper.amount();
    change("DragonHuntEvent.buyMaterial", asPlayer(selectedBuyMaterial, amount),
           buying(selectedBuyMaterial + u':' + QString::number(amount), stepper.total()),
           &DragonHunt::onPurchaseAnswered, amount)
        .withoutOverlay()
        .otherwise([this](const Value& reply) { onPurchaseAnswered(0, reply); });
}

void DragonHunt::onPurchaseAnswered(int amount, const Value& reply)
{
    // Cleared before the result is looked at; if a failure left it set, nothing more could be
    // bought on this screen. The amount of 0 that a failure passes is never shown.
    isBuying = false;
    if (!isSuccess(reply))
        return reportFailure(main, reply);
    shop["txt_token"].setText(reply["tokens"].toString());
    main.showMessage(QString::number(amount) + " Material bought!");
}

// ---- Setting out.

void DragonHunt::chooseMode(int mode)
{
    // Stored before the scrolls are counted, because the attack button of noScrollMc starts the
    // battle later and relies on it.
    selectedMode = mode;
    if (Character.getConsumableAmount(SEAL_MATERIAL) < 1)
        noScrollMc.show();
    else
        startBattle();
}

void DragonHunt::startBattle()
{
    const Value dragon = boss()["id"][0];
    const Value agility = StatManager.calculate_stats_with_data("agility");
    const QString stats = describeEnemy(EnemyInfo.getCopy(dragon.toString()));
    // The digest takes the stats before the agility, while the request below lists the agility
    // first. The two orders differ, so neither should be changed to match the other on this side
    // alone.
    const QString digest = digestOf({Character.char_id, dragon, selectedMode, stats, agility});
    change("DragonHuntEvent.startBattle",
           {Character.char_id, dragon, selectedMode, agility, stats, digest, Character.sessionkey},
           &DragonHunt::onBattleStarted)
        .startsBattle();
}

void DragonHunt::onBattleStarted(const Value& reply)
{
    const Value dragon = boss();
    // The order of these parts belongs to the hash. If it doesn't fit, the return comes before
    // anything is paid and no fight starts.
    const Value signedParts{dragon["id"][0], reply["code"], Character.char_id, reply["n1"], reply["n2"]};
    if (!hashFits(main, reply, signedParts, resultOrUnknown(reply)))
        return;
    // Payment waits for the server's answer, so a refused start costs nothing here. One ball goes
    // for each entry of the requirement: an id listed twice takes two. The HUD is refreshed after
    // both.
    pay(captureModes[selectedMode].price);
    for (const QString& ball : dragon["requirement"].toStringList())
        Character.removeMaterials(ball, 1);
    main.refreshHud();

    // The mode is written into the list of arguments for the finish: mode 2 makes it "report 2
    // capturedAt". The two numbers of the reply go on to the capture, again with the mode.
    fightAgainst(main,
                 {.mode = combat::BattleVars::DRAGON_HUNT_MATCH,
                  .code = reply["code"],
                  .capture = combat::Capture{reply["n1"].toInt(), reply["n2"].toInt(), selectedMode},
                  .finish = "DragonHuntEvent.finishBattle",
                  .arguments = QString("id target code digest damage key report %1 capturedAt").arg(selectedMode),
                  .target = dragon["id"][0],
                  .origin = "DragonHunt"},
                 dragon["id"].toStringList(), dragon["background"].toString());
    // The screen goes last, when the fight has been given all that it takes from here.
    destroy();
}
