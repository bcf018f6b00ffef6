/*
 * Decides when earned experience and gold go to the server, and handles what comes back. Outside a
 * mission a report leaves at once; during one, battle gains pile up until the mission ends or a
 * special mission's limit would be passed. Items used in battle travel with the report and are
 * then cleared. The reply may bring rewards to show, and can lead to a request for a scratch card.
 */
#include "legacy/client/objects/GainsInMission.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/social/FeatureControl.h"

namespace legacy {

void GainsInMission::save(const Gains& earned, const QString& missionId, int result, const QString& state)
{
    const bool isOnMission = !the<Mission>().onMission().isNull();
    if (!isOnMission) {
        send(earned, missionId, result, 0);
        earner.itemUsedInBattle = Value::list();
    } else if (missionId.isEmpty()) {
        // Must come before the addition, so that the report leaves without this battle's gains.
        sendBeforeCap(earned, missionId, result);
        held += earned;
    } else {
        // The mission's own gains join those still held from its battles, so one report carries
        // both.
        held += earned;
        finishMission(missionId, result, state);
    }
}

// One mission's battles may only bring so much at a time.
void GainsInMission::sendBeforeCap(const Gains& earned, const QString& missionId, int result)
{
    // Applies to special missions alone. A sum equal to the cap is still held. Were the cap 100,
    // with 80 held and 30 earned, the 80 would go now and the 30 would start the next sum.
    if (!MissionData::SPECIAL_MISSION.contains(the<Mission>().curMissionID) ||
        held.xp + earned.xp <= MissionData::SPECIAL_MISSION_XP_CAP)
        return;
    send(held, missionId, result, 0);
    resetCacheBattle();
}

// A character that was made in this run isn't known to the server before its first mission is over.
void GainsInMission::finishMission(const QString& missionId, int result, const QString& state)
{
    const bool isFirst = the<Party>().isNewCharByCreate && missionId == "msn0";
    if (!isFirst)
        send(held, missionId, result, state);
    // Has to follow send, which reads the used items from the earner.
    resetCacheBattle();
    // This ready-made success takes the usual path for replies, so the three items are shown like
    // rewards from the server.
    if (isFirst)
        updateCharacterResponse(
            Value::record({{"status", 1}, {"error", 0}, {"reward_items", {"item1", "item2", "item3"}}}));
}

void GainsInMission::resetCacheBattle()
{
    // A new list is assigned instead of emptying the old one, which the report just sent may still
    // be using.
    earner.itemUsedInBattle = Value::list();
    held = {};
}

void GainsInMission::send(const Gains& earned, const QString& missionId, int result, const Value& state)
{
    Shell& shell = the<Shell>();
    const QString sequence = shell.updateSequence();
    const PetPtr pet = earner.pet();
    Value arguments{the<Account>().getAccountSessionKey(),
                    earner.getData(DBCharacterData::ID),
                    earner.getLevel(),
                    earned.xp,
                    earned.gold,
                    earner.itemUsedInBattle,
                    pet ? pet->petId() : 0,
                    pet ? pet->getLevel() : 0,
                    missionId.isNull() ? Value(nullptr) : Value(missionId)};
    // Signed are the nine arguments, then result and state. The copy keeps those two off the real
    // list, where they must come after signature and sequence.
    const QString signature = shell.getArrayHash(arguments.copy().push(result).push(state));
    arguments.push(signature).push(sequence).push(result).push(state);
    // Holding alive keeps the earner in existence until the reply, since the handler writes to it.
    the<AMFConnector>().service(
        "CharacterService.updateCharacter", arguments,
        [this, alive = earner.shared_from_this()](const Value& reply) { updateCharacterResponse(reply); }, &earner);
}

void GainsInMission::updateCharacterResponse(const Value& reply)
{
    // Cleared before the reply is checked, so that a failed one leaves no earlier rewards behind.
    // The loading display is hidden early too, or it would stay up after a failure.
    earner.rewardItems = Value::list();
    the<Requests>().hideAmfLoading();
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    // A maintenance notice is stored in the event state and doesn't stop the rest of the reply.
    if (const Value warning = reply["maintenance"]; !warning.isNone())
        the<EventState>().ShowMainAlertMessage = warning.toString();
    if (const Value rewards = reply["reward_items"]; rewards.isList())
        earner.rewardItems = rewards;
    if (!earner.rewardItems.isEmpty())
        the<Popups>().popup().showBonusReward(earner.rewardItems);
    if (the<FeatureControl>().FEATURE_EXPIRY_ITEM)
        the<VillageMap>().checkExpiryItem();
    // Starts at level 21, and only while the battle has no boss id.
    if (earner.getLevel() > 20 && the<Battle>().bossId.isEmpty())
        drawScratchCard();
}

void GainsInMission::drawScratchCard()
{
    // The callback holds services only, so it doesn't depend on this object. The panel opens if
    // the reply is valid and its bango is true; otherwise nothing more happens here.
    the<AMFConnector>().service("RouletteService.randomAddScatchCard",
                                Value::list({the<Account>().getAccountSessionKey()}),
                                [&requests = the<Requests>(), &screens = the<Screens>()](const Value& reply) {
                                    if (requests.validateAmfResponse(reply) && reply["bango"].toBool())
                                        screens.loadPopupPanel("daily_login_4", "umbravel.linkage.daily_login4");
                                });
}

} // namespace legacy
