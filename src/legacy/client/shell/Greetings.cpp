/*
 * Chooses at most one greeting for a player each time streamStartEvents runs, by walking a fixed
 * table from top to bottom and stopping at the first entry that is due. Each entry joins a
 * condition with what it does: an optional flag in EventState, a test, an action and the panel to
 * open. The entries read and change the event state, the character and TimedPopups through the
 * Visit built for that call. As long as something greets, onGameStart stays set, so a later call
 * walks the table again from the top. Once a walk finds nothing, the greetings end.
 */
#include "legacy/client/data/RankData.h"
#include "legacy/client/missions/DailyTasks.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/Visit.h"
#include "legacy/data/AppData.h"

namespace legacy {

// What may greet a player, the most important first. Most take back what brought them, so that the next one has its
// turn at the next visit.
struct TimedPopups::Greeting {
    // Null means that no flag is asked for. Otherwise it is tested before isDue, so isDue isn't
    // even called while the flag is off, and a flag whose isDue says no stays set for a later
    // walk.
    bool EventState::*once = nullptr; // the flag that calls for it, and that it takes back
    // By default always due, so that an entry with nothing but a flag is decided by that flag
    // alone.
    bool (*isDue)(const Visit&) = [](const Visit&) { return true; };
    // Runs before the panel is loaded. By default it does nothing, for entries that only open a
    // panel.
    void (*show)(const Visit&) = [](const Visit&) {};
    // If movie is null, no panel is loaded and show does all the work.
    const char *movie = nullptr, *className = nullptr; // the popup panel that opens then
};

// The position in this table is the priority, so moving an entry changes what a player sees first.
// Fields that an entry leaves out keep their defaults, and those it names must stand in the order
// of their declaration.
const TimedPopups::Greeting TimedPopups::greetings[] = {
    {.isDue =
         [](const Visit& visit) {
             // Both ends of the level range count: level 8 and the limit itself are still greeted.
             return visit.features.FEATURE_DAILY_SCRATCH && visit.the<TimedPopups>().isShowDailyScratch &&
                    visit.events.dailyRoulette_remainTime > 0 && visit.level >= 8 &&
                    visit.level <= EventState::DISPLAY_LEVEL_LIMIT_EVENT_LUCKY_DRAW;
         },
     .show = [](const Visit& visit) { visit.the<TimedPopups>().isShowDailyScratch = false; },
     .movie = "daily_login_3",
     .className = "umbravel.linkage.daily_login3"},
    {.isDue = [](const Visit& visit) { return visit.events.onceGiftLeft > 0; },
     .movie = "Popup_special_reward_100token",
     .className = "umbravel.linkage.xmas2014SpecialReward"},
    {.once = &EventState::claimNewYear2015Cloth,
     .movie = "Popup_NewYear_2015",
     .className = "umbravel.linkage.newYearClothing2015"},
    {.isDue = [](const Visit& visit) { return !visit.events.GiftBagEvent.isEmpty() && visit.level >= 5; },
     .show =
         [](const Visit& visit) {
             // The bag is held in a local before it leaves the list, and one goes at each call.
             // With two bags waiting, the first walk that gets here shows one and the next walk
             // the other, and only then do the entries below have their turn.
             const Value bag = visit.events.GiftBagEvent[0];
             visit.events.GiftBagEvent.removeAt(0);
             visit.the<Popups>().showEventGiftBag(bag);
         }},
    {.once = &EventState::showIngameNotice,
     .movie = "Popup_IngameNotice_Menu_2014",
     .className = "umbravel.linkage.IngameNoticeMenu2014"},
    {.isDue = [](const Visit& visit) { return visit.events.extraData["iphone_2015"].toInt() > 0; },
     .show = [](const Visit& visit) { visit.events.extraData.set("iphone_2015", 0); },
     .movie = "popup_luckydraw_iphone_2015",
     .className = "umbravel.linkage.LuckydrawIphone2015PS4"},
    {.once = &EventState::isShowDailyLogin,
     .isDue =
         [](const Visit& visit) {
             // The flag is not enough: if the player isn't grown, the feature is off or there is
             // no login data, the walk goes on and the flag remains.
             return visit.isGrown && visit.features.FEATURE_DAILY_LOGIN && visit.events.dailyLogin;
         },
     .movie = "daily_login",
     .className = "umbravel.linkage.Roulette2"},
    {.isDue =
         [](const Visit& visit) {
             // Both isShowRoulette and rouletteShown must be set. Only the second is taken back
             // when it greets, which is enough to keep the entry from being due again until
             // something sets it anew.
             const TimedPopups& popups = visit.the<TimedPopups>();
             return visit.isGrown && popups.isShowRoulette && popups.rouletteShown && visit.features.FEATURE_ROULETTE;
         },
     .show =
         [](const Visit& visit) {
             visit.the<TimedPopups>().rouletteShown = false;
             visit.the<TimedPopups>().showRoulette();
         }},
    // Before level 20 nothing else greets, whether there is a new task or not.
    {.isDue = [](const Visit& visit) { return visit.level < EventState::DISPLAY_LEVEL_LIMIT_NORMAL; },
     .show = [](const Visit& visit) { visit.the<DailyTasks>().getDailyTask(true); }},
    // From then on a new task is handed out quietly, and something else may greet.
    {.isDue =
         [](const Visit& visit) {
             // This test is there for its side effect. It runs at each walk that gets this far,
             // and its false lets the walk go on to the entries below.
             visit.the<DailyTasks>().getDailyTask(false);
             return false;
         }},
    {.isDue = [](const Visit& visit) { return !visit.the<TimedPopups>().specialAds.isEmpty(); },
     .show =
         [](const Visit& visit) {
             // The exchange hands the ads over and leaves null in their place in one step, so the
             // same ads don't greet twice.
             visit.the<Popups>().popup().showAds(std::exchange(visit.the<TimedPopups>().specialAds, nullptr));
         }},
    {.isDue = [](const Visit& visit) { return visit.character.invite_accepted > 0; },
     .show = [](const Visit& visit) { visit.the<TimedPopups>().showInviteFrdEventPopup(); }},
    {.isDue = [](const Visit& visit) { return visit.character.veteran_return_fk_accepted > 0; },
     .show = [](const Visit& visit) { visit.the<TimedPopups>().showVeteranReturnEventPopup(); }},
    {.once = &EventState::showFanPage,
     .isDue = [](const Visit& visit) { return visit.events.showLuckyPuzzleStatus == 2; },
     .show =
         [](const Visit& visit) {
             // The two answers capture TimedPopups itself and not the visit, which is a local of
             // streamStartEvents and may be gone when a button is clicked.
             TimedPopups& popups = visit.the<TimedPopups>();
             visit.the<Popups>().showPopup(
                 visit.text(1776, 0), visit.text(1776, 1), [&popups] { popups.callback1(); },
                 [&popups] { popups.callback2(); });
         }},
    {.isDue = [](const Visit& visit) { return visit.events.ItemExpiried && visit.isGrown; },
     .movie = "popup_expired_item",
     .className = "umbravel.linkage.ExpiryItemPopupPanel"},
    {.once = &EventState::isDisplayDailyLogin,
     .isDue =
         [](const Visit& visit) {
             return visit.isGrown && visit.events.DailyLoginEvent && !visit.events.DailyLoginEventReward.isEmpty();
         },
     .show = [](const Visit& visit) { visit.the<TimedPopups>().showDailyLoginGift(); }},
    // For an account without a password.
    {.once = &EventState::isDisplayRegTut,
     .isDue =
         [](const Visit& visit) {
             // All three must hold: no tutorial status yet, an account that isn't registered, and
             // a rank of CHUNIN or above.
             const LoginState& login = visit.the<LoginState>();
             return login.accRegTutStatus == LoginState::ACC_REG_TUT_STATUS_NONE &&
                    login.accRegActiveStatus == LoginState::ACC_REG_ACTIVE_STATUS_NOT_REGISTERED &&
                    visit.rank >= int(RankData::CHUNIN);
         },
     .movie = "Popup_Password_2014",
     .className = "umbravel.linkage.AccRegNotice"},
    {.isDue = [](const Visit& visit) { return visit.events.extraData["amazing_draw_2014_redraw_ask"].toInt() != 0; },
     .show =
         [](const Visit& visit) {
             TimedPopups& popups = visit.the<TimedPopups>();
             visit.the<Popups>().showConfirmation(
                 visit.the<Shell>().text(1880).toString(), [&popups] { popups.redTicketYes(); },
                 [&popups] { popups.redTicketNo(); });
         }},
    {.isDue = [](const Visit& visit) { return visit.events.extraData["emblem_type_upgrade_display"].toBool(); },
     .show = [](const Visit& visit) { visit.events.extraData.set("emblem_type_upgrade_display", false); },
     .movie = "popup_newemblem",
     .className = "umbravel.linkage.EmblemClaimChange"},
};

// Returns early once a walk has ended without a greeting, after leaving the tutorial, or while
// there is no main character. The last case leaves onGameStart as it is, so a later call can still
// greet.
void TimedPopups::streamStartEvents()
{
    EventState& events = the<EventState>();
    const auto character = the<Party>().getMainChar();
    if (!onGameStart || hasShownPopup || events.exitFromTutorial || !character)
        return;
    // On these platforms the flag is taken back before the walk, so the entry that depends on it
    // is passed over.
    if (QStringList{AppData::FB, AppData::MP, AppData::OK}.contains(AppData::type))
        events.isShowDailyLogin = false;

    const Visit visit(context, *character);
    for (const Greeting& greeting : greetings) {
        if ((greeting.once && !(events.*greeting.once)) || !greeting.isDue(visit))
            continue;
        // Taken back before show runs, so whatever show calls already finds the flag off.
        if (greeting.once)
            events.*greeting.once = false;
        greeting.show(visit);
        if (greeting.movie)
            the<Screens>().loadPopupPanel(greeting.movie, greeting.className);
        // Leaves without touching onGameStart, which is what lets the next call show the next
        // greeting.
        return;
    }
    // Reached only when no entry was due. Either of these two is enough to stop the following
    // calls at the check above.
    onGameStart = false;
    hasShownPopup = true;
}

} // namespace legacy
