/*
 * Runs the clan's home screen: it draws the player's and the clan's figures from `ClanState` and
 * `Character`, opens the other clan screens, and keeps the figures fresh by polling. Drawing goes
 * through `setDisplay`, which the constructor, a HUD change and a stamina reply with a fresh
 * member record call alike, so it must bear being run again and again. `checkTimeleft` starts the
 * clocks and the first stamina request; after that, each reply sets the timer for the next one.
 * When the season's clock runs out, `getNextSeason` takes the new season and starts the round
 * again.
 */
#include "features/clan/ClanVillage.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "app/kit/GF.h"
#include "app/kit/PlayerArt.h"
#include "features/chat/WorldChat.h"
#include "features/clan/ClanBattle.h"
#include "features/clan/ClanHall.h"
#include "features/clan/ClanPopups.h"
#include "net/AmfManager.h"
#include "platform/data/Gaps.h"
#include "platform/data/Json.h"

namespace {

// Counted from the answer to the next request, so a slow server spaces the polls further apart.
constexpr int pollSeconds = 10;
constexpr int refillMinutes = 30;

void showClanClock(const Clip& clock, const Countdown::TimeLeft& left)
{
    clock["daysTxt"].setText(left.days);
    clock["hoursTxt"].setText(left.hours);
    clock["minutesTxt"].setText(left.minutes);
}

// In tenths, so that level 3 of 1000 is 1900 and not a hair less.
QString raisedByBuilding(const QString& stat, const char* building)
{
    // The last division drops the fraction: 105 at level 1 is 105 * 13 / 10, shown as 136.
    const qint64 tenths = 10 + 3 * ClanState.clan_data[building].toInt();
    const QString value = QString::number(StatManager.calculate_stats_with_data(stat).toInt64() * tenths / 10);
    return value + u'/' + value;
}

QColor colorOfBattleLoad(int percent)
{
    // Tested from the top down, so the first bound reached decides: 80 fails the test for 100 and
    // takes the colour for 75.
    return percent >= 100 ? 0x6DFF66 : percent >= 75 ? 0xFFFF66 : percent >= 50 ? 0xFFAA33 : 0xFF5555;
}

} // namespace

ClanVillage::ClanVillage(Main& main) : ClanScreen(main, "ClanVillage"), onlinelist(makeScreen<WorldChat>(main, "clan"))
{
    belongTo(ClanState.clan_data);
    wireButtons();
    setDisplay();
    checkTimeleft();
    if (ClanState.clan_timestamp && ClanState.clan_timestamp->secondsLeft() == 0) // during a battle
        getNextSeason();
    onlinelist->manualClose();
}

void ClanVillage::wireButtons()
{
    onClick(clip["btn_village"], [this] { leaveClanVillage(main); });
    onClick(clip["btn_clanHall"], &ClanVillage::openHall);
    onClick(clip["btn_clanBattle"], [this] { showScreen<ClanBattle>(clip, main); });
    onClick(clip["btn_staminaPanel"], [this] { showScreen<ClanStamina>(clip, main); });
    // The panel is handed `checkTimeleft` because a redraw doesn't start the booster's clock;
    // without it a new `prestige_boost` would not be counted down until the clocks are next
    // started.
    onClick(clip["btn_prestigeBooster"],
            [this] { showScreen<ClanPrestigeBooster>(clip, main, scope.guard([this] { checkTimeleft(); })); });
    onClick(clip["btn_Scroll_Clan_Shop"], [this] { main.loadPanel("Popups.Scroll_Clan_Shop"); });
    onClick(clip["btn_clanReward"], &ClanVillage::openRewards);
    onClick(clip["btn_fame"], [this] { main.loadPanel("Panels.WallOfFame"); });
    onClick(clip["btn_repsim"], [this] { main.openWebPage("clan"); });
    scope.on(clip["btn_ClanOnlineList"], Event::Click, [this](Event&) { onlinelist->show(); });
}

