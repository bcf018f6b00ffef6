/*
 * Ends a battle that the player leaves or loses, and lets a dead player pay to go on. flee reports
 * boss fights, saves the outcome, tears the battle down and leaves it. lose either offers a
 * revival or goes to confirmBattleLose, which reports the defeat and tells the client. The
 * server's answers come back later through the two getBossRewardResponse methods, which do the
 * clean-up that depends on them. The shared battle flags decide which request is sent and whether
 * the clan village is shown.
 */
#include "legacy/client/battle/Defeat.h"

#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/FinishRequests.h"
#include "legacy/client/battle/TearDown.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/GameEvents.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- A flight. The server is told of those that it counts.

void Defeat::flee()
{
    // In this mission the flight is only announced as a game event; nothing is saved or torn down
    // here.
    if (the<Mission>().curMissionID == "msn0") {
        the<Movies>().dispatchGameEvent(GameEvents::BATTLE_RUN);
        return;
    }
    if (battle.subType == BattleData::SUBTYPE_BOSS) {
        const auto reply = [this](const Value& answer) { getBossRewardResponse04(answer); };
        if (the<BattleFlags>().isOldHunting.toBool())
            the<FinishRequests>().finishHunting(FinishRequests::LostOrFled, reply);
        if (the<BattleFlags>().isNewClanWar)
            the<FinishRequests>().finishLandHunt(FinishRequests::LostOrFled, reply);
        if (std::ranges::any_of(Battle::eventBossArr,
                                [this](const QString& id) { return battle.bossId.contains(id); })) {
            the<Requests>().showAmfLoading();
            the<FinishRequests>().getBossReward(FinishRequests::LostOrFled, reply);
        }
        // A flight is saved at once, without waiting for the reply. After a lost boss battle,
        // getBossRewardResponse03 saves only when the reply has been accepted.
        saveOutcome();
    }
    the<TearDown>().battleFinish();
    // The name is held by reference, so emptying it clears the shared state, and a later flight
    // won't restore the party a second time.
    if (QString& event = the<EventState>().eventName; event == "Vday2015") {
        the<Party>().restoreParty();
        event = "";
    }
    the<BattleLaunch>().battleRun();
}

void Defeat::getBossRewardResponse04(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    // The flag is read and cleared in one step, so another reply finds it false and does not
    // restore the party or open the village again.
    if (std::exchange(the<BattleFlags>().isNewClanWar, false)) {
        the<Party>().partyNpc = the<Party>().tmpParty;
        the<Party>().restoreRecruits();
        the<Panel>().show("newclan_village");
    }
}

// ---- A defeat

void Defeat::lose()
{
    constexpr int price = 50; // tokens
    // The offer needs a dead player and at least 50 tokens: with 49 the defeat is confirmed
    // without a question. A battle can also be lost while the player lives, and then there is
    // nothing to revive.
    if (!player()->isDead || the<Account>().getAccountBalance() < price)
        return confirmBattleLose();
    the<Popups>().showConfirmation(
        QString("Do you want to revive by using %1 token? (Revert 30% HP)").arg(price), [this] { revive(); },
        [this] { confirmBattleLose(); });
}

void Defeat::revive()
{
    the<Requests>().showAmfLoading();
    // Only the session key is sent, not the price. The character stays dead until onRevived has an
    // accepted reply.
    the<AMFConnector>().service("CharacterService.reviveBattleCharacter",
                                Value::list({the<Account>().getAccountSessionKey()}),
                                [this](const Value& reply) { onRevived(reply); });
}

void Defeat::onRevived(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    const auto revived = player();
    // Thirty percent of the maximum, rounded half up: 255 gives 76.5 and thus 77.
    revived->updateHP(int(roundHalfUp(revived->maxHP() * 0.3)));
    revived->updateBattleFrame();
    revived->isDead = false;
    revived->playStandby();
    revived->playRevival();
    revived->isPlayingAnimation = false;
    revived->resetBattleData();
    the<MapMenu>().updateMenu();
    // This comes last, when the player is alive and his battle data is reset, because it carries
    // the battle on from the finished action.
    the<ActionFinish>().actionFinish_CB();
}

void Defeat::confirmBattleLose()
{
    if (battle.subType == BattleData::SUBTYPE_BOSS) {
        const auto reply = [this](const Value& answer) { getBossRewardResponse03(answer); };
        the<Requests>().showAmfLoading();
        // Just one of the three requests is sent, with the old hunting first, then the clan war,
        // then the ordinary boss reward.
        if (the<BattleFlags>().isOldHunting.toBool()) {
            the<FinishRequests>().finishHunting(FinishRequests::LostOrFled, reply);
        } else if (the<BattleFlags>().isNewClanWar) {
            the<FinishRequests>().finishLandHunt(FinishRequests::LostOrFled, reply);
        } else {
            the<Sequences>().logHuntingMission(false, false);
            the<FinishRequests>().getBossReward(FinishRequests::LostOrFled, reply);
        }
    }
    // The list is emptied before saving, so the same challenge is not saved again by a later
    // defeat.
    if (Value& challenged = the<BattleFlags>().challengedFriends; !challenged.isEmpty()) {
        challenged = Value::list();
        saveOutcome();
    }
    battle.tellClient("battle_lose", {{"charId", playerId()}});
}

void Defeat::getBossRewardResponse03(const Value& reply)
{
    if (!isAccepted(reply))
        return;
    battle.connectingAmf = false;
    saveOutcome();
    if (std::exchange(the<BattleFlags>().isNewClanWar, false)) {
        the<Party>().restoreRecruits();
        the<Panel>().show("newclan_village");
    }
}

void Defeat::saveOutcome() const
{
    constexpr int lost = 1;
    // A flight and a defeat are stored alike, both marked as lost and with nothing gained.
    player()->updateDB(0, 0, Value::list(), "", lost, Battle::getConstructor());
}

} // namespace legacy
