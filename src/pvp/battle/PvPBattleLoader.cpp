/*
 * Fetches a battle's background and the records of its two fighters, the second asked for once the
 * first has come. startCycle() listens and sends; onFighterInfo() adds the fighter, moves on from
 * the player to the enemy and at last drops its listeners and calls battle.onLoaded(). awaited
 * holds the side being asked for and is empty once both are through, so a record that comes
 * unasked is ignored.
 */
#include "pvp/battle/PvPBattleLoader.h"

#include "Storage/FeatureState.h"
#include "app/Log.h"
#include "app/kit/GF.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/CharacterManager.h"
#include "pvp/battle/PvPBattleHandler.h"

using combat::Team;

namespace pvp {
namespace {

// The sixth request goes out after 30 s and the player is told at 36 s, counted for one side;
// startCycle() begins the count anew.
constexpr int INFO_RETRY_MS = 6000, INFO_MAX_TRIES = 6;
constexpr auto infoEvent = "Battle.getPlayerInfo";

struct ErrorReports {
    int left = 20;
};
FeatureState<ErrorReports, Lasts::ForTheRun> errorReports;

} // namespace

PvPBattleLoader::PvPBattleLoader(Battle& battle) : battle(battle) {}

// ---- The place.

void PvPBattleLoader::loadBackground(const QString& id)
{
    backgrounds.clear();
    backgrounds.add({"mission/" + id + ".swf"}, [this](const Loaded& loaded) {
        const Clip holder = battle.clip["bgHolder"], place = loaded.content.find("BattleBG");
        // The old place goes even if the new one failed to load, which leaves the holder empty.
        GF::removeAllChild(holder);
        if (!place)
            return Log::warning("PvPBattleLoader", loaded.ok() ? "Background MC not found: BattleBG" : loaded.error);
        holder.add(place);
        place.gotoAndStop(1);
        place.setWidth(place.width() + 100);
    });
}

// ---- The fighters.

void PvPBattleLoader::loadPlayer()
{
    PvPSocket.on("connect", scope, [this](const Value&) { onConnect(); });
    startCycle(Team::Player);
}

void PvPBattleLoader::startCycle(Team team)
{
    PvPSocket.on(infoEvent, scope, [this](const Value& record) { onFighterInfo(record); });
    awaited = team;
    tries = 0;
    request();
}

// Call it only while awaited is set, as it is read without a test.
QString PvPBattleLoader::awaitedId() const
{
    return battle.vars.teamOf(*awaited).value(0);
}

void PvPBattleLoader::request()
{
    ++tries;
    retry.stop();
    retry = scope.after(INFO_RETRY_MS, [this] { onSilence(); });
    battle.send(infoEvent, Value::record({{"char_id", awaitedId()}}));
}

// Having given up, it still takes a record that comes late.
void PvPBattleLoader::onSilence()
{
    if (tries < INFO_MAX_TRIES)
        return request();
    Log::warning("PvPBattleLoader", "Battle.getPlayerInfo tidak dijawab");
    battle.main.showMessage("Gagal memuat data battle. Tekan X untuk keluar.");
    battle.send("Battle.resync");
}

void PvPBattleLoader::onConnect()
{
    if (!awaited)
        return;
    battle.send("Battle.resync");
    startCycle(*awaited);
}

void PvPBattleLoader::stopWaiting()
{
    awaited.reset();
    retry.stop();
}

void PvPBattleLoader::onFighterInfo(const Value& record)
{
    if (!awaited || record["id"].toString() != awaitedId())
        return;
    const Team team = *awaited;
    stopWaiting();
    // A record that lacks what a fighter needs is reported, but loading goes on, so
    // battle.fighter() may give null afterwards.
    if (CharacterManager::isFighter(record))
        battle.addFighter(team, record);
    else
        reportError(battle, team == Team::Player ? "onPlayerInfo" : "onEnemyInfo",
                    "The record lacks stat, set or point.");
    if (team == Team::Player)
        return startCycle(Team::Enemy);
    PvPSocket.off(infoEvent, scope);
    PvPSocket.off("connect", scope);
    battle.onLoaded();
}

// ---- Failures of this client.

void PvPBattleLoader::reportError(const Battle& battle, const QString& where, const QString& message)
{
    // The count is shared by the battles of one run, and at 0 even the local log stays quiet.
    if (errorReports.left == 0)
        return;
    --errorReports.left;
    Log::warning("PvP", where + ": " + message);
    battle.send("Battle.clientError", Value::record({{"where", where}, {"msg", message}, {"stack", ""}}));
}

} // namespace pvp