void ClanVillage::setDisplay()
{
    const Value clan = ClanState.clan_data;
    for (const ClanBuilding& building : clanBuildings) {
        const Clip button = clip[building.button];
        // Frames count from 1, so level 0 is frame 1 and level 3 is frame 4.
        button["levels"].gotoAndStop(building.level() + 1);
        // Decided at each redraw, so a player who gains or loses the rank gains or loses the
        // upgrade without reopening the village. The handler may hold `building` by reference
        // because the table has static storage.
        if (leadsClan())
            onClick(button, [this, &building] { openUpgrade(building); });
        else
            offClick(button);
    }
    showHead();
    showPlayer();
    // 30 to begin with and 10 for each level of the ramen shop: level 2 reads "+50/30 min".
    clip["staminaPlusText"].setText(QString("+%1/30 min").arg(30 + 10 * clan["ramen"].toInt()));
    clip["txt_clan_name"].setText(clan["name"].toString());
    clip["txt_rep"].setText(clan["reputation"].toString());
    clip["txt_members"].setText(outOf(clan["members"], clan["max_members"]));
    clip["txt_clan_gold"].setText(clan["golds"].toString());
    clip["txt_clan_tokens"].setText(clan["tokens"].toString());
    // Has to follow the stamina text above, which it replaces when the server sends a wording of
    // its own.
    updateBattleLoad();
}

// The forge leads to the bag, where the hair can be changed.
void ClanVillage::showHead()
{
    const QString hair = Character.character_hair + Character.character_color_hair;
    // The exchange notes the new hair and gives back the old, so an unchanged head isn't rebuilt
    // at each poll. `hairOnShow` starts without a value, which equals no string, so the first call
    // does draw.
    if (std::exchange(hairOnShow, hair) == hair)
        return;
    // The old head goes first, or the new one would be laid on top of it.
    GF::removeAllChild(clip["headMc.face_mc"]);
    getPlayerHead(main, clip["headMc.face_mc"]).setScale(2.1);
}

void ClanVillage::showPlayer()
{
    clip["txt_hp"].setText(raisedByBuilding("hp", "hot_spring"));
    clip["txt_cp"].setText(raisedByBuilding("cp", "temple"));
    clip["txt_name"].setText(Character.character_name);
    clip["levelTxt"].setText(Character.character_lvl);
    clip["txt_gold"].setText(Character.character_gold);
    clip["txt_tokens"].setText(Character.account_tokens);
    clip["txt_onigiri"].setText(Character.getMaterialAmount(onigiriId));
    clip["txt_prestige"].setText(ClanState.clan_char_data["prestige"].toString());
    showClanStamina(clip);
}

void ClanVillage::updateBattleLoad()
{
    const Value member = ClanState.clan_char_data;
    const Clip load = clip["battleLoad"];
    // A member record without `battle_load` hides the gauge and leaves the stamina text as
    // `setDisplay` wrote it.
    load.setVisible(member.has("battle_load"));
    if (!load.isVisible())
        return;
    if (member.has("stamina_regen_text"))
        clip["staminaPlusText"].setText(member["stamina_regen_text"].toString());
    const int percent = member["battle_load_reward"].toInt();
    load["txt"].setText("Battle Load " + member["battle_load"].toString() + u'/' +
                        member["battle_load_max"].toString() + "\nReward " + QString::number(percent) + u'%');
    load["txt"].setTextColor(colorOfBattleLoad(percent));
}

void ClanVillage::checkTimeleft()
{
    const qint64 boost = ClanState.clan_char_data["prestige_boost"].toInt64();
    const Clip boosterClock = clip["prestigeBoosterEnd"];
    boosterClock.setVisible(boost > 0);
    if (boost > 0)
        booster.start(Deadline(boost), std::bind_front(showClanClock, boosterClock),
                      [boosterClock] { Clip(boosterClock).hide(); });
    // Without a season's deadline neither the season's clock nor the polling is started from here.
    if (!ClanState.clan_timestamp)
        return;
    season.start(*ClanState.clan_timestamp, std::bind_front(&ClanVillage::showSeason, this),
                 [this] { getNextSeason(); });
    // Called again, this doesn't add a second round of polling, since `getStamina` first stops the
    // timer that is waiting.
    getStamina();
}

