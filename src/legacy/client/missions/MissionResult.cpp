/*
 * Ends a mission: pays the gains, records and reports the result, and leaves the player on the
 * map. `completeMission` and `failMission` are the two ways in, and both need the mission's state
 * for their reports, so `clearMission` comes after these. `reportApart` sends missions that have a
 * service of their own; where it returns false, `updateDB` saves the result with the character. A
 * reply may come when the mission is gone, so the callbacks that grant rewards carry its id and
 * result. Those rewards go into the mission flags and the mission's record.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/DailyTaskData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/DailyTasks.h"
#include "legacy/client/missions/Exam.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"

namespace legacy {

void Mission::completeMission()
{
    Out::debug("Mission", "completeMission :: curMissionID " + curMissionID);
    const auto character = the<Party>().getMainChar();
    if (!curMission || !character)
        return;
    // The last link must be in the signature before `reportSuccess` sends `stateHash`.
    addState(stateWords.complete);
    const QString id = curMissionID;
    const Value mission = the<GameTables>().MISSION_DATA[id];

    // Must come before `dismissParty`, which empties the list that this goes through.
    healParty();
    // Also gives back the class skills set aside for an exam, so the character has them again
    // before the result is saved.
    trackSuccess(mission);

    // Worked out before `updateXP`, because the level counts: at level 10, "back459" still doubles
    // the experience that brings the character to 11.
    const Gains gains = gainsOf(mission, *character);
    const bool levelUp = character->updateXP(gains.xp + gains.xpBonus);
    the<DailyTasks>().updateDailyTask(DailyTaskData::TYPE_MISSION, 1);
    if (mission["sp"].toInt() == 0)
        character->saveGold(gains.gold + gains.goldBonus);
    character->saveTP(gains.tp);
    character->addMissionRecord(id, "success");
    reportSuccess(mission, gains);

    Achievement& achievement = the<Achievement>();
    if (mission["special"].toBool())
        achievement.updateCharStat(AchievementData::SPECIAL_MISSION_COMPLETED);
    if (mission["daily"].toBool())
        achievement.updateCharStat(AchievementData::DAILY_MISSION_COMPLETED);

    // Asked before `clearMission`, which sets `curMission` to null.
    if (!curMission->keepParty)
        dismissParty();
    clearMission();
    the<Battle>().setBattleBg();
    the<MapMenu>().updateMenu();
    the<MapMenu>().gotoMap();
    the<Popups>().showMissionComplete(mission, levelUp);
    the<Toolbox>().setShowAds(true);
}

void Mission::failMission()
{
    const auto character = the<Party>().getMainChar();
    if (!curMission || !character)
        return;
    const QString id = curMissionID;

    // Needs `curMissionID` and the mission's settings, both of which are gone after
    // `clearMission`.
    trackFailure();
    character->addMissionRecord(id, "fail");
    // Nothing is gained, so both amounts are 0, and unlike a success it goes without `stateHash`.
    if (!reportApart(the<GameTables>().MISSION_DATA[id], FAILURE))
        character->updateDB(0, 0, Value::list(), id, FAILURE, getConstructor());
    clearMission();
    the<Popups>().showInfo(the<Shell>().text(410).toString());
    the<MapMenu>().gotoMap();
    the<Achievement>().updateCharStat(AchievementData::MISSION_FAILED);
    the<Popups>().showDeadPopup();
}

void Mission::healParty()
{
    for (const FighterPtr& member : the<Party>().partyMembers) {
        // The flag and the HP are set separately, so fallen members come back as well.
        member->isDead = false;
        member->updateHP(int(member->maxHP()));
    }
}

void Mission::dismissParty()
{
    Party& party = the<Party>();
    party.removePartyNpc();
    party.partyMembers.clear();
    party.emptyRecruitedFriends();
}

// ---- What the usage tracker hears

void Mission::trackSuccess(const Value& mission)
{
    TrackingSystem& tracking = the<TrackingSystem>();
    tracking.trackMission(mission);
    const Exam* exam = Exam::of(curMissionID);
    if (!exam)
        return;
    tracking.trackExam(exam->code, curMissionID, TrackingSystem::TRACK_EXAM_SUCCESS);
    if (exam->isClassExam)
        restoreClassSkills();
    const Value tries = the<Party>().getMainChar()->checkMissionRecord(curMissionID);
    // The number of failures tells how many tries came before this success.
    tracking.trackExamTry(curMissionID, tries["fail"].toInt());
}

void Mission::trackFailure()
{
    const Exam* exam = Exam::of(curMissionID);
    // The class skills are given back further down, so an exam with `isClassExam` needs
    // `tellsFailures` too, or they would stay away after a failure.
    if (!exam || !exam->tellsFailures)
        return;
    TrackingSystem& tracking = the<TrackingSystem>();
    tracking.trackExam(exam->code, curMissionID, TrackingSystem::TRACK_EXAM_FAIL);
    if (exam->isClassExam)
        restoreClassSkills();
    if (const Value stage = getSetting()["curStage"]; !stage.isNone())
        tracking.trackExamPart(curMissionID, stage, TrackingSystem::TRACK_FAIL);
}

// Some of the exam's battles set them aside.
void Mission::restoreClassSkills()
{
    const Value kept = the<MissionFlags>().oriClassSkill;
    // Empty means that nothing was set aside. Going on would clear the skills that the character
    // has now.
    if (kept.isEmpty())
        return;
    const auto character = the<Party>().getMainChar();
    character->foreClearClassSkillListArr();
    character->setClassSkillListArr(kept[0].toString());
    character->setSkillList(kept);
}

// ---- What the server hears. Most missions are saved with the character; some have a service of their own.

void Mission::reportSuccess(const Value& mission, const Gains& gains)
{
    // Missions with a service of their own end here: they are not counted as `MISSION_COMPLETED`,
    // and `stateHash` is not sent for them.
    if (reportApart(mission, SUCCESS))
        return;
    int xpBonus = gains.xpBonus;
    // A further 15 percent of the base amount: 200 with a bonus of 50 is reported with a bonus of
    // 80. It is not in `gains`, so `updateXP` was not given it.
    if (the<EventState>().extraData["emblem_xp_bonus_times"].toInt() > 0)
        xpBonus = int(xpBonus + gains.xp * 0.15); // the character gets it from the server
    the<Party>().getMainChar()->updateDB(unsigned(gains.xp + xpBonus), unsigned(gains.gold + gains.goldBonus),
                                         Value::list(), curMissionID, SUCCESS, getConstructor(), stateHash);
    the<Achievement>().updateCharStat(AchievementData::MISSION_COMPLETED);
    the<Achievement>().checkSpecialAchievement(AchievementData::SPECIFIC_MISSION_COMPLETED);
}

bool Mission::reportApart(const Value& mission, Result result)
{
    // The callbacks keep a copy of the id, since `curMissionID` may be empty by the time the reply
    // comes.
    const QString id = curMissionID, flag = QString::number(result);
    const auto character = the<Party>().getMainChar();
    const Value items = character->itemUsedInBattle.copy(); // the call may have to wait
    // Adds what the services have in common: session key, subject, items, result and a hash. The
    // text to be hashed is put together differently for each, and its order must be kept: a failed
    // "SSTraining" mission signs its id followed by "1".
    const auto send = [&](const char* service, const Value& subject, const QString& toSign, const auto& answer) {
        the<AMFConnector>().service(
            service, {the<Account>().getAccountSessionKey(), subject, items, int(result), the<Shell>().getHash(toSign)},
            answer);
    };
    if (id == "msn284") {
        const Value enemies = the<MissionFlags>().Halloween2015EnemyList;
        send("HalloweenEvent2015.finishBattle", enemies, enemies.toString() + items.toString() + flag,
             [=, this](const Value& reply) { getHalloween2015Response(reply, id, result); });
        return true;
    }
    // The grade is tested first, so a mission of grade S that also has `sp` goes to this service.
    if (mission["grade"].toString() == "S")
        send("SLevelMission.finishMission", id, id + flag + items.toString(),
             [=, this](const Value& reply) { getSGradeResponse(reply, id, result); });
    else if (mission["sp"].toInt() > 0)
        send("SSTraining.finishSSMission", id, id + flag, [this](const Value& reply) { acceptQuietly(reply); });
    else
        return false;
    // These items have gone out with the call and must not be reported again with the next
    // mission. When the function returns false, the list is left as it is.
    character->itemUsedInBattle = Value::list();
    return true;
}

// What the reply grants is shown with the mission, not by a popup of its own.
bool Mission::acceptQuietly(const Value& reply)
{
    // Has to be set before the reply goes to `validateAmfResponse`; afterwards it would be too
    // late to keep the popup away.
    if (Value changes = reply["update_inventory"]; changes.isRecord())
        changes.set("showPopup", false);
    return the<Requests>().validateAmfResponse(reply);
}

void Mission::getSGradeResponse(const Value& reply, const QString& missionId, Result result)
{
    // The reply to a failure is checked as well, which is why that test stands first; it just
    // grants nothing.
    if (!acceptQuietly(reply) || result == FAILURE)
        return;
    const Value granted = reply["update_inventory"]["add_item_id"];
    MissionFlags& flags = the<MissionFlags>();
    flags.showSMissionReward = true;
    flags.sMissionRewardItem = granted[0].toString();
    flags.sMissionRewardList = reply["reward_list"];
    // The list holds the item first, then the experience, then the gold.
    setGranted(missionId, granted[1], granted[2]);
}

void Mission::getHalloween2015Response(const Value& reply, const QString& missionId, Result result)
{
    MissionFlags& flags = the<MissionFlags>();
    // Emptied first, so that the rewards of an earlier battle do not remain after a failure or a
    // reply that is refused.
    flags.Halloween2015RewardList = Value::list();
    if (!acceptQuietly(reply) || result == FAILURE)
        return;
    const Value granted = reply["update_inventory"]["add_item_id"];
    flags.showHalloween2015Reward = true;
    flags.Halloween2015RewardList = granted;
    // Here the list begins with the experience, with no item before it, so the places are one
    // lower than for grade S.
    setGranted(missionId, granted[0], granted[1]);
}

// Rewards come as "xp500_1" and "gold250_1"; the mission's record then tells how much it was.
void Mission::setGranted(const QString& missionId, const Value& xp, const Value& gold)
{
    const auto amountOf = [](const Value& reward, const char* kind) {
        // "xp500_1" first loses "xp" and then "_1", which leaves "500". The amount stays text, and
        // `gainsOf` turns it into a number when it reads the record.
        return replaceFirst(replaceFirst(reward.toString(), kind, ""), "_1", "");
    };
    Value mission = the<GameTables>().MISSION_DATA[missionId];
    mission.set("xp", amountOf(xp, "xp"));
    mission.set("gold", amountOf(gold, "gold"));
}

} // namespace legacy
