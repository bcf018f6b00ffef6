/*
 * Leads the player on to the battle screen and away from it again, depending on how the battle
 * ended. Missions are asked first, since they decide for themselves where the player goes; after
 * them come network battles, clan battles and the plain way back to the map. The helpers that
 * return a bool tell the caller whether the player has been dealt with, and a caller that gets
 * true must not send the player elsewhere.
 */
#include "legacy/client/battle/TearDown.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/data/GameEvents.h"
#include "legacy/data/Timeline.h"

namespace legacy {

void BattleLaunch::gotoBattle()
{
    Battle& battle = the<Battle>();
    // Going to the frame is enough unless a network battle follows while the battle screen is
    // still up. Then the old battle is reset and taken down in place before its movie is reloaded.
    if (!isOnBattleScreen() || battle.type != Battle::TYPE_NETWORK)
        return the<Umbravel>().gotoBattle();
    battle.resetBattleSetting();
    the<TearDown>().deleteBattleLikeFinish();
    the<TearDown>().callMcToReload();
}

void BattleLaunch::battleWin()
{
    Mission& mission = the<Mission>();
    if (mission.isOnMapMission()) {
        // The beaten enemy is removed before the map is shown again.
        mission.killMapEnemy();
        return the<Umbravel>().gotoMapMission();
    }
    if (mission.onMission() == MissionData::TYPE_ENGAGE)
        return the<Umbravel>().gotoEngage();

    if (the<Battle>().type == Battle::TYPE_NETWORK)
        the<Umbravel>().gotoPanel();
    else if (!leaveClanBattle())
        the<MapMenu>().gotoMap();
    // Clan battles have been reset by `leaveClanBattle` already; this covers the other subtypes.
    the<Battle>().subType = BattleData::SUBTYPE_NORMAL;
}

void BattleLaunch::battleRun()
{
    constexpr int youFled = 206;
    if (endsForMission())
        return;
    the<Popups>().showInfo(the<Shell>().text(youFled).toString());
    if (!leaveClanBattle())
        leaveDefeated();
    the<Battle>().subType = BattleData::SUBTYPE_NORMAL;
}

void BattleLaunch::battleLose()
{
    constexpr int youLost = 207;
    if (endsForMission())
        return;
    if (the<Battle>().type == Battle::TYPE_NETWORK)
        return the<Umbravel>().gotoPanel();
    // After a clan battle the player is back at the panel, with neither the message nor the popup
    // for the defeated.
    if (!leaveClanBattle()) {
        the<Popups>().showInfo(the<Shell>().text(youLost).toString());
        leaveDefeated();
    }
    the<Battle>().subType = BattleData::SUBTYPE_NORMAL;
}

// Whether a mission has to do with a battle that wasn't won. To its script, fleeing is losing.
bool BattleLaunch::endsForMission()
{
    // A map mission fails as a whole and its script isn't sent the event. Otherwise the popup
    // appears if the dispatch returns true, and false leaves the ending to the caller.
    if (the<Mission>().isOnMapMission()) {
        the<Mission>().failMission();
        return true;
    }
    if (!the<Mission>().dispatchGameEvent(GameEvents::BATTLE_LOSE))
        return false;
    the<Popups>().showDeadPopup();
    return true;
}

// Whether it was one.
bool BattleLaunch::leaveClanBattle()
{
    if (the<Battle>().subType != BattleData::SUBTYPE_CLAN)
        return false;
    the<Battle>().subType = BattleData::SUBTYPE_NORMAL;
    // The main character and the pet get their original status back before the panel opens.
    // Without a main character the player still goes there.
    if (const auto player = the<Party>().getMainChar()) {
        player->restoreOriginalStatus();
        if (const PetPtr pet = player->pet())
            pet->restoreOriginalStatus();
    }
    the<Umbravel>().gotoPanel();
    return true;
}

void BattleLaunch::leaveDefeated()
{
    the<Popups>().showDeadPopup();
    the<MapMenu>().gotoMap();
}

bool BattleLaunch::isOnBattleScreen() const
{
    return the<Movies>().checkGameStatus() == Timeline::BATTLE;
}

// An effect that comes after the screen has changed is dropped. Otherwise it is added to the
// holder and played from its second frame.
void BattleLaunch::playBattleEffect(const Clip& effect)
{
    if (!isOnBattleScreen())
        return;
    the<Shell>().getMainMc()["battleEffectMc"].add(effect);
    effect.gotoAndPlay(2);
}

void BattleLaunch::removeBattleEffect()
{
    if (isOnBattleScreen())
        the<Shell>().getMainMc()["battleEffectMc"].removeChildren();
}

} // namespace legacy
