/*
 * Keeps the enemies on a mission's maps and handles what the player does there and on the engage
 * screen. `enterMap` sets the enemies and opens the map; `setCurrentEnemy` notes who was touched,
 * and `killMapEnemy` marks that one as dead. `enemiesArr` holds the enemies of one map at a time.
 * On missions with several maps the clip supplies both map and enemies, and `hitMapMissionLink`
 * replaces them at a change of map.
 */
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/data/GameEvents.h"
#include "legacy/utils/Out.h"

namespace legacy {

bool Mission::isOnMapMission() const
{
    return onMission() == TYPE_MAP_MISSION;
}

unsigned Mission::getMapMissionType() const
{
    return curMission ? curMission->mapType : MAP_TYPE_SINGLE;
}

void Mission::enterMap(const Value& event)
{
    // The type is SINGLE without a mission, so `curMission` is not null in the first case. The
    // enemies must be set before the map is shown, as their figures are made then.
    setMapMissionEnemies(getMapMissionType() == MAP_TYPE_MULTIPLE ? curMission->getEnemiesOnMap() : event["enemies"]);
    the<BattleLaunch>().initMapMission();
}

// ---- Who stands there

void Mission::setMapMissionEnemies(const Value& enemies)
{
    if (!curMission)
        return;
    enemiesArr.clear();
    // They start without a figure. An index given to `setCurrentEnemy` counts in this order.
    for (const Value& entry : enemies)
        enemiesArr.push_back(std::make_shared<MapEnemy>(MapEnemy{.entry = entry}));
}

MapEnemies Mission::getMapMissionEnemies() const
{
    // The list is copied but its enemies are shared, so a death marked later shows in a copy made
    // earlier.
    return curMission ? enemiesArr : MapEnemies();
}

// The battle that began when the player touched them is won.
void Mission::killMapEnemy()
{
    // Ignores -1, the index before anybody was touched, and an index beyond the list.
    if (!curMission || currentEnemyIndex < 0 || size_t(currentEnemyIndex) >= enemiesArr.size())
        return;
    enemiesArr[size_t(currentEnemyIndex)]->entry.set("died", true);
    if (getMapMissionType() == MAP_TYPE_MULTIPLE)
        curMission->enemiesKilled();
}

// ---- The map and its ways

Clip Mission::getCurrentMap() const
{
    return getMapMissionType() == MAP_TYPE_MULTIPLE ? curMission->currentMap() : Clip();
}

Clip Mission::getMapMissionExit() const
{
    // Several maps come from the mission's clip; a single one is the screen's own clip.
    const Clip map = getMapMissionType() == MAP_TYPE_MULTIPLE ? getCurrentMap()
                     : mapMissoinDoc                          ? mapMissoinDoc->clip
                                                              : Clip();
    return map.find("exitMc");
}

void Mission::hitMapMissionLink(unsigned link)
{
    if (!curMission)
        return;
    // One mission keeps its first way closed until enough has been found.
    if (curMission->id == "msn133" && link == 0 && curMission->Counter + 1 < curMission->MapIndex) {
        // With a `MapIndex` of 5, the way is closed while `Counter` is 3 or less and open from 4
        // on.
        the<Popups>().showInfo(the<Shell>().text(571).toString());
        return putBackFigure();
    }
    // The clip has to change maps first, because `getEnemiesOnMap` is then asked for those of the
    // new one.
    curMission->gotoNextMap(int(link));
    setMapMissionEnemies(curMission->getEnemiesOnMap());
    the<BattleLaunch>().loadMapEnemies();
}

void Mission::putBackFigure()
{
    const auto character = the<Party>().getMainChar();
    if (!character)
        return;
    const Value setting = getSetting(), place = setting["charPos"];
    const double scale = setting["scale"].toNumber();
    const Clip figure = character->getSwf();
    figure.moveTo(place["x"].toNumber(), place["y"].toNumber());
    // A `charDir` of -1 mirrors the figure: a scale of 0.8 becomes -0.8 across and stays 0.8 in
    // height.
    figure.setScaleX(scale * setting["charDir"].toNumber());
    figure.setScaleY(scale);
}

bool Mission::hitMapObject(const QString& name)
{
    return curMission && curMission->hitMapObject(name);
}

void Mission::reshowMap()
{
    if (mapMissoinDoc)
        mapMissoinDoc->reshow();
}

void Mission::mapMissionFinish()
{
    // If the script does not take it from here, `gotoMap` sends the player back.
    if (!dispatchGameEvent(GameEvents::MAP_MISSION_FINISH))
        the<MapMenu>().gotoMap();
}

// ---- The engage screen

void Mission::setEngageHitChance(double chance)
{
    // Without a mission the value is dropped, and the getter goes on giving 0.
    if (curMission)
        curMission->engageHitChance = chance;
}

void Mission::setCheckPointNum(unsigned number)
{
    if (curMission)
        curMission->checkPointNum = number;
}

void Mission::engageEnemy()
{
    if (!curMission)
        return;
    Out::debug("Mission", QString("engageEnemy :: enemies.length %1").arg(curMission->enemies.size()));
    the<BattleLaunch>().setEnemy(curMission->enemies);
}

void Mission::engageGoal()
{
    Out::debug("Mission", "engageGoal");
    the<MapMenu>().gotoMap();
}

} // namespace legacy
