/*
 * Puts a battle's scene over the PvP screen and takes it away again. initiateBattle() first clears
 * what is open; endBattle() restores music and lobby. Both go through takeDown(), which also
 * undoes the character id that a spectator borrows.
 */
#include "pvp/battle/PvPBattleManager.h"

#include "app/Log.h"
#include "pvp/Hub.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/CharacterManager.h"

namespace pvp {

void BattleRegistry::initiateBattle(Hub& hub, const Value& record)
{
    if (!record.isRecord())
        return Log::error("PvPBattleManager", "Invalid parameters");
    const QString id = record["battleId"].toString();
    if (const auto open = battle.lock(); open && !open->vars.matchRunning && !id.isEmpty() && open->vars.battleId == id)
        return; // it comes late: this one has ended, and its result is being read
    takeDown();
    const auto scene = makeScreen<Battle>(hub.main, hub, record);
    if (scene->isSpectator && hub.character)
        hub.character->setCharId(scene->ownId);
    battle = scene;
    hub.clip.hide();
    hub.main.loader.add(scene->clip);
    scene->begin();
}

// Closing the battle's result asks for this again, from within.
Hub* BattleRegistry::takeDown()
{
    // The member is emptied before destroy(), so that inner call finds no battle and returns null,
    // while this local pointer keeps the scene alive to the end.
    const std::shared_ptr<Battle> ended = std::exchange(battle, {}).lock();
    if (!ended)
        return nullptr;
    Hub& hub = ended->hub;
    ended->destroy();
    if (hub.character)
        hub.character->revertCharId();
    return &hub;
}

void BattleRegistry::endBattle()
{
    Hub* hub = takeDown();
    if (!hub)
        return;
    hub->main.stopAllBgm();
    hub->main.startBgm();
    if (hub->isClosed())
        return;
    hub->clip.show();
    hub->goToLobby();
}

} // namespace pvp
