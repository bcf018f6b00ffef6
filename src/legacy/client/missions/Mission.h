#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/MissionMovies.h"

namespace legacy {

class Character;
class Enemy;

// Somebody who stands on a mission's map.
struct MapEnemy {
    Value entry;                  // {enemies, died}: of the battle that touching them begins; won or not
    std::shared_ptr<Enemy> enemy; // the figure; made when the map is shown

    Value enemies() const { return entry["enemies"]; }
    bool died() const { return entry["died"].toBool(); }
};
using MapEnemies = std::vector<std::shared_ptr<MapEnemy>>;

// Runs the script of the one mission that is under way. The mission's clip is asked for a step, answers a list of
// events (a talk, a cinematic, a battle …), and they are played one after the other; whoever has played one calls back.
class Mission : public MissionData, Member {
public:
    explicit Mission(Context& context) : Member(context) {}

    static const char* getConstructor() { return "Mission"; } // a character's gains are saved only for some

    // ---- The mission
    void setMission(const QString& id, const MissionClipPtr& clip);
    void clearMission(); // neither completed nor failed
    void start();
    void pause() { isPause = true; } // `start` does nothing then
    void resume() { isPause = false; }
    QString onMission() const; // its type; null if there is none
    Value getSetting() const;  // only on a mission
    Clip getMovieClip(const QString& className) const;
    Clip getCloseup() const { return getMovieClip("closeup"); }

    MissionClipPtr curMission;
    QString curMissionID; // "msn5"; null if there is none

    // ---- Its script
    bool dispatchGameEvent(const QString& event = {}); // whether the script takes it from here
    void setEventData(const Value& events, unsigned increment = 1);
    void prevMissionStep() { --curMissionStep; }
    void dialogueFinish(unsigned index); // of the last event that was shown
    void playCinematics();
    void finishCinematics();
    void gotCharacterProfile(const Value& reply);

    unsigned curMissionStep = 0, curEventStep = 0;
    Value curEventData;
    bool isSpecialActionOfEnemy = false; // some afflictions then leave a fighter free to act

    // ---- How it ends
    void completeMission();
    void failMission();

    // ---- On its maps
    bool isOnMapMission() const;
    unsigned getMapMissionType() const;
    void setMapMissionEnemies(const Value& enemies);
    MapEnemies getMapMissionEnemies() const;
    void setCurrentEnemy(unsigned index) { currentEnemyIndex = int(index); }
    int getCurrentEnemy() const { return currentEnemyIndex; }
    void killMapEnemy();
    void setMapMission(const std::shared_ptr<MapMissionScreen>& screen) { mapMissoinDoc = screen; }
    Clip getMapMissionExit() const;
    Clip getCurrentMap() const; // of a mission with several; otherwise empty
    void hitMapMissionLink(unsigned link);
    bool hitMapObject(const QString& name);
    void reshowMap();
    void mapMissionFinish();

    // ---- On the engage screen
    void engageEnemy();
    void engageGoal();
    unsigned minEngageNum() const { return curMission ? curMission->minEngageNum : 0; }
    unsigned maxEngageNum() const { return curMission ? curMission->maxEngageNum : 0; }
    double engageHitChance() const { return curMission ? curMission->engageHitChance : 0; }
    unsigned checkPointNum() const { return curMission ? curMission->checkPointNum : 0; }
    void setEngageHitChance(double chance);
    void setCheckPointNum(unsigned number);

    // ---- The signature that links the steps of a mission, so that the server can follow them
    struct StateWords { // shared with the server
        QString start = "start", mission = "mission", data = "data", complete = "complete", separator = "|";
    } stateWords;
    void startState(); // when a mission's movie is asked for
    QString stateHash;

private:
    // ---- The script
    void nextStep();
    void playEvent(const Value& event);
    void callScript(const QString& function);
    void startBattle(const Value& event);
    void fightSelf(const Value& strength);
    void enterMap(const Value& event);
    void addState(const QString& link);

    bool isPause = false;
    int state = 0;                                                       // how many links the signature has
    unsigned SelfEnemyHPMod = 0, SelfEnemyCPMod = 0, SelfEnemyispet = 0; // of the player's copy

    // ---- The end
    enum Result { SUCCESS = 0, FAILURE = 1 };
    struct Gains {
        int xp = 0, xpBonus = 0;
        int gold = 0, goldBonus = 0;
        int tp = 0;
    };
    Gains gainsOf(const Value& mission, const Character& character) const;
    void healParty();
    void dismissParty();
    void restoreClassSkills();
    void trackSuccess(const Value& mission);
    void trackFailure();
    void reportSuccess(const Value& mission, const Gains& gains);
    bool reportApart(const Value& mission, Result result); // false if the mission has no service of its own
    bool acceptQuietly(const Value& reply);
    void getSGradeResponse(const Value& reply, const QString& missionId, Result result);
    void getHalloween2015Response(const Value& reply, const QString& missionId, Result result);
    void setGranted(const QString& missionId, const Value& xp, const Value& gold);

    // ---- The maps
    void putBackFigure();

    MapEnemies enemiesArr;
    int currentEnemyIndex = -1;
    std::shared_ptr<MapMissionScreen> mapMissoinDoc;
};

} // namespace legacy
