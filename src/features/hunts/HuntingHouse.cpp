/*
 * Runs the map of zones, from the server's list of bosses to the start of a battle. The reply to
 * getData() is kept in response, and the pins and posters are drawn from it. Opening a zone sets
 * currentZone, isHardZone and currentBoss, which the hunt, the skip and their costs then rely on.
 * Badge counts arrive from several answers and go through showBadges(), so that the label and the
 * skip status agree.
 */
#include "features/hunts/HuntingHouse.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "app/kit/lists/Looks.h"
#include "features/hunts/Hunt.h"

namespace {

const QString KARI_BADGE = "material_509";
constexpr int HARD_BOSS_REQUIREMENT = 10, EASY_BOSS_REQUIREMENT = 5;
constexpr int tokensPerBadge = 5, dropsOnAPoster = 10;
const QStringList zoneBackgrounds{"mission_155", "mission_03", "mission_32", "mission_1016", "mission_1017"};

// Ten badges become "material_509:10", the form in which both the daily claim and the purchase
// name what they bring.
QString badgeReward(int count)
{
    return KARI_BADGE + u':' + QString::number(count);
}

// Used for the label as well as for the claim, so that the popup promises what is then booked.
int dailyBadges()
{
    return Character.account_type == 1 ? 10 : 5;
}

void showZoneLevels(const Clip& lvMc)
{
    showLevels(lvMc, Character.level() - 5, Character.level() + 10);
}

// The reply carries the new total and not the price, so it replaces the count. A reply without one
// leaves the count alone.
void payBadges(const Value& reply)
{
    if (reply.has("material"))
        Character.replaceMaterials(KARI_BADGE, reply["material"].toInt());
}

} // namespace

// The clips are found one inside the other, panelMC first, then bossDetailMc, then detail, and
// skip needs detail for its fight button. Members are built in the order of their declaration, so
// the header must keep that order too.
HuntingHouse::HuntingHouse(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC.panelMC"]), bossDetailMc(panelMC["bossDetailMc"]),
      detail(bossDetailMc["panel"]), dailyMc(panelMC["dailyMc"]), popupBuyItemMc(panelMC["popupBuyItemMc"]),
      recruits(followRecruits(main, panelMC["recruitedTxt"])),
      money(*this, {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}}),
      stepper(*this, {.art = popupBuyItemMc["panel"],
                      .less = "btnPrev",
                      .more = "btnNext",
                      .amount = "numTxt",
                      .total = "TokenCost.txt_token"}),
      skip(*this, {.feature = "hunting_house",
                   .panel = "HuntingHouse",
                   .material = KARI_BADGE,
                   .fightButton = detail["attackBtn"],
                   .fee = [this] { return skipFee(); },
                   .loaded = [this] { refreshDetail(); },
                   .reload = [this] { getData(); }})
{
    coverHub();
    onClick(panelMC["btnClose"], &HuntingHouse::destroy);
    onClick(panelMC["getDailyItemBtn"], &HuntingHouse::openShop);
    onClick(panelMC["getMoreItemBtn"], &HuntingHouse::openShop);
    onClick(panelMC["goForgePanelBtn"], [&main] { main.loadPanel("Panels.HuntingMarket"); });
    onClick(panelMC["recruitFriendBtn"], [&main] { main.loadExternalSwfPanel("Social", "Social"); });
    onClick(detail["attackBtn"], &HuntingHouse::startHunt);
    onClick(detail["btnClose"], &HuntingHouse::closeDetail);
    onClick(dailyMc["claimBtn"], &HuntingHouse::claimDaily);
    onClick(dailyMc["btnClose"], [this] { dailyMc.hide(); });
    onClick(popupBuyItemMc["panel.buyBtn"], &HuntingHouse::buyBadges);
    onClick(popupBuyItemMc["panel.btnClose"], [this] { popupBuyItemMc.hide(); });

    for (const Clip& popup : {bossDetailMc, dailyMc, popupBuyItemMc})
        popup.hide();
    // Nothing has been answered yet, so the zones have no bosses and this hides their pins until
    // onData() draws them again.
    for (int zone = 1; zone <= zoneBackgrounds.size(); ++zone)
        showZone(zone);
    reloadWith(&HuntingHouse::getData);
    reloadDaily();
    getData();
}

