/*
 * Carries out what players buy with tokens and brings the character, the balance and the screens
 * into line. Attribute resets and instant training go through request(), which runs a result
 * method once the server has answered without an error. Hair has its own path, with signed
 * arguments and a different check of the reply. The result methods work on the main character and
 * on whichever screen is open when the reply comes.
 */
#include "legacy/client/link/Token.h"

#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"

namespace legacy {

// Changes only the client's copy of the balance: with 1000 tokens, a reset of attribute points
// leaves 700.
void Token::pay(int tokens)
{
    Account& account = the<Account>();
    account.setBalance(account.getAccountBalance() - tokens);
}

// Calls the server; only an answer that is no error goes on.
void Token::request(const char* service, const Value& arguments, void (Token::*succeeded)())
{
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service(service, arguments, [this, succeeded](const Value& reply) {
        // Any status other than "0" counts as success. The character is looked up again because it
        // may have gone while the call was out, and the result methods use it unchecked.
        if (reply["status"].toString() == AMFData::STATUS_ERROR)
            the<Requests>().onError(reply["error"].toString());
        else if (the<Party>().getMainChar())
            (this->*succeeded)();
    });
}

void Token::resetAP()
{
    const Account& account = the<Account>();
    request("CharacterDAO.resetAPbyToken", {account.getAccountSessionKey(), account.getAccountBalance()},
            &Token::resetAPResult);
}

void Token::resetAPResult()
{
    pay(TokenData::TOKEN_FOR_RESET_AP);
    Character& character = *the<Party>().getMainChar();
    for (const char* points : DBCharacterData::ALL_ATTRIBUTE_POINTS)
        character.updateData(points, 0);
    // The original status is restored only when the player is on the map.
    if (the<Movies>().checkGameStatus() == Timeline::MAP)
        character.restoreOriginalStatus();
    the<MapMenu>().mapMenu()->refreshAP();
    the<MapMenu>().updateMenu();
    the<Requests>().hideAmfLoading();
}

// Works on the current panel, so it must be called while that panel is open.
void Token::recustomization()
{
    pay(TokenData::TOKEN_FOR_RECUSTOMIZATION);
    const auto panel = codeOf<PanelMovie>(the<Panel>().curPanel());
    panel->finalizeCustomization();
    panel->saveAppearance();
}

void Token::instantTrain()
{
    const auto trainee = the<Party>().getMainChar();
    if (!trainee) // after a fatal error
        return;
    const bool isOnPanel = the<Movies>().checkGameStatus() == Timeline::PANEL;
    Out::debug("token", isOnPanel ? "stop the panel's training timer" : "stop the map menu's training timer");
    // The training timer belongs to the screen that shows it. It is stopped before the request
    // goes out, so that it doesn't run on while the reply is awaited.
    if (isOnPanel)
        codeOf<PanelMovie>(the<Panel>().curPanel())->stopTrainingTimer();
    else
        the<MapMenu>().mapMenu()->stopTrainingTimer();

    const Account& account = the<Account>();
    request("CharacterDAO.instantTrainByToken",
            {account.getAccountSessionKey(), account.getAccountBalance(), trainee->trainingSkill()["id"]},
            &Token::instantTrainResult);
}

void Token::instantTrainResult()
{
    pay(TokenData::TOKEN_FOR_INSTANT_TRAINING);
    const QString popup = the<EventState>().isPopupType;
    // This test comes before the one for the panel, so an open "village" or "gear" popup wins even
    // there. The character then checks the skill itself, and the map's side buttons follow in its
    // callback.
    if (the<FeatureControl>().FEATURE_ESSENCE && (popup == "village" || popup == "gear")) {
        the<Requests>().hideAmfLoading();
        the<Party>().getMainChar()->verifyTrainingSkill([this] { the<VillageMap>().updateMapSideBtn(); });
    } else if (the<Movies>().checkGameStatus() == Timeline::PANEL) {
        codeOf<PanelMovie>(the<Panel>().curPanel())->finalizeInstantTrain();
    } else {
        the<MapMenu>().mapMenu()->finalizeInstantTrain();
        the<MapMenu>().updateMenu();
    }
}

// The server gets session key, sequence, hash and hair id in this order. The sequence is updated
// before the hash is taken, and again with each call, so build one list per request.
Value Token::signedHair(const QString& hairId)
{
    Shell& shell = the<Shell>();
    const QString sequence = shell.updateSequence();
    return {the<Account>().getAccountSessionKey(), sequence, shell.getHash(hairId), hairId};
}

void Token::buyHair(const QString& hairId)
{
    the<Requests>().showAmfLoading();
    // Doesn't use request(), whose result methods take no argument, while this one needs the hair
    // id. The loading sign goes before the reply is checked, so it disappears after a refusal as
    // well.
    the<AMFConnector>().service("CharacterManagement.buyHair", signedHair(hairId), [this, hairId](const Value& reply) {
        the<Requests>().hideAmfLoading();
        if (the<Requests>().validateAmfResponse(reply) && the<Party>().getMainChar())
            wearBoughtHair(hairId);
    });
}

void Token::wearBoughtHair(const QString& hairId)
{
    constexpr int boughtText = 26;
    the<Popups>().showInfo(the<Shell>().text(boughtText).toString());
    // The price comes from the hair's own record, not from TOKEN_FOR_BUY_HAIR.
    const Value hair = the<GameTables>().HAIR_DATA[hairId];
    pay(hair["token"].toInt());

    Character& character = *the<Party>().getMainChar();
    // The worn hair is named after the movie, so a swfName of "5" gives "hair_5", while the
    // inventory takes the plain id. setHair() comes first because changeHair() is given what
    // getHair() then returns.
    character.setHair("hair_" + hair["swfName"].toString());
    character.changeHair(character.getHair());
    character.addInventory(InventoryData::TYPE_HAIR, hairId);

    const auto panel = codeOf<PanelMovie>(the<Panel>().curPanel());
    // The panel keeps its own list of hair, which has to grow before the display is refreshed.
    panel->invHair.push(hairId);
    panel->updateHairDisplay();
    panel->updateGoldDisplay();
    the<TrackingSystem>().trackSale(TrackingCodes::SALE_HAIR_STYLE, hair["token"], hairId);
}

// Shows no loading sign and changes nothing on the character here; the reply is only checked for
// errors.
void Token::saveHairChange(const QString& hairId)
{
    the<AMFConnector>().service("CharacterManagement.changeHair", signedHair(hairId),
                                [this](const Value& reply) { the<Requests>().validateAmfResponse(reply); });
}

} // namespace legacy