void ClanVillage::showSeason(const Countdown::TimeLeft& left)
{
    showClanClock(clip["clanSeasonEnd"], left);
    // Frames 1 to 30 follow the current half hour: with 45 minutes left it is 30 - 15 = 15, with
    // 31 left it is 29, and with 30 left it is 30.
    clip["staminaPlusMc"].gotoAndStop(int(refillMinutes - left.minutes % refillMinutes));
}

// Reputation begins anew with it.
void ClanVillage::getNextSeason()
{
    const auto enter = [this](const Value& next) {
        // `ClanState` takes the season before `checkTimeleft` reads the deadline from it. A reply
        // without a season number leaves the old number standing.
        ClanState.takeSeason(next);
        Character.clan_season_number = next["season"].orElse(Character.clan_season_number);
        checkTimeleft();
        refreshData();
    };
    ask(Clan.getSeason(), enter).unseen();
}

void ClanVillage::getStamina(bool isPoll)
{
    nextPoll.stop();
    PendingCall asking = ask(Clan.getStamina(), &ClanVillage::onStamina);
    asking.otherwise([this](const Value& reply) {
        // Only a lost connection is worth another try, in ten seconds. Any other failure is taken
        // to mean that the player has no place here, and no further poll is set.
        if (!AmfManager::isConnectionLost(reply))
            return turnOut(main, reply);
        main.showMessage("Unable to get stamina data");
        awaitNextPoll();
    });
    isPoll ? asking.unseen() : asking.withoutOverlay();
}

void ClanVillage::onStamina(const Value& reply)
{
    // A reply without a member record changes nothing on show, but the polling goes on.
    if (reply["char"].isRecord()) {
        ClanState.clan_char_data = reply["char"];
        setDisplay();
    }
    awaitNextPoll();
}

void ClanVillage::awaitNextPoll()
{
    // At most one timer waits at a time, whichever path led here.
    nextPoll.stop();
    nextPoll = after(pollSeconds * 1000, &ClanVillage::getStamina, true);
}

// On fresh records: the other leader may have raised it.
void ClanVillage::openUpgrade(const ClanBuilding& building)
{
    refreshData([this, &building] { showScreen<ClanUpgrade>(clip, main, building); }, true);
}

void ClanVillage::openHall()
{
    // The hall before this one is closed first, so that two don't lie on top of each other.
    if (clan_hall)
        clan_hall->destroy();
    clan_hall = showScreen<ClanHall>(clip, main);
}

// Only a page that could be read is kept.
void ClanVillage::openRewards()
{
    if (rewardsPage.isRecord())
        return showRewards();
    // A second press while the page is loading is dropped, not queued.
    if (!loaderAsset.isIdle())
        return;
    loaderAsset.add({main.serverUrl("/api/clan/rewards"), LoadRequest::Text}, [this](const Loaded& page) {
        const Result<Value> read = json::read(page.text.toUtf8());
        // `rewardsPage` stays as it was, so the next press loads the page again.
        if (!read)
            return main.showMessage("Cannot initialize banner, please retry again");
        rewardsPage = withoutGaps(*read);
        showRewards();
    });
}

void ClanVillage::showRewards()
{
    if (rewardsPage.has("data"))
        main.getPromotion(rewardsPage["data"]);
}

void ClanVillage::onDestroy()
{
    // Let go first, so that a HUD change can't redraw a village that is closing.
    following.reset();
    Clan.destroy();
    onlinelist->destroy();
    // The callback of a load still under way holds `this`, so it mustn't outlast the screen.
    loaderAsset.clear();
    LoadQueue::named("assets").clear();
}