// ---- The map.

void HuntingHouse::getData()
{
    ask("HuntingHouse.getData", asPlayer(), &HuntingHouse::onData).orClose();
}

void HuntingHouse::onData(const Value& reply)
{
    response = reply;
    for (int zone = 1; zone <= zoneBackgrounds.size(); ++zone)
        showZone(zone);
    showBadges(reply["material"]);
    dailyMc["amountTxt"].setText("x" + QString::number(dailyBadges()));
    dailyMc.setVisible(!reply["daily_claim"].toBool());
    skip.loadStatus();
}

// A zone with any hard boss counts as hard and shows up to two heads, otherwise one easy boss.
// Zone 4 is entry 3 of the reply. The pin of the other kind is hidden, and a zone without bosses
// shows neither.
void HuntingHouse::showZone(int zone)
{
    const Value record = response["zones"][zone - 1];
    const bool isHard = !record["hardBoss"].isEmpty();
    const QStringList bosses = record[isHard ? "hardBoss" : "easyBoss"].toStringList().mid(0, isHard ? 2 : 1);
    panelMC["WorldMapMc"].numbered(isHard ? "EasyBoss" : "HardBoss", zone).hide();
    const Clip pin = panelMC["WorldMapMc"].numbered(isHard ? "HardBoss" : "EasyBoss", zone);
    pin.setVisible(!bosses.isEmpty());
    showZoneLevels(pin["lvMc"]);
    // Bosses count from 0 and their holders from 1.
    for (int index = 0; index < bosses.size(); ++index)
        icons.loadIconSWF("enemy", bosses[index], pin.numbered("bossHolder", index + 1), "enemy_head");
    onClick(pin, &HuntingHouse::openDetail, zone, isHard);
}

void HuntingHouse::showBadges(const Value& count)
{
    panelMC["HuntingTicketTxt"].setText(count.toString());
    // skipFee() reads the badges from the skip status and not from the label, hence this second
    // step.
    if (Value status = skip.status(); !status.isNone())
        status.set("material", count);
}

// ---- A zone's posters.

void HuntingHouse::openDetail(int zone, bool isHard)
{
    currentZone = zone;
    isHardZone = isHard;
    currentBoss = response["zones"][zone - 1][isHard ? "hardBoss" : "easyBoss"].toStringList();
    bossDetailMc.show();
    // The frame comes before the posters, since it decides which of them are there to be filled.
    detail.gotoAndStop(isHard ? "hard" : "easy");
    for (int index = 0; index < (isHard ? 2 : 1); ++index)
        showBoss(detail.numbered("detailMc", index), currentBoss.value(index));
    // The offer goes first, because zoneCost() in refreshDetail() looks up the stage that is on
    // offer.
    skip.offer(zone);
    refreshDetail();
}

void HuntingHouse::showBoss(const Clip& poster, const QString& id)
{
    const Value boss = response["bosses"][id];
    poster["nameTxt"].setText(boss["name"].toString());
    poster["decTxt"].setText(boss["description"].toString());
    poster["bgMc"].gotoAndStop(currentZone);
    showZoneLevels(poster["lvMc"]);
    showDrops(icons, numberedClips(poster, "item", dropsOnAPoster), boss["rewards"]);
    icons.loadIconSWF("enemy", id, poster["bossHolder"], bossPicture);
}

// The figures that the skip status knows better.
void HuntingHouse::refreshDetail()
{
    const Value status = skip.status();
    if (status.has("material"))
        showBadges(status["material"]);
    // A status can arrive while no zone is open. The badges are worth showing even then, the
    // posters are not.
    if (!bossDetailMc.isVisible())
        return;
    detail["huntingPassMc.HuntingTicketTxt"].setText(zoneCost());
    for (int index = 0; index < (isHardZone ? 2 : 1); ++index) {
        const Clip poster = detail.numbered("detailMc", index);
        // Until a status names the rewards they are reckoned from the level: level 30 shows 6000
        // gold and 3000 experience.
        poster["goldMc.txt"].setText(status["reward_gold"].orElse(Character.level() * 200).toInt64());
        poster["xpMc.txt"].setText(status["reward_xp"].orElse(Character.level() * 100).toInt64());
    }
}

