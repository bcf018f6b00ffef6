/*
 * Checks server replies, applies what they change and handles fatal errors. A reply enters through
 * validateAmfResponse, which either updates the inventory, xp, gold and token balance and returns
 * true, or passes the error to onError and returns false. onError locks the game, drops the main
 * character and keeps the first error for the error screen. The server check at the start and the
 * filter for table records end in the same fatal path when they fail.
 */
#include "legacy/client/shell/Requests.h"

#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/items/Toolkit.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

void Requests::initAmf()
{
    the<AMFConnector>().initAmf();
    DBCharacter::registerClass(context);
}

void Requests::showAmfLoading()
{
    the<Outside>().amfLoader->show();
}

void Requests::hideAmfLoading()
{
    the<Outside>().amfLoader->hide();
}

void Requests::checkAmf()
{
    // The signed text and its signature travel in the same request, so both have to come from the
    // same value of cls.
    const QString signature = the<Shell>().getHash(cls);
    showAmfLoading();
    the<AMFConnector>().service("SystemService.checkAmf",
                                {the<Data>().BUILD_NO, cls, signature, the<Account>().getAccountSessionKey()},
                                [this](const Value& reply) {
                                    if (!validateAmfResponse(reply))
                                        return;
                                    the<Umbravel>().gotoSelchar();
                                    hideAmfLoading();
                                });
}

void Requests::onError(const QString& code, const QString& message)
{
    the<Shell>().gameLockout = true;
    the<Party>().removeMainChar();
    // A null code means that no error has happened yet, so a null argument is stored as an empty
    // text to count as one. Later errors don't overwrite the first: after "106", a call with "0"
    // leaves "106" in place.
    if (_errorCode.isNull()) {
        _errorCode = code.isNull() ? "" : code;
        _errorMessage = message;
    }
    Out::error(
        "Main",
        QString("onError :: code %1 :: _errorCode %2 :: _error_message %3").arg(code, _errorCode, _errorMessage));
    // Tracks the code of this call, which can differ from the stored first one.
    the<TrackingSystem>().trackErrorCode(code);
    // The error is shown while the main clip is still held; releasing it has to come afterwards.
    if (the<Shell>().getMainMc())
        the<Umbravel>().showError();
    the<Shell>().releaseMainMc();
}

bool Requests::validateAmfResponse(const Value& reply)
{
    // A reply without a status can't be judged at all and ends in the default error code "0".
    if (reply["status"].isNone()) {
        onError();
        return false;
    }
    const QString status = reply["status"].toString(), error = reply["error"].toString();
    if (status == AMFData::STATUS_SUCCESS) {
        if (reply["update_inventory"].toBool())
            updateInventory(reply["update_inventory"]);
        if (Value& extraData = the<EventState>().extraData; reply["reduce_xp_bonus_time"].toBool())
            extraData.set("emblem_xp_bonus_times", extraData["emblem_xp_bonus_times"].toInt() - 1);
        return true;
    }
    // For this one error the server's own message is passed on; others get an empty one. If the
    // character can be recovered, its fields are stored before onError brings up the error screen.
    const bool isDisabled = status == AMFData::STATUS_ERROR && error == "1100";
    if (isDisabled && reply["recover"].toBool()) {
        _errorRecover = true;
        _errorRecoverObj = Value::record();
        for (const char* field : {"character_id", "character_name", "character_level"})
            _errorRecoverObj.set(field, reply[field]);
    }
    onError(error, isDisabled ? reply["error_message"].toString() : "");
    return false;
}

// The amounts are totals.
void Requests::updateInventory(const Value& changes)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    // Remembered before the xp is set, as that can raise the level. The comparison further down
    // detects the rise.
    const unsigned level = player->getLevel();
    if (const Value items = changes["add_item_id"]; !items.isEmpty()) {
        the<Toolkit>().addInventoryByArray(items, changes["add_pet_data"]);
        // The reward is shown unless the server sends an explicit false: a missing field or one of
        // another type still shows it.
        if (const Value show = changes["showPopup"]; !show.isBool() || show.toBool())
            showReward(items);
    }
    if (const Value items = changes["remove_item_id"]; !items.isEmpty())
        the<Toolkit>().removeInventoryByArray(items, changes["remove_pet_data"]);

    // The pet's xp is read only when the reply has the player's xp too.
    if (changes.has("xp"))
        player->setXp(changes["xp"].toInt(), changes["pet_xp"].toInt());
    if (player->getLevel() > level) {
        the<Popups>().showLevelUp();
        the<MapMenu>().updateLvStatusBar();
        the<Screens>().initMapButtons();
    }
    // Asks whether the field is there, not whether it is nonzero: a total of 0 gold is applied,
    // while a missing total leaves the amount alone.
    if (changes.has("gold"))
        player->setGold(changes["gold"].toInt64());
    if (changes.has("token"))
        the<Account>().setBalance(changes["token"].toInt());
    the<MapMenu>().updateMenu();
}

void Requests::showReward(const Value& items)
{
    // Any language besides these two gets the Spanish text.
    const QString& language = AppData::lang;
    the<Popups>().showInfo(language == AppData::ZH   ? "獲得獎勵"
                           : language == AppData::EN ? "Get Reward"
                                                     : "Consigue Premio");
    the<Popups>().dialog("showGetReward", items);
}

void Requests::onAmfResult(const Value& reply)
{
    if (!validateAmfResponse(reply))
        onError();
}

bool Requests::dataFilter(const Value& record)
{
    const Value development = record["development"];
    // The mark may be text or a number, and either form of 0 means released.
    const bool isReleased =
        development.isText() ? readNumber(development.toString()) == 0 : development.toNumber() == 0;
    if (isReleased || testBuild.contains(the<Data>().BUILD_NO))
        return true;
    // An unreleased record outside a test build isn't just skipped: it ends the game with this
    // error.
    onError("106");
    return false;
}

} // namespace legacy
