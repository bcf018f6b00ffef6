#pragma once

#include "legacy/data/MissionData.h"
#include "platform/display/Clip.h"

namespace legacy {

// What a mission's clip answers when its script is run: settings, maps, the ways between them and who stands there.
// A mission derives from it and fills in its own in its constructor.
class MissionBase {
public:
    // Its maps are classes of that movie: "Map_1", with its ways out as the children of `linkAreaMc`.
    explicit MissionBase(movie::MoviePtr application) : application(std::move(application)) {}
    virtual ~MissionBase() = default;

    const Clip clip = Clip::container();

    Value getSetting() const { return setting; }
    Value rewards() const { return _rewards; }

    unsigned minEngageNum = 3, maxEngageNum = 5, checkPointNum = 3;
    double engageHitChance = 0.33;
    unsigned mapType = MissionData::MAP_TYPE_SINGLE;
    bool keepParty = false; // after the mission
    bool singleBattle = false;

    Clip currentMap(); // made when it is first asked for
    void clearCurrentMap() { _currentMap = {}; }
    void gotoNextMap(int link); // by its place among the ways out, from 0; without such a way the mission stays
    Value getEnemiesOnMap() const;

    virtual void initCurrentMap() {} // each time that the map is asked for
    virtual bool hitMapObject(const QString& /*name*/) { return false; }
    virtual void enemiesKilled() {}
    virtual void initCinematics(const Clip& /*cinematic*/) {}

    Clip getAsset(const QString& className) const; // an empty clip if there is no such class

protected:
    static constexpr QPointF charPos{90, 300};

    Value setting;                      // `charPos`, `charDir` …
    Value mapData = Value::record();    // "map_1": {"link_1": {map, x, y}}
    Value mapEnemies = Value::record(); // "map_1": a list
    Value _rewards = Value::record();
    Value _failData = Value::list({Value::record({{"type", MissionData::EVT_FAIL}})});
    unsigned _currentMapIndex = 1;

private:
    QString mapKey() const { return "map_" + QString::number(_currentMapIndex); }
    Clip createMap() const { return getAsset("Map_" + QString::number(_currentMapIndex)); }

    const movie::MoviePtr application;
    Clip _currentMap;
};

} // namespace legacy