// Withdrawing also hides the skip button and its popup, which would otherwise outlast the zone
// they belong to.
void HuntingHouse::closeDetail()
{
    skip.withdraw();
    bossDetailMc.hide();
}

// The server's cost for the stage goes first. Without one it is 10 for a hard zone and 5 for an
// easy one.
int HuntingHouse::zoneCost() const
{
    return skip.stage()["cost"].orElse(isHardZone ? HARD_BOSS_REQUIREMENT : EASY_BOSS_REQUIREMENT).toInt();
}

SkipBattle::Fee HuntingHouse::skipFee() const
{
    const int cost = zoneCost(), owned = skip.status()["material"].toInt();
    // Whole skips only: 47 badges at 10 each pay for 4. A cost of 0 would divide by zero, so it
    // counts as no limit at all.
    return {.enoughFor = cost > 0 ? owned / cost : std::numeric_limits<int>::max(),
            .lacking = QString("You need %1 Kari Badges to skip this boss.").arg(cost),
            .each = QString("Each skip costs %1 Kari Badges + 1 skip.").arg(cost),
            .left = "Kari Badges: " + QString::number(owned)};
}

// ---- Badges.

void HuntingHouse::claimDaily()
{
    // Without an overlay the button can be pressed again while the claim is under way. The second
    // press finds the flag already set and does nothing, and success and failure both lead to
    // onDailyAnswered(), which clears it.
    if (std::exchange(isClaiming, true))
        return;
    change("HuntingHouse.dailyClaim", asPlayer(), buying(badgeReward(dailyBadges()), {}),
           &HuntingHouse::onDailyAnswered)
        .withoutOverlay()
        .otherwise(&HuntingHouse::onDailyAnswered);
}

void HuntingHouse::onDailyAnswered(const Value& reply)
{
    isClaiming = false;
    dailyMc.hide();
    isSuccess(reply) ? showBadges(reply["material"]) : reportFailure(main, reply);
}

void HuntingHouse::openShop()
{
    stepper.offer({"token", tokensPerBadge});
    popupBuyItemMc.show();
}

void HuntingHouse::buyBadges()
{
    if (std::exchange(isBuying, true))
        return;
    // Taken once and handed on with the call, so the message names what was ordered even if the
    // stepper moves meanwhile. At 5 tokens each, 3 badges cost 15.
    const int amount = stepper.amount();
    change("HuntingHouse.buyMaterial", asPlayer(amount), buying(badgeReward(amount), stepper.total()),
           &HuntingHouse::onPurchaseAnswered, amount)
        .withoutOverlay()
        .otherwise([this](const Value& reply) { onPurchaseAnswered(0, reply); });
}

void HuntingHouse::onPurchaseAnswered(int amount, const Value& reply)
{
    // Cleared before any of the returns below, or one refusal would block buying for as long as
    // the screen is open.
    isBuying = false;
    if (reply["status"].toInt() == 2)
        return main.showMessage(reply["result"].toString());
    if (!isSuccess(reply))
        return main.getError(reply["error"].toString());
    showBadges(reply["material"]);
    main.showMessage(QString::number(amount) + " Kari Badge Successfully Bought!");
}

// ---- Setting out.

void HuntingHouse::startHunt()
{
    if (hasSkillEquipped(main))
        change("HuntingHouse.startHunting", {Character.char_id, currentZone, Character.sessionkey}, payBadges,
               &HuntingHouse::onHuntStarted)
            .startsBattle();
}

void HuntingHouse::onHuntStarted(const Value& reply)
{
    // The digest is taken over the parts in turn, so their order is part of the check. Here the
    // zone leads, while the garden starts with the character.
    if (!hashFits(main, reply, {currentZone, Character.char_id, reply["code"]}, invalidHash))
        return;
    fightAgainst(main,
                 {.code = reply["code"],
                  .finish = "HuntingHouse.finishHunting",
                  .arguments = "id target code digest key report",
                  .target = currentZone,
                  .origin = "HuntingHouse"},
                 currentBoss, zoneBackgrounds.value(currentZone - 1, "mission_01"));
    destroy();
}
