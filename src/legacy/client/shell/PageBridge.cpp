/*
 * Carries calls between the client and the page around it: callJS goes out, and the callbacks
 * registered by addJSCallBack come in. A granted permission starts a chain: the friends are
 * fetched anew, their observers are told, and the page is asked which permissions it has. When the
 * page reports user_friends, the permission's observers are told as well. The rest opens addresses
 * or dialogs, chosen by the platform in AppData::type.
 */
#include "legacy/client/shell/PageBridge.h"

#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"

namespace legacy {

// The functions in the list also count as a wall post for the achievements. They count as soon as
// the page has been called, without waiting for an outcome, and not at all without a page.
void PageBridge::callJS(const QString& function, const Value& values)
{
    static const QStringList feeds{"publishFeed", "showFeed", "feedDailyTask", "showRankupFeed"};
    if (!the<Outside>().page->isAvailable())
        return;
    the<Outside>().page->call(function, values);
    if (feeds.contains(function))
        the<Achievement>().updateCharStat(AchievementData::WALLFEED_POSTED);
}

// ---- What the page may call

void PageBridge::addJSCallBack()
{
    // The names are the contract with the page's scripts and must match them. Arguments come as
    // one list and are taken by position. The handlers keep this object's address, so it has to
    // outlive the page's calls.
    HostingPage& page = *the<Outside>().page;
    if (!page.isAvailable())
        return;
    page.addCallback("getNewsfeedReward", [this](const Value& values) { getNewsfeedReward(values[0].toInt()); });
    page.addCallback("closeNewsfeed", [this](const Value&) { closeNewsfeed(); });
    page.addCallback("requestPermissionCallback", [this](const Value& values) {
        requestPermissionCallback(values[0].toString(), values[1].toBool());
    });
    page.addCallback("checkWhatPermissionCallback",
                     [this](const Value& values) { checkWhatPermissionCallback(values[0]); });
}

void PageBridge::getNewsfeedReward(int gold)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    player->updateGold(gold);
    the<MapMenu>().updateMenu();
    the<AMFConnector>().service("CharacterService.getNewsfeedReward",
                                {the<Account>().getAccountSessionKey(), player->getCharacterId(), gold},
                                [this](const Value& reply) {
                                    // The popup closes only when the reply is no error; otherwise
                                    // the error goes to Requests and the popup is left as it is.
                                    if (reply["status"].toString() == AMFData::STATUS_ERROR)
                                        the<Requests>().onError(reply["error"].toString());
                                    else
                                        closeNewsfeed();
                                });
}

void PageBridge::closeNewsfeed()
{
    the<TimedPopups>().hideNewsfeedRewardPopup();
}

// The permission's name isn't looked at: any that is granted has the friends fetched, with refresh
// set.
void PageBridge::requestPermissionCallback(const QString&, bool granted)
{
    if (granted)
        getAppFBFriends([this](const Value& friends) { gotAppFriends(friends); }, true);
}

void PageBridge::checkWhatPermissionCallback(const Value& permissions)
{
    // A reference, so that setting it below changes the shared event state. Once it is true, later
    // reports return here and the observers aren't told again.
    Value& isGranted = the<EventState>().facebookPermissionUserFriends;
    if (isGranted.toBool() || !permissions.contains("user_friends"))
        return;
    the<Sequences>().notifyFriendPermissionObserverList(true);
    isGranted = true;
}

// ---- Friends who play

void PageBridge::getAppFBFriends(const Friends& answer, bool refresh)
{
    // On other platforms the answer is never called, so nothing should wait for it.
    if (AppData::type == AppData::FB)
        the<SNS>().getAppFriends(answer, refresh);
}

void PageBridge::gotAppFriends(const Value& friends)
{
    // The observers get the list before the page is asked for the permissions, whose answer comes
    // in separately through checkWhatPermissionCallback.
    the<Sequences>().notifyFriendListObserverList(friends);
    callJS("checkWhatPermissions");
}

// ---- Ways out of the game

void PageBridge::gotoURL(const QString& address, const QString& window)
{
    // Any other window name is ignored without a message. "_self" is opened as "_top", which
    // replaces the whole page and not just the frame with the game.
    if (window == "_self")
        the<Outside>().page->openAddress(address, "_top"); // in place of the game
    else if (window == "_blank")
        the<Outside>().page->openAddress(address, window);
}

void PageBridge::gotoPaymentGateway()
{
    // Facebook has its own dialog in the page, and the others open a window. For OK and MP the
    // account's number is appended directly to the address, so with account 42 it ends in
    // "42&lang=" and the language. That address must therefore already end where a number can
    // follow.
    const Data& data = the<Data>();
    if (AppData::type == AppData::FB)
        callJS("PopupPurchase");
    else if (AppData::type == AppData::OK || AppData::type == AppData::MP)
        gotoURL(data.PAYMENT_GATEWAY() + QString::number(the<Account>().getAccountId()) + "&lang=" + AppData::lang,
                "_blank");
    else
        gotoURL(AppData::isSN() ? data.PAYMENT_GATEWAY() : data.PAYMENT_PHP(), "_blank");
}

void PageBridge::buyCrystal()
{
    gotoURL(the<Data>().EARN_TOKEN_URL(), "_blank");
}

void PageBridge::gotoEarnTokenPage()
{
    gotoURL(the<Data>().hosts.web + "/earn-token.php", "_blank");
}

void PageBridge::showInviteFriend()
{
    // On platforms other than these the call does nothing.
    if (AppData::type == AppData::TS || AppData::type == AppData::FB || AppData::isSN())
        callJS("showInviteDialog");
}

} // namespace legacy
