/*
 * Takes the battle client's verdict and leads to the right ending. It notes the player's gains in
 * the shared battle state, decides whether the player won, and then branches by kind of battle:
 * network battles go to `PvpResult`, clan and boss battles first send a request whose reply goes
 * to `BattleResults`, and others show their result directly.
 */
#include "legacy/client/battle/BattleFinish.h"

#include "legacy/client/battle/BattleResults.h"
#include "legacy/client/battle/FinishRequests.h"
#include "legacy/client/battle/PvpResult.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/data/GameEvents.h"

namespace legacy {

void BattleFinish::callBattleFinishHAV(const Value& result)
{
    // In a local battle a handler of the finish event may take over the ending; then nothing below
    // happens, not even the count of battles.
    if (!player() || (battle.isLocal() && the<Movies>().dispatchGameEvent(GameEvents::BATTLE_FINISH)))
        return;
    the<Achievement>().updateBattleStat(AchievementData::BATTLE, 1);
    if (battle.isNetwork())
        saveNetworkBattle();
    // Comes before the result screens are opened, so the gains are in place by then.
    noteGains(result);

    const bool won = isWon(result);
    if (battle.isNetwork()) {
        // A disconnect is noted just for the winner; a loser's result leaves the flag false.
        battle.disconnect = won && result.has("disconnect");
        if (battle.disconnect)
            showInfo(text(214));
        if (won)
            the<PvpResult>().showPvPBattleWin();
        else
            the<PvpResult>().showPvPBattleLose();
    } else if (battle.subType == BattleData::SUBTYPE_CLAN) {
        // Tested before the win, because a lost clan battle is reported to the server as well.
        finishClanBattle(won);
    } else if (!won) {
        the<BattleResults>().battleLose();
    } else if (battle.subType == BattleData::SUBTYPE_BOSS) {
        finishBossBattle();
    } else {
        the<BattleResults>().showBattleWin();
    }
}

void BattleFinish::saveNetworkBattle()
{
    constexpr int networkBattle = 2; // how it went, the server knows
    battle.bWaitingToStartRematch = true;
    the<Requests>().showAmfLoading();
    player()->updateDB(0, 0, Value::list(), "", networkBattle, Battle::getConstructor());
}

void BattleFinish::noteGains(const Value& result)
{
    // Binds to the gains part of the battle state, so the reset on the next line clears those
    // fields and leaves the rest of the battle alone. With id 0 they stay cleared.
    PvpGains& gains = battle;
    gains = {};
    const int id = player()->getCharacterId();
    if (id == 0)
        return;
    const auto own = [&](const char* list) { return result[list][QString::number(id)]; };
    gains.pvpCurrencyGainDisplay = !result["currencyGainList"].isNone();
    gains.myCurrencyGain = own("currencyGainList").toInt();
    // True when currency was handed out but the player's share is 0. With a share of 30 it is
    // false.
    gains.pvpshowMyDisconnectText = gains.pvpCurrencyGainDisplay && gains.myCurrencyGain == 0;
    gains.pvpPointGainDisplay = !result["pointGainList"].isNone();
    gains.myPointGain = own("pointGainList").toInt();
    gains.myPvEReward = own("reward");
    gains.myPvEScore = own("score").toInt();
}

bool BattleFinish::isWon(const Value& result) const
{
    // Winners are matched by the id from the character's data, whereas `noteGains` looks up its
    // lists by `getCharacterId()`.
    return result["winnerIDs"].toStringList().contains(player()->getData(DBCharacterData::ID).toString());
}

// False if the last one is still under way: a battle is told of once.
bool BattleFinish::beginRequest()
{
    // Reads and sets the flag in one step: the first caller finds false and goes on, a second one
    // finds true and is turned away.
    if (std::exchange(battle.connectingAmf, true))
        return false;
    the<Requests>().showAmfLoading();
    return true;
}

void BattleFinish::finishClanBattle(bool won)
{
    if (!beginRequest())
        return;
    constexpr unsigned loggedRounds = 5;
    battle.battleResult = won ? 1 : 2;
    // Short battles send their log, with the round in front: after round 3 it begins "Round 3 ||
    // ". From round 6 on it is empty.
    battle.battleLog =
        battle.round > loggedRounds ? "" : "Round " + QString::number(battle.round) + " || " + battle.battleLog;

    const QString outcome = QString::number(battle.battleResult), key = the<Account>().getAccountSessionKey();
    Shell& shell = the<Shell>();
    // The hash is built from the same outcome and log that are sent, followed by the session key.
    // A change to either value must reach both places, or the hash no longer matches the message.
    the<AMFConnector>().service(
        "ClanWar.generateBattleResult",
        {key, shell.updateSequence(), outcome, battle.battleLog, shell.getHash(outcome + battle.battleLog + key)},
        [this](const Value& reply) { the<BattleResults>().gotClanBattleResult(reply); });
}

// Reached only after a win, hence `Won` in every request.
void BattleFinish::finishBossBattle()
{
    if (!beginRequest())
        return;
    const BattleFlags& flags = the<BattleFlags>();
    FinishRequests& requests = the<FinishRequests>();
    const auto reward = [this](const Value& reply) { the<BattleResults>().getBossRewardResponse02(reply); };
    const bool isOldHunting = flags.isOldHunting.toBool();

    if (!isOldHunting)
        the<Sequences>().logHuntingMission(false, true);
    // The order decides when several flags are set: an ended event goes before old hunting, and
    // old hunting before the clan war.
    if (battle.isEventEnd)
        requests.getBossReward(FinishRequests::Won, reward, false);
    else if (isOldHunting)
        requests.finishHunting(FinishRequests::Won, reward);
    else if (flags.isNewClanWar)
        requests.finishLandHunt(FinishRequests::Won, reward);
    else
        requests.getBossReward(FinishRequests::Won, reward);
    // Runs once the request has been handed over, not from the reply's handler, so the reward
    // handler must not count on the party still being there.
    dismissParty();
}

void BattleFinish::dismissParty()
{
    Party& party = the<Party>();
    party.removePartyNpc();
    party.partyMembers.clear();
    party.emptyRecruitedFriends();
    // Must stay last: restoring the party before the members are cleared would undo it.
    if (the<EventState>().eventName == "Vday2015")
        party.restoreParty();
}

} // namespace legacy
