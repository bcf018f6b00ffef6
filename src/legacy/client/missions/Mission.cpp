/*
 * Sets up, starts and clears the mission under way, and keeps the signature that links its steps.
 * `startState` lays the first hash, `setMission` installs the clip and adds a link, and `start`
 * hands over to `dispatchGameEvent`. `clearMission` empties this state again. Without a mission
 * `curMission` is null, and the getters answer with an empty string, record or clip.
 */
#include "legacy/client/missions/Mission.h"

#include "legacy/client/data/CoreData.h"
#include "legacy/client/missions/Exam.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/utils/Out.h"

namespace legacy {

// The battles of the special jounin exam that are fought without the class skills.
static const QStringList sjeArr{"msn205", "msn227", "msn206", "msn229", "msn207",
                                "msn231", "msn208", "msn233", "msn209", "msn235"};
static const QStringList withAdvertisements{"msn5", "msn6", "msn36"};

void Mission::setMission(const QString& id, const MissionClipPtr& clip)
{
    if (!clip)
        return Out::error("Mission", "There is no script for " + id);
    if (clip == curMission)
        return;
    addState(stateWords.mission + "[object " + clip->clip.className() + "]" + stateWords.separator);

    if (id != "msn0")
        the<TrackingSystem>().trackStartAction(TrackingSystem::SA_MISSION);
    if (const Exam* exam = Exam::of(id))
        the<TrackingSystem>().trackExam(exam->code, id, TrackingSystem::TRACK_EXAM_START);

    const auto character = the<Party>().getMainChar();
    if (character && sjeArr.contains(id) && !character->getClassSkillListArr().isEmpty()) {
        // Kept before the list is emptied; `restoreClassSkills` puts it back. While the list stays
        // empty, the next of these battles pushes nothing more.
        the<MissionFlags>().oriClassSkill.push(character->getClassSkillListArr().first());
        character->foreClearClassSkillListArr();
    }
    if (withAdvertisements.contains(id))
        the<MissionFlags>().isShowMsnADs = true;

    curMissionStep = curEventStep = 0;
    curMission = clip;
    curMissionID = id;

    const Value mission = the<GameTables>().MISSION_DATA[id];
    // "msn5" must have the movie "mission_5". A mismatch is reported, but the mission goes on.
    if (id != "msn0" && !mission.isNone() && mission["swfName"].toString() != "mission_" + id.mid(qstrlen("msn")))
        Out::error("Mission", "Error >> " + QString::number(CoreData::MISSION_DATA_ERROR));
}

void Mission::clearMission()
{
    // Asked while `curMission` is still set, since the type comes from it.
    if (isOnMapMission() && mapMissoinDoc)
        mapMissoinDoc->removeAllChild();
    else if (onMission() == TYPE_ENGAGE)
        the<BattleLaunch>().resetEngage();

    curMissionStep = curEventStep = 0;
    curMission = nullptr;
    curMissionID = QString();

    MissionFlags& flags = the<MissionFlags>();
    // Compared before it is overwritten below: a background other than the default one asks for a
    // reset.
    if (flags.MISSION_ENGAGE_BG != ENGAGE_BG)
        flags.MISSION_ENGAGE_RESET = true;
    flags.MISSION_ENGAGE_BG = ENGAGE_BG;

    isSpecialActionOfEnemy = false;
    state = 0;
}

void Mission::start()
{
    if (!curMission || isPause)
        return;
    the<MapMenu>().disableMenu();
    the<VillageMap>().invisibleMapSideBtn();
    dispatchGameEvent();
}

QString Mission::onMission() const
{
    return curMission ? curMission->type : QString();
}

Value Mission::getSetting() const
{
    return (curMission ? curMission->getSetting() : Value()).orElse(Value::record());
}

Clip Mission::getMovieClip(const QString& className) const
{
    // The qualified call takes the base class's version, even if the clip's own class overrides
    // it.
    return curMission ? curMission->MissionBase::getAsset(className) : Clip::container();
}

void Mission::startState()
{
    // The hash starts afresh here, the number of links in `clearMission`.
    stateHash = the<Shell>().getHash(stateWords.start);
}

void Mission::addState(const QString& link)
{
    ++state;
    // Each hash covers the number, the link and the hash before it, so a step left out or out of
    // order changes those that follow. The first link hashes "1", the link and the hash of
    // "start".
    stateHash = the<Shell>().getHash(QString::number(state) + link + stateHash);
}

} // namespace legacy
