/*
 * Keeps a mission's place as a map index, from which both the map's class name and the keys into
 * its tables are built. Going on to another map changes the index and makes a new clip, while
 * asking for the current one makes it only if there is none.
 */
#include "legacy/MissionBase.h"

#include "legacy/utils/Out.h"

namespace legacy {

Clip MissionBase::currentMap()
{
    if (!_currentMap)
        _currentMap = createMap();
    initCurrentMap();
    return _currentMap;
}

void MissionBase::gotoNextMap(int link)
{
    const QString name = _currentMap.find("linkAreaMc").childAt(link).name();
    const Value way = mapData[mapKey()][name];
    if (!way.isRecord())
        return Out::error("MissionBase", QString("gotoNextMap :: %1 has no way %2").arg(mapKey()).arg(link));
    // The index changes before createMap(), which builds the class name from it: 2 gives "Map_2".
    _currentMapIndex = unsigned(way["map"].toInt());
    setting.set("charPos", Value::record({{"x", way["x"]}, {"y", way["y"]}}));
    _currentMap = createMap();
}

Value MissionBase::getEnemiesOnMap() const
{
    return mapEnemies[mapKey()].orElse(Value::list());
}

Clip MissionBase::getAsset(const QString& className) const
{
    if (const Clip asset = application ? Clip::of(*application, className) : Clip())
        return asset;
    Out::error("MissionBase", "There is no class " + className);
    return Clip::container();
}

} // namespace legacy
