/*
 * Opens popups, exam and reward pages, and carries out what the buttons of some greetings ask for.
 * The class keeps little itself: it reads the player, the event state and the current screen from
 * the other parts of the client at the moment of each call, and hands the showing to panels, popup
 * libraries or clips. Pages that belong to the village check the map first and do nothing
 * elsewhere; such a request is dropped, not kept for later. Answers to the server go out with the
 * account's session key, and pictures are passed on to the loader.
 */
#include "legacy/client/shell/TimedPopups.h"

#include "legacy/client/data/DailyLoginEventData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/link/DynamicLoader.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/SNS.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/data/AppData.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"

namespace legacy {

void TimedPopups::showDailyLoginGift()
{
    const DailyLoginEventData event(context);
    using Event = DailyLoginEventData;
    // The location is given twice, as an argument of its own and within the record. Some fields
    // are constants of the event's class, while the language and the gift are asked of the `event`
    // object made for this call.
    the<Popups>().showEventDailyLoginGift(Event::dailyLoginLocation,
                                          Value::record({{"dailyLoginLocation", Event::dailyLoginLocation},
                                                         {"dailyLoginLang", event.dailyLoginLang()},
                                                         {"dailyLoginGift", event.dailyLoginGift()},
                                                         {"dailyLoginServerFunction", Event::dailyLoginServerFunction},
                                                         {"dailyLoginPanelLabel", Event::dailyLoginPanelLabel},
                                                         {"dailyLoginHideBtn", Event::dailyLoginHideBtn}}));
}

// ---- What the greetings' buttons do

void TimedPopups::redTicketYes()
{
    // Takes the eleventh entry of the text, as indexes start at 0. The message appears at once,
    // before the server has replied to the answer sent below.
    the<Popups>().showInfo(the<Shell>().text(1833)[10].toString());
    answerRedTicket(true);
}

void TimedPopups::redTicketNo()
{
    answerRedTicket(false);
}

// Both buttons end here and differ only in `yes`. The reply is handled later through `this`, so
// the object has to outlive the request.
void TimedPopups::answerRedTicket(bool yes)
{
    the<AMFConnector>().service("SmallEvent.replyAmazingDraw2014", {the<Account>().getAccountSessionKey(), yes},
                                [this](const Value& reply) { the<Requests>().validateAmfResponse(reply); });
}

void TimedPopups::callback1()
{
    // Every language but Chinese gets the English page. The query follows the slash that ends the
    // path, so the address ends in "/event_lucky_draw/?lang=zh" or "/event_lucky_draw/?lang=en".
    const char* language = AppData::lang == AppData::ZH ? "?lang=zh" : "?lang=en";
    the<PageBridge>().gotoURL(the<Data>().hosts.web + "/event_lucky_draw/" + language, "_blank");
}

void TimedPopups::callback2()
{
    the<SNS>().publishFeedById(SNSData::FEED_24, "", "", "", true);
}

void TimedPopups::confirmPlayerReadRegAccNotice()
{
    // Nothing here depends on the reply, so its handler is empty.
    the<AMFConnector>().service("CharacterDAO.AccRegTutNoticeRead", {the<Account>().getAccountSessionKey()},
                                [](const Value&) {});
}

// ---- Pages

bool TimedPopups::isOnMap() const
{
    // Asked anew on each call, since the player may have left the map since the last one.
    return the<Movies>().checkGameStatus() == Timeline::MAP;
}

void TimedPopups::showPanelOnMap(const char* panel)
{
    if (isOnMap())
        the<Panel>().show(panel);
}

void TimedPopups::showSenninExam()
{
    showPanelOnMap("Panel_lv80exam_battle");
}

void TimedPopups::showExam()
{
    showPanelOnMap("special_exam");
}

void TimedPopups::showjouninExamPage()
{
    showPanelOnMap("jouninPanel_exam");
}

void TimedPopups::showchuninExamPage()
{
    showPanelOnMap("chuninPanel_exam");
}

void TimedPopups::showInviteReward()
{
    // Leaves before the tracking call, so that only visits that really open the panel are counted.
    if (!isOnMap())
        return;
    the<TrackingSystem>().trackBuildingSelect("InviteReward");
    the<Panel>().show("invitFrdPanel");
}

void TimedPopups::showSpecialReward()
{
    if (isOnMap())
        the<Outside>().specialReward->show();
}

// ---- Clips of the code library

void TimedPopups::showClip(const char* holder, const char* className)
{
    // `className` must name an asset whose code is a `PopupMovie`, because that is what `show()`
    // is called on below. An asset that can't be found is logged and leaves the holder as it was.
    const auto clip = the<Umbravel>().getAsset(className);
    if (!clip) {
        Out::error("MainProcess", QString("There is no ") + className);
        return;
    }
    // The clip is put into its holder, a child of the main movie, before its own code is told to
    // show it.
    showIn(the<Shell>().getMainMc()[holder], clip);
    codeOf<PopupMovie>(clip)->show();
}

void TimedPopups::showPaymentStatus()
{
    showClip("attentionHolder", "umbravel.linkage.PaymentStatus");
}

void TimedPopups::showRoulette()
{
    showClip("rouletteHolder", "umbravel.linkage.Roulette");
}

void TimedPopups::dailyRouletteRotation(const Clip& wheel)
{
    // Only stops the wheel, at its first frame, once no spins are left. With spins remaining the
    // clip is not touched.
    if (the<EventState>().spinChance <= 0)
        wheel.gotoAndStop(1);
}

void TimedPopups::displayRouletteButton()
{
    const EventState& events = the<EventState>();
    const Clip button = the<MapMenu>().clip()["dailyRouletteBtn"];
    // All three conditions must hold. With the starting values, `showDailyRoulette` is 1 but
    // `spinChance` is 0, so the button stays hidden until a spin is granted. Both properties are
    // set either way, so calling this again after a change also takes the button away.
    const bool isOffered = isOnMap() && events.showDailyRoulette > 0 && events.spinChance > 0;
    button.setVisible(isOffered);
    button.setPointerEnabled(isOffered);
}

// ---- The popup library. What it tells of is counted as seen, even if it can't be shown.

void TimedPopups::showInviteFrdEventPopup()
{
    const auto player = the<Party>().getMainChar();
    // Reads the count and sets it to 0 in one step: with 3 accepted invitations the first call
    // gets 3 and the next gets 0. Without a player the count is 0.
    const int count = player ? std::exchange(player->invite_accepted, 0) : 0;
    if (isOnMap())
        the<Popups>().popup().showInviteFrdDailyLogin(count);
}

void TimedPopups::showVeteranReturnEventPopup()
{
    const auto player = the<Party>().getMainChar();
    // The same read and reset as for invitations, on a counter of its own, so neither popup uses
    // up the other's count.
    const int count = player ? std::exchange(player->veteran_return_fk_accepted, 0) : 0;
    if (isOnMap())
        the<Popups>().popup().showVeteranReturnDailyLogin(count);
}

// ---- Pictures

void TimedPopups::loadIcon(const QString& name, const Clip& holder, const QString& className, const Loaded& done)
{
    the<DynamicLoader>().load(the<Data>().genSwfFilePath("icons", name), holder, className, done);
}

void TimedPopups::loadAd(const QString& name, const Clip& holder, const QString& className, const Loaded& done)
{
    // The suffix is added whatever the language: "spring" is looked up as "spring_en". Callers
    // pass the name without it.
    the<DynamicLoader>().load(the<Data>().genSwfFilePath("ads", name + "_en"), holder, className, done, true);
}

} // namespace legacy
